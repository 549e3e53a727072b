namespace Frameward.Engine;

/// <summary>A state's own clip and the one that plays in its place, if any.</summary>
[Scripted]
public record struct AnimationClipOverride(AnimationClip Original, AnimationClip? Override);

/// <summary>
/// What a model can do: the names of its states, each with a placeholder clip of that name, and numbers with names.
/// </summary>
[Scripted]
public class AnimationStateSet : Asset
{
    private const int PlaceholderMs = 1000;

    private readonly Dictionary<string, AnimationClip> _placeholders = [];

    private AnimationStateSet(IReadOnlyList<string> states, IReadOnlyDictionary<string, float> numbers)
    {
        States = states;
        Parameters = numbers;
        foreach (string state in states)
            _placeholders[state] = new AnimationClip(PlaceholderMs, loop: false) { Path = state };
    }

    private protected AnimationStateSet(AnimationStateSet under)
    {
        Path = under.Path;
        States = under.States;
        Parameters = under.Parameters;
        _placeholders = under._placeholders;
    }

    public int Count => States.Count;

    public IReadOnlyList<string> States { get; }

    /// <summary>The numbers that an animator starts with.</summary>
    internal IReadOnlyDictionary<string, float> Parameters { get; }

    /// <summary>The clip that plays in a state; null without such a state.</summary>
    public virtual AnimationClip? this[string state] => _placeholders.GetValueOrDefault(state);

    /// <summary>A set with the same states, in which clips can be replaced.</summary>
    public AnimationStateSetOverride CreateOverride() => new(this);

    internal AnimationClip? Placeholder(string state) => _placeholders.GetValueOrDefault(state);

    internal static AnimationStateSet Read(string path, byte[] data)
    {
        JsonFields file = JsonFields.Parse(path, data);
        string[] states = file.GetStrings("states");
        if (states.Length == 0 || states.Distinct().Count() < states.Length)
            throw file.CreateError("states", "names are expected, each once");
        JsonFields? numbers = file.GetObject("numbers");
        file.WarnAboutUnreadKeys();
        return new AnimationStateSet(states, numbers?.GetKeys().ToDictionary(k => k, k => numbers.GetFloat(k)) ?? []);
    }
}

/// <summary>A state set that lies over another one and replaces clips of it.</summary>
[Scripted]
public sealed class AnimationStateSetOverride : AnimationStateSet
{
    private readonly Dictionary<string, AnimationClip> _replacements = [];

    internal AnimationStateSetOverride(AnimationStateSet under) : base(under) => Base = under;

    public AnimationStateSet Base { get; }

    public override AnimationClip? this[string state] => _replacements.GetValueOrDefault(state) ?? Base[state];

    /// <summary>One pair for each state, in their order.</summary>
    public void GetOverrides(List<AnimationClipOverride> into)
    {
        into.Clear();
        foreach (string state in States)
            into.Add(new AnimationClipOverride(Placeholder(state)!, _replacements.GetValueOrDefault(state)));
    }

    /// <summary>Replaces the clips of the given placeholders; a pair without replacement takes it back.</summary>
    public void Apply(List<AnimationClipOverride> pairs)
    {
        foreach (AnimationClipOverride pair in pairs)
        {
            if (pair.Override == null)
                _replacements.Remove(pair.Original.Name);
            else
                _replacements[pair.Original.Name] = pair.Override;
        }
    }

    /// <summary>Forgets all replacements: its animators go on with the clips below.</summary>
    public void Destroy()
    {
        _replacements.Clear();
        Unload();
    }
}
