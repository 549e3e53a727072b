using System.Text.Json;

namespace Frameward.Engine;

/// <summary>One way to finish a picture.</summary>
[Scripted]
public sealed class PostProcessingEffect
{
    public bool Enabled { get; set; }
    public float Amount { get; set; } = 1;
    public Color Color { get; set; } = Color.White;
}

/// <summary>How a camera's picture is finished: "vignette", "grey", "tint", "bloom". Changes hold for all who use the profile.</summary>
[Scripted]
public sealed class PostProcessingProfile : Asset
{
    private readonly Dictionary<string, PostProcessingEffect> _effects = [];

    /// <summary>An effect that the file does not name is off.</summary>
    public PostProcessingEffect this[string name] => _effects.TryGetValue(name, out PostProcessingEffect? effect) ? effect
        : _effects[name] = new PostProcessingEffect();

    /// <summary>Null for an effect that the profile does not hold.</summary>
    public PostProcessingEffect? Find(string name) => _effects.GetValueOrDefault(name);

    internal static PostProcessingProfile Read(string path, byte[] data)
    {
        var profile = new PostProcessingProfile();
        JsonFields file = JsonFields.Parse(path, data);
        foreach ((string name, JsonFields effect) in file.GetMembers())
        {
            if (name is not ("vignette" or "grey" or "tint" or "bloom"))
                file.AddWarning(name, "there is no such effect: there are vignette, grey, tint and bloom");
            profile._effects[name] = new PostProcessingEffect
            {
                Enabled = effect.GetBool("on", true),
                Amount = effect.GetFloat("amount", 1),
                Color = effect.GetColor("color", Color.White),
            };
            effect.WarnAboutUnreadKeys();
        }
        return profile;
    }
}

/// <summary>Puts a profile over the pictures of all cameras that heed its layer.</summary>
[Scripted]
public sealed class PostProcessingVolume : Component
{
    internal static List<PostProcessingVolume> All { get; } = [];

    public PostProcessingProfile? Profile { get; set; }

    public override void CopyFrom(Component source) => Profile = ((PostProcessingVolume)source).Profile;

    public override void Read(JsonElement settings)
    {
        if (settings.TryGetProperty("profile", out JsonElement path))
            Profile = Assets.LoadReference<PostProcessingProfile>(path.GetString()!);
    }

    protected override void OnEnable() => All.Add(this);

    protected override void OnDisable() => All.Remove(this);
}

/// <summary>Finishes the picture of the camera on its object.</summary>
[Scripted]
public sealed class PostProcessing : Component
{
    /// <summary>The layers whose areas count, one bit each.</summary>
    public uint VolumeMask { get; set; } = uint.MaxValue;

    /// <summary>The setting that holds now: that of the area which came last. Null when it is off.</summary>
    public PostProcessingEffect? Find(string name)
    {
        for (int i = PostProcessingVolume.All.Count - 1; i >= 0; i--)
        {
            PostProcessingVolume area = PostProcessingVolume.All[i];
            if ((VolumeMask & 1u << area.Object.Layer) != 0 && area.Profile is { } profile)
                return profile.Find(name) is { Enabled: true } effect ? effect : null;
        }
        return null;
    }

    public override void CopyFrom(Component source) => VolumeMask = ((PostProcessing)source).VolumeMask;
}
