using System.Text.Json;

namespace Frameward.Engine;

/// <summary>An audio mixer with a hierarchy of groups. Group volumes are set in decibels through named parameters.</summary>
[ScriptAccessible]
public sealed class Mixer : Asset
{
    /// <summary>The volume in decibels at or below which a group is silent.</summary>
    public const float SilenceThresholdDecibels = -80;

    private readonly Dictionary<string, MixerGroup> _groups;
    private readonly Dictionary<string, MixerGroup> _groupsByParameter;

    private Mixer(Dictionary<string, MixerGroup> groups, Dictionary<string, MixerGroup> groupsByParameter) =>
        (_groups, _groupsByParameter) = (groups, groupsByParameter);

    /// <summary>Returns the group with the given path, such as "Master/Sound/UI", or null if there is none.</summary>
    public MixerGroup? Group(string path) => _groups.GetValueOrDefault(path);

    /// <summary>Returns the value of a volume parameter in decibels, or null if the parameter does not exist.</summary>
    public float? Get(string parameter) => _groupsByParameter.TryGetValue(parameter, out MixerGroup? group) ? group.VolumeDecibels : null;

    public bool Set(string parameter, float decibels)
    {
        if (!_groupsByParameter.TryGetValue(parameter, out MixerGroup? group) || float.IsNaN(decibels))
            return false;
        group.VolumeDecibels = decibels;
        return true;
    }

    internal static Mixer Read(string path, byte[] data)
    {
        JsonObjectReader file = JsonObjectReader.Parse(path, data);
        var groups = new Dictionary<string, MixerGroup>();
        foreach (string name in file.GetStrings("groups"))
        {
            int slash = name.LastIndexOf('/');
            MixerGroup? parent = null;
            if (slash >= 0 && !groups.TryGetValue(name[..slash], out parent))
                throw file.CreateError("groups", $"\"{name[..slash]}\" must be listed before \"{name}\"");
            groups[name] = new MixerGroup(name, parent);
        }
        var groupsByParameter = new Dictionary<string, MixerGroup>();
        if (file.GetObject("levels") is { } levels)
        {
            foreach (string name in levels.GetKeys())
            {
                levels.TryGetValue(name, out JsonElement level);
                if (level.ValueKind != JsonValueKind.Array || level.GetArrayLength() != 2 || !groups.TryGetValue(level[0].ToString(), out MixerGroup? group)
                    || level[1].ValueKind != JsonValueKind.Number)
                    throw levels.CreateError(name, "[group, decibels] with one of the \"groups\" is expected");
                group.VolumeDecibels = level[1].GetSingle();
                groupsByParameter[name] = group;
            }
        }
        file.WarnAboutUnreadKeys();
        return new Mixer(groups, groupsByParameter);
    }
}

/// <summary>A group in a <see cref="Mixer"/> that controls the volume of its sounds and subgroups.</summary>
[ScriptAccessible]
public sealed class MixerGroup
{
    /// <summary>The maximum volume in decibels. Higher values are clamped to protect ears and speakers.</summary>
    private const float MaxDecibels = 20;

    private readonly MixerGroup? _parent;
    private float _gain = 1;

    internal MixerGroup(string path, MixerGroup? parent) => (Path, _parent) = (path, parent);

    public string Path { get; }

    internal float VolumeDecibels
    {
        get;
        set
        {
            field = value;
            _gain = value <= Mixer.SilenceThresholdDecibels ? 0 : MathF.Pow(10, MathF.Min(value, MaxDecibels) / 20);
        }
    }

    /// <summary>The volume of the group as a linear factor, including the volumes of its parent groups.</summary>
    internal float EffectiveGain => _gain * (_parent?.EffectiveGain ?? 1);
}
