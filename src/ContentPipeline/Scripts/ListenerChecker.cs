/*
 * Holds Lua functions that are registered for unit events to what these events pass: the script's
 * table, the event's number and a table of values. The constructor gathers facts from all scripts
 * for battles. Enter then collects the listeners of one script, and Check and WhyOther answer for
 * that script until the next Enter. Both rest on null meaning "not certain", which suppresses a
 * finding. The signatures must have entered the same script first, because Enter asks them for
 * parameter types.
 */
using System.Reflection;
using Frameward.Game.Battle.Units;
using Frameward.Game.Shell.LuaHost;

namespace Frameward.ContentPipeline;

/// <summary>Holds the functions that hear events to what these tell.</summary>
internal sealed class ListenerChecker
{
    /// <summary>
    /// The descriptions are compared as meanings and also printed in findings, so a change of
    /// wording shows in the messages.
    /// </summary>
    private const string Event = nameof(BATTLE_UNIT_EVENT) + ".", Number = "the number of an event", Table = "the table of an event's values", Self = "the table of the script itself", Beginning = "OnInit";

    /// <summary>
    /// GetRawConstantValue works only on constants, so the public fields of ViewEvents must all be
    /// constant strings.
    /// </summary>
    public static readonly string[] EventsOfViews = [.. typeof(ViewEvents).GetFields().Select(field => (string)field.GetRawConstantValue()!)];

    private readonly Script[] _scripts;
    private readonly ScriptSignatures _signatures;
    /// <summary>
    /// If one script sends unit events itself, neither the events that occur nor their values can
    /// be known, so Check drops the findings that depend on them.
    /// </summary>
    private readonly bool _sendThemselves;
    private readonly List<LuaCode.Function> _beginnings = []; // the functions that are told whose script it is
    /// <summary>
    /// Keys look like "self.name" and are shared by all scripts for battles. Null marks a member
    /// whose writes disagree or are not understood.
    /// </summary>
    private readonly Dictionary<string, string?> _kept = []; // what these keep in the script

    // Of the script that is checked
    private readonly List<Listener> _listeners = [];
    /// <summary>
    /// Starts as true because the constructor calls MeaningOf before the first Enter, and copies
    /// such as self.b = self.a are looked up only for battles.
    /// </summary>
    private bool _isForBattles = true;

    /// <summary>
    /// Tells is null if the event's field has no such attribute. Parameter counts the script's
    /// table as 0, the event's number as 1 and the table of values as 2. A function with an
    /// implicit self does not list it, hence the shift by one: in both (self, _, args) and a colon
    /// function with (_, args), Parameter(2) is args.
    /// </summary>
    private sealed record Listener(LuaCode.Function Function, int Line, string Event, TellsAttribute? Tells)
    {
        /// <summary>It gets the script's table first, whatever that is called.</summary>
        public string? Parameter(int index) => Function.Parameters.ElementAtOrDefault(Function.HasSelf ? index - 1 : index);
    }

    public ListenerChecker(Script[] scripts, ScriptSignatures signatures)
    {
        (_scripts, _signatures) = (Array.FindAll(scripts, script => script.IsForBattles), signatures);
        _sendThemselves = Array.Exists(scripts, script => script.Code.Words.Contains("SendUnitEvent"));
        if (!Array.Exists(_scripts, script => script.Code.Members.Exists(read => read is { Name: Beginning, HasSelf: true }))) // else some belong to objects of the scripts
            foreach (var script in _scripts)
                foreach (var write in script.Code.Writes)
                    if (write is { Name: Beginning, Value.Constant: LuaCode.Function { HasSelf: true } function })
                        _beginnings.Add(function);
        // Must run after the beginnings are collected, since MeaningOf recognises their
        // parameters. The first write sets the meaning, and a later one that differs turns it into
        // null for good.
        foreach (var script in _scripts)
            foreach (var write in script.Code.Writes)
                if (write.IsInFunction && MeaningOf(write.Value) is var meaning && !_kept.TryAdd("self." + write.Name, meaning) && _kept["self." + write.Name] != meaning)
                    _kept["self." + write.Name] = null;
    }

    /// <summary>Why a value is not the whole number that a parameter takes; null when it may be. Units, skills and all else go by such numbers.</summary>
    public Finding? WhyOther(LuaCode.Known value, string parameter, LuaCode.Call call)
    {
        // A table is wrong for any parameter. Other meanings are wrong only if the parameter's own
        // meaning is known and differs, so a unit passed to a parameter of unknown meaning gives
        // no finding.
        string? given = MeaningOf(value) ?? (_signatures.EnumOf(value.Path) is { } kind ? $"a {kind.Name}" : null), wanted = Meanings.OfParameter(parameter);
        if (given == null || given is not (Table or Self) && (wanted == null || wanted == given))
            return null;
        // The value is the listener's parameter itself, so the finding goes to the line of the
        // value and names the parameter.
        if (given is Table or Number && value.Path == "") // whoever wrote the listener's parameters took it for something else
            return new(value.Line, $"{value.Given!.Name} is {given} here: " + (given == Table ? $"{value.Given.Name}[1] is the first of them" : "the table of its values comes next"));
        return new(call.Line, $"{wanted ?? "a number"} belongs here as {parameter}, and not {given}");
    }

