namespace Frameward.Engine;

/// <summary>A state's own clip and the one that plays in its place, if any.</summary>
[Scripted]
public record struct ClipPair(Clip Placeholder, Clip? Replacement);

/// <summary>
/// What a model can do: the names of its states, each with a placeholder clip of that name, and numbers with names.
/// </summary>
[Scripted]
public class StateSet : Asset
{
    private const int PlaceholderMs = 1000;

    private readonly Dictionary<string, Clip> _placeholders = [];

    private StateSet(IReadOnlyList<string> states, IReadOnlyDictionary<string, float> numbers)
    {
        States = states;
        Numbers = numbers;
        foreach (string state in states)
            _placeholders[state] = new Clip(PlaceholderMs, loop: false) { Path = state };
    }

    private protected StateSet(StateSet under)
    {
        Path = under.Path;
        States = under.States;
        Numbers = under.Numbers;
        _placeholders = under._placeholders;
    }

    public int Count => States.Count;

    public IReadOnlyList<string> States { get; }

    /// <summary>The numbers that an animator starts with.</summary>
    internal IReadOnlyDictionary<string, float> Numbers { get; }

    /// <summary>The clip that plays in a state; null without such a state.</summary>
    public virtual Clip? this[string state] => _placeholders.GetValueOrDefault(state);

    /// <summary>A set with the same states, in which clips can be replaced.</summary>
    public StateSetOverride Override() => new(this);

    internal Clip? Placeholder(string state) => _placeholders.GetValueOrDefault(state);

    internal static StateSet Read(string path, byte[] data)
    {
        Fields file = Fields.Parse(path, data);
        string[] states = file.Texts("states");
        if (states.Length == 0 || states.Distinct().Count() < states.Length)
            throw file.Wrong("states", "names are expected, each once");
        Fields? numbers = file.Object("numbers");
        file.Done();
        return new StateSet(states, numbers?.Keys().ToDictionary(k => k, k => numbers.Number(k)) ?? []);
    }
}

/// <summary>A state set that lies over another one and replaces clips of it.</summary>
[Scripted]
public sealed class StateSetOverride : StateSet
{
    private readonly Dictionary<string, Clip> _replacements = [];

    internal StateSetOverride(StateSet under) : base(under) => Base = under;

    public StateSet Base { get; }

    public override Clip? this[string state] => _replacements.GetValueOrDefault(state) ?? Base[state];

    /// <summary>One pair for each state, in their order.</summary>
    public void GetPairs(List<ClipPair> into)
    {
        into.Clear();
        foreach (string state in States)
            into.Add(new ClipPair(Placeholder(state)!, _replacements.GetValueOrDefault(state)));
    }

    /// <summary>Replaces the clips of the given placeholders; a pair without replacement takes it back.</summary>
    public void Apply(List<ClipPair> pairs)
    {
        foreach (ClipPair pair in pairs)
        {
            if (pair.Replacement == null)
                _replacements.Remove(pair.Placeholder.Name);
            else
                _replacements[pair.Placeholder.Name] = pair.Replacement;
        }
    }

    /// <summary>Forgets all replacements: its animators go on with the clips below.</summary>
    public void Destroy()
    {
        _replacements.Clear();
        Unload();
    }
}
