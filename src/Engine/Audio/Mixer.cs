using System.Text.Json;

namespace Frameward.Engine;

/// <summary>
/// Groups of sounds with named volume controls in decibels. A group lies in another one as its path says, and the volume
/// of each works on all that lies in it.
/// </summary>
[Scripted]
public sealed class Mixer : Asset
{
    /// <summary>At this many decibels and below nothing is heard.</summary>
    public const float Silence = -80;

    private readonly Dictionary<string, MixerGroup> _groups;
    private readonly Dictionary<string, MixerGroup> _controls;

    private Mixer(Dictionary<string, MixerGroup> groups, Dictionary<string, MixerGroup> controls) => (_groups, _controls) = (groups, controls);

    /// <summary>The group at a path such as "Master/Sound/UI".</summary>
    public MixerGroup? Group(string path) => _groups.GetValueOrDefault(path);

    /// <summary>The decibels of a control; null when there is none of this name.</summary>
    public float? Get(string parameter) => _controls.TryGetValue(parameter, out MixerGroup? group) ? group.Decibels : null;

    public bool Set(string parameter, float decibels)
    {
        if (!_controls.TryGetValue(parameter, out MixerGroup? group) || float.IsNaN(decibels))
            return false;
        group.Decibels = decibels;
        return true;
    }

    internal static Mixer Read(string path, byte[] data)
    {
        JsonFields file = JsonFields.Parse(path, data);
        var groups = new Dictionary<string, MixerGroup>();
        foreach (string name in file.GetStrings("groups"))
        {
            int slash = name.LastIndexOf('/');
            MixerGroup? parent = null;
            if (slash >= 0 && !groups.TryGetValue(name[..slash], out parent))
                throw file.CreateError("groups", $"\"{name[..slash]}\" has to stand before \"{name}\"");
            groups[name] = new MixerGroup(name, parent);
        }
        var controls = new Dictionary<string, MixerGroup>();
        if (file.GetObject("levels") is { } levels)
        {
            foreach (string name in levels.GetKeys())
            {
                levels.TryGetValue(name, out JsonElement level);
                if (level.ValueKind != JsonValueKind.Array || level.GetArrayLength() != 2 || !groups.TryGetValue(level[0].ToString(), out MixerGroup? group)
                    || level[1].ValueKind != JsonValueKind.Number)
                    throw levels.CreateError(name, "[group, decibels] is expected");
                group.Decibels = level[1].GetSingle();
                controls[name] = group;
            }
        }
        file.WarnAboutUnreadKeys();
        return new Mixer(groups, controls);
    }
}

/// <summary>A group of a <see cref="Mixer"/>.</summary>
[Scripted]
public sealed class MixerGroup
{
    /// <summary>Loudest setting that has an effect: ears and speakers are not for more.</summary>
    private const float MaxDecibels = 20;

    private readonly MixerGroup? _parent;
    private float _own = 1;

    internal MixerGroup(string path, MixerGroup? parent) => (Path, _parent) = (path, parent);

    public string Path { get; }

    internal float Decibels
    {
        get;
        set
        {
            field = value;
            _own = value <= Mixer.Silence ? 0 : MathF.Pow(10, MathF.Min(value, MaxDecibels) / 20);
        }
    }

    /// <summary>By how much it multiplies its sounds, with all groups around it.</summary>
    internal float Gain => _own * (_parent?.Gain ?? 1);
}