    /// <summary>What a value stands for, if somebody can say.</summary>
    private string? MeaningOf(LuaCode.Known value)
    {
        if (value.Path == "self")
            return Self;
        if (value.Path.StartsWith("self.") && _isForBattles)
            return _kept.GetValueOrDefault(value.Path);
        // For an entry such as args[2] this is the parameter args, and for a plain parameter it is
        // the parameter itself.
        if ((value.Entry?.Table ?? value.Given) is not { } parameter)
            return null;
        // The implicit self is not in the list, so index 0 is the first parameter after it.
        if (value.Entry == null && _beginnings.Contains(parameter.Of))
            return Array.IndexOf(parameter.Of.Parameters, parameter.Name) switch { 0 => Meanings.Unit, 1 => Meanings.Uid, _ => null };
        string? meaning = null;
        foreach (var listener in _listeners)
        {
            if (listener.Function != parameter.Of)
                continue;
            // The table is tested before the number because in Lua the later of two parameters
            // with the same name hides the earlier. Lua counts from 1, so args[1] is Values[0].
            string? now = value.Entry == null ? parameter.Name == listener.Parameter(2) ? Table : parameter.Name == listener.Parameter(1) ? Number : null
                : parameter.Name == listener.Parameter(2) && listener.Tells?.Values.ElementAtOrDefault((int)value.Entry.Number - 1) is { } word ? Meanings.OfWord(word) : null;
            // One event that gives no meaning, or a different one, makes the whole answer
            // uncertain.
            if (now == null || meaning != null && meaning != now)
                return null; // it hears several, and asks which one it is
            meaning = now;
        }
        return meaning;
    }

    /// <summary>Notes which functions of a script hear which events, until the next one.</summary>
    public void Enter(Script script)
    {
        _listeners.Clear();
        _isForBattles = script.IsForBattles;
        if (!script.IsForBattles)
            return;
        // A call registers a listener if it names an existing event and passes a function where
        // the signature takes a LuaLogicEventHandler. Only the first event and the first function
        // among the arguments count.
        foreach (var call in script.Code.Calls)
            if (Array.Find(call.Arguments, value => value.Path.StartsWith(Event)) is { } named
                && Array.FindIndex(call.Arguments, value => FunctionOf(script, value) != null) is >= 0 and var at && _signatures.TypeAt(call, at) == typeof(LuaLogicEventHandler)
                && typeof(BATTLE_UNIT_EVENT).GetField(named.Path[Event.Length..]) is { } field)
                _listeners.Add(new Listener(FunctionOf(script, call.Arguments[at])!, call.Line, field.Name, field.GetCustomAttribute<TellsAttribute>()));
        // The shared listeners are found before one is removed, because IsCalledBesides counts the
        // registrations in _listeners.
        var shared = _listeners.FindAll(listener => IsCalledBesides(listener.Function, script));
        _listeners.RemoveAll(shared.Contains);
    }

    /// <summary>Whether a listener is called by others too, who may give it anything.</summary>
    private bool IsCalledBesides(LuaCode.Function listener, Script script)
    {
        if (script.Code.Called.Contains(listener))
            return true;
        string? name = script.Code.Writes.Find(write => ReferenceEquals(write.Value.Constant, listener))?.Name;
        // Each registration by name reads the member once. If OnHit is registered twice but read
        // three times, the third read is some other use. A different script that mentions the name
        // without making such a member may call it too.
        return name != null && (script.Code.Members.Count(read => read.Name == name) > _listeners.Count(other => other.Function == listener)
            || Array.Exists(_scripts, other => other != script && !other.Makes(name) && other.Code.Words.Contains(name)));
    }

    public IEnumerable<Finding> Check(Script script)
    {
        foreach (var listener in _listeners)
        {
            if (listener.Tells == null && !_sendThemselves)
                yield return new(listener.Line, $"nobody ever sends {listener.Event}");
            var function = listener.Function;
            if (function is { HasSelf: false, Parameters: ["args", ..] })
                yield return new(function.Line, "args is the script's own table here: that of the event's values comes third, as in (self, _, args)");
            // Without a second parameter, or if the third has the same name and hides it, the
            // number cannot be mistaken for the table.
            if (listener.Parameter(1) is not { } number || number == listener.Parameter(2))
                continue;
            // A listener that uses the number, or calls it args, has most likely taken it for the
            // table of values.
            if (number == "args" || script.Code.Uses.Exists(use => use.Value.Given is { } given && given.Of == function && given.Name == number))
                yield return new(function.Line, $"{number} is {Number} here: the table of its values comes next, as in (_, {number})");
            else if (listener.Parameter(3) is { } more)
                yield return new(function.Line, $"{more} is always nil: all that {listener.Event} tells is in the table {listener.Parameter(2)}");
        }
        if (_sendThemselves)
            yield break;
        // Reports a position only if it is outside the values of all events that the function
        // hears. With events of 2 and 4 values, args[3] passes, while args[0] and args[5] are
        // reported.
        foreach (var use in script.Code.Uses)
            if (use.Key is double at && use.Value.Given is { } table && _listeners.FindAll(listener => listener.Function == table.Of && listener.Parameter(2) == table.Name) is { Count: > 0 } heard
                && heard.TrueForAll(listener => listener.Tells != null && (at < 1 || at > listener.Tells.Values.Length)))
                yield return new(use.Line, $"there is no {table.Name}[{at}]: {heard[0].Event} has {heard[0].Tells}");
    }

    private static LuaCode.Function? FunctionOf(Script script, LuaCode.Known value)
    {
        if (value.Constant is LuaCode.Function function)
            return function;
        // Only the last name of the path is matched, so self.OnHit finds the first function
        // written as OnHit. A path without a dot gives null.
        return value.Path.LastIndexOf('.') is > 0 and var dot && !value.Path.StartsWith(Event)
            ? script.Code.Writes.Find(write => write.Value.Constant is LuaCode.Function && write.Name == value.Path[(dot + 1)..])?.Value.Constant as LuaCode.Function : null;
    }
}
