using System.Text.Json;

namespace Frameward.Engine;

/// <summary>One way to finish a picture.</summary>
[Scripted]
public sealed class LookEffect
{
    public bool On { get; set; }
    public float Amount { get; set; } = 1;
    public Tint Color { get; set; } = Tint.White;
}

/// <summary>How a camera's picture is finished: "vignette", "grey", "tint", "bloom". Changes hold for all who use the profile.</summary>
[Scripted]
public sealed class LookProfile : Asset
{
    private readonly Dictionary<string, LookEffect> _effects = [];

    /// <summary>An effect that the file does not name is off.</summary>
    public LookEffect this[string name] => _effects.TryGetValue(name, out LookEffect? effect) ? effect : _effects[name] = new LookEffect();

    /// <summary>Null for an effect that the profile does not hold.</summary>
    public LookEffect? Find(string name) => _effects.GetValueOrDefault(name);

    internal static LookProfile Read(string path, byte[] data)
    {
        var profile = new LookProfile();
        Fields file = Fields.Parse(path, data);
        foreach ((string name, Fields effect) in file.Members())
        {
            if (name is not ("vignette" or "grey" or "tint" or "bloom"))
                file.Doubt(name, "there is no such effect: there are vignette, grey, tint and bloom");
            profile._effects[name] = new LookEffect
            {
                On = effect.Flag("on", true),
                Amount = effect.Number("amount", 1),
                Color = effect.Color("color", Tint.White),
            };
            effect.Done();
        }
        return profile;
    }
}

/// <summary>Puts a profile over the pictures of all cameras that heed its layer.</summary>
[Scripted]
public sealed class LookArea : Component
{
    internal static List<LookArea> All { get; } = [];

    public LookProfile? Profile { get; set; }

    public override void CopyFrom(Component source) => Profile = ((LookArea)source).Profile;

    public override void Read(JsonElement settings)
    {
        if (settings.TryGetProperty("profile", out JsonElement path))
            Profile = Assets.Link<LookProfile>(path.GetString()!);
    }

    protected override void WhenEnabled() => All.Add(this);

    protected override void WhenDisabled() => All.Remove(this);
}

/// <summary>Finishes the picture of the camera on its object.</summary>
[Scripted]
public sealed class CameraLook : Component
{
    /// <summary>The layers whose areas count, one bit each.</summary>
    public uint Areas { get; set; } = uint.MaxValue;

    /// <summary>The setting that holds now: that of the area which came last. Null when it is off.</summary>
    public LookEffect? Find(string name)
    {
        for (int i = LookArea.All.Count - 1; i >= 0; i--)
        {
            LookArea area = LookArea.All[i];
            if ((Areas & 1u << area.Object.Layer) != 0 && area.Profile is { } profile)
                return profile.Find(name) is { On: true } effect ? effect : null;
        }
        return null;
    }

    public override void CopyFrom(Component source) => Areas = ((CameraLook)source).Areas;
}
