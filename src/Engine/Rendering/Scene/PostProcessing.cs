namespace Frameward.Engine;

/// <summary>The settings of one post-processing effect.</summary>
[ScriptAccessible]
public sealed class PostProcessingEffect
{
    public bool Enabled { get; set; }
    public float Amount { get; set; } = 1;
    public Color Color { get; set; } = Color.White;
}

/// <summary>A set of post-processing effects: "vignette", "grey", "tint" and "bloom". Changes affect all volumes that use the profile.</summary>
[ScriptAccessible]
public sealed class PostProcessingProfile : Asset
{
    private readonly Dictionary<string, PostProcessingEffect> _effects = [];

    /// <summary>Returns the effect with the given name. If the profile does not contain it, adds it as a disabled effect.</summary>
    public PostProcessingEffect this[string name] => _effects.TryGetValue(name, out PostProcessingEffect? effect) ? effect
        : _effects[name] = new PostProcessingEffect { Color = GetDefaultColor(name) };

    /// <summary>Returns the effect with the given name, or null if the profile does not contain it.</summary>
    public PostProcessingEffect? Find(string name) => _effects.GetValueOrDefault(name);

    internal static PostProcessingProfile Read(string path, byte[] data)
    {
        var profile = new PostProcessingProfile();
        JsonObjectReader file = JsonObjectReader.Parse(path, data);
        foreach ((string name, JsonObjectReader effect) in file.GetMembers())
        {
            if (name is not ("vignette" or "grey" or "tint" or "bloom"))
                file.AddWarning(name, "unknown effect. The effects are vignette, grey, tint and bloom");
            profile._effects[name] = new PostProcessingEffect
            {
                Enabled = effect.GetBool("on", true),
                Amount = effect.GetFloat("amount", 1),
                Color = effect.GetColor("color", GetDefaultColor(name)),
            };
            effect.WarnAboutUnreadKeys();
        }
        return profile;
    }

    private static Color GetDefaultColor(string effect) => effect == "vignette" ? Palette.Ink : Color.White;
}

/// <summary>
/// Applies a post-processing profile to the main camera if the camera's <see cref="PostProcessing.VolumeMask"/> includes the layer of this volume's object.
/// </summary>
[ScriptAccessible]
public sealed class PostProcessingVolume : Component
{
    internal static List<PostProcessingVolume> All { get; } = [];

    public PostProcessingProfile? Profile { get; set; }

    public override void CopyFrom(Component source) => Profile = ((PostProcessingVolume)source).Profile;

    public override void Read(JsonObjectReader settings)
    {
        if (settings.GetString("profile") is { Length: > 0 } path)
            Profile = Assets.LoadReferencedAsset<PostProcessingProfile>(path);
    }

    protected override void OnEnable() => All.Add(this);

    protected override void OnDisable() => All.Remove(this);
}

/// <summary>
/// Applies the effects of the most recently enabled post-processing volume to the main camera. This also works while the camera of a cutscene is the main one.
/// </summary>
[ScriptAccessible]
public sealed class PostProcessing : Component
{
    private static readonly List<PostProcessing> _enabledComponents = [];

    /// <summary>The most recently enabled component, or null if post-processing is disabled.</summary>
    public static PostProcessing? Current => _enabledComponents.Count > 0 ? _enabledComponents[^1] : null;

    /// <summary>A bit mask of the layers whose post-processing volumes apply.</summary>
    public uint VolumeMask { get; set; } = uint.MaxValue;

    /// <summary>Returns an effect from the most recently enabled volume in <see cref="VolumeMask"/>, or null if the effect is not enabled.</summary>
    public PostProcessingEffect? Find(string name)
    {
        for (int i = PostProcessingVolume.All.Count - 1; i >= 0; i--)
        {
            PostProcessingVolume volume = PostProcessingVolume.All[i];
            if ((VolumeMask & 1u << volume.SceneObject.Layer) != 0 && volume.Profile is { } profile)
                return profile.Find(name) is { Enabled: true } effect ? effect : null;
        }
        return null;
    }

    public override void CopyFrom(Component source) => VolumeMask = ((PostProcessing)source).VolumeMask;

    protected override void OnEnable() => _enabledComponents.Add(this);

    protected override void OnDisable() => _enabledComponents.Remove(this);
}
