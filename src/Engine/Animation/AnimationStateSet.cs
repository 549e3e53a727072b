namespace Frameward.Engine;

/// <summary>The original clip of an animation state and the clip that replaces it. <see cref="Override"/> is null if the original clip is used.</summary>
[ScriptAccessible]
public record struct AnimationClipOverride(AnimationClip Original, AnimationClip? Override);

/// <summary>The animation states and parameters of a model. An <see cref="AnimationStateSetOverride"/> assigns clips to the states.</summary>
[ScriptAccessible]
public class AnimationStateSet : Asset
{
    private const int PlaceholderLengthMs = 1000;

    private readonly Dictionary<string, AnimationClip> _placeholders = [];

    private AnimationStateSet(IReadOnlyList<string> states, IReadOnlyDictionary<string, float> parameters)
    {
        StateNames = states;
        DefaultParameters = parameters;
        foreach (string state in states)
            _placeholders[state] = new AnimationClip(PlaceholderLengthMs, loop: false) { Path = state };
    }

    private protected AnimationStateSet(AnimationStateSet baseSet)
    {
        Path = baseSet.Path;
        StateNames = baseSet.StateNames;
        DefaultParameters = baseSet.DefaultParameters;
        _placeholders = baseSet._placeholders;
    }

    public int Count => StateNames.Count;

    public IReadOnlyList<string> StateNames { get; }

    /// <summary>The default values of the animator's parameters.</summary>
    internal IReadOnlyDictionary<string, float> DefaultParameters { get; }

    /// <summary>Returns the clip that plays in the given state, or null if there is no such state.</summary>
    public virtual AnimationClip? this[string state] => _placeholders.GetValueOrDefault(state);

    /// <summary>Creates a variant of this set in which clips can be replaced.</summary>
    public AnimationStateSetOverride CreateOverride() => new(this);

    internal AnimationClip? GetPlaceholder(string state) => _placeholders.GetValueOrDefault(state);

    internal static AnimationStateSet Read(string path, byte[] data)
    {
        JsonObjectReader file = JsonObjectReader.Parse(path, data);
        string[] states = file.GetStrings("states");
        if (states.Length == 0 || states.Distinct().Count() < states.Length)
            throw file.CreateError("states", "a list of unique state names is expected");
        JsonObjectReader? parameters = file.GetObject("numbers");
        file.WarnAboutUnreadKeys();
        return new AnimationStateSet(states, parameters?.GetKeys().ToDictionary(k => k, k => parameters.GetFloat(k)) ?? []);
    }
}

/// <summary>A variant of an animation state set in which some clips are replaced.</summary>
[ScriptAccessible]
public sealed class AnimationStateSetOverride : AnimationStateSet
{
    private readonly Dictionary<string, AnimationClip> _replacements = [];

    internal AnimationStateSetOverride(AnimationStateSet baseSet) : base(baseSet) => Base = baseSet;

    public AnimationStateSet Base { get; }

    public override AnimationClip? this[string state] => _replacements.GetValueOrDefault(state) ?? Base[state];

    /// <summary>Replaces the contents of the list with one entry for each state.</summary>
    public void GetOverrides(List<AnimationClipOverride> results)
    {
        results.Clear();
        foreach (string state in StateNames)
            results.Add(new AnimationClipOverride(GetPlaceholder(state)!, _replacements.GetValueOrDefault(state)));
    }

    /// <summary>Replaces each original clip with its override. If the override is null, restores the original clip.</summary>
    public void Apply(List<AnimationClipOverride> overrides)
    {
        foreach (AnimationClipOverride clipOverride in overrides)
        {
            if (clipOverride.Override == null)
                _replacements.Remove(clipOverride.Original.Name);
            else
                _replacements[clipOverride.Original.Name] = clipOverride.Override;
        }
    }

    /// <summary>Unloads the set and removes all clip overrides. Animators that still use it fall back to the clips of the base set.</summary>
    public void Destroy()
    {
        _replacements.Clear();
        Unload();
    }
}
