namespace Frameward.ContentPipeline;

/// <summary>What can be told of all scripts whatever else the content holds. It is found out while that is read.</summary>
internal sealed class CodeReview
{
    private readonly Dictionary<Script, Finding[]> _faults = [];

    public CodeReview(Script[] scripts)
    {
        (Scripts, Signatures) = (scripts, new ScriptSignatures(scripts));
        (Listeners, Results) = (new ListenerChecker(scripts, Signatures), new ResultChecker(Signatures));
        foreach (var script in scripts)
        {
            Enter(script);
            _faults.Add(script, [.. Listeners.Check(script), .. Results.Check(script.Code)]);
            if (TextChecker.KindOf(script.File) == ContentIndex.Tip)
                EventsOfOneClient.AddRange(script.Code.Writes.Where(write => write.Name == "event").Select(write => write.Value.Text).OfType<string>());
            foreach (var call in script.Code.Calls)
                for (int i = 0; i < call.Arguments.Length; i++)
                    if (call.Arguments[i].Text is { } word && Signatures.MethodsOf(call) is [var method, ..] && method.GetParameters().ElementAtOrDefault(i)?.IsDefined(typeof(SendsAttribute), false) == true)
                        (method.IsDefined(typeof(OfOneClientAttribute), false) ? EventsOfOneClient : SentEvents).Add(word);
        }
    }

    public Script[] Scripts { get; }
    public ScriptSignatures Signatures { get; }
    public ListenerChecker Listeners { get; }
    public ResultChecker Results { get; }

    /// <summary>The words of events that scripts and tips send to levels and trees.</summary>
    public List<string> SentEvents { get; } = [];

    /// <summary>Those that happen only where a player has pressed something.</summary>
    public List<string> EventsOfOneClient { get; } = [];

    /// <summary>What is asked of the signatures and listeners is meant for this script, until the next one.</summary>
    public void Enter(Script script)
    {
        Signatures.Enter(script);
        Listeners.Enter(script);
    }

    public Finding[] FaultsOf(Script script) => _faults[script];
}
