/*
 * Walks the XML elements of a behaviour tree and yields each problem with its line. FindCall
 * resolves a call attribute to a method of MainAgent; CheckCall then tests that call by itself,
 * while CheckSequence compares the calls directly below one sequence with each other. The set of
 * known fields is shared by all trees, so AddFields has to run for each tree before results of
 * Check are enumerated; otherwise a field set by a later tree is reported as never set.
 */
using System.Globalization;
using System.Reflection;
using System.Xml;
using System.Xml.Linq;
using Frameward.Game.Battle.Ai;
using Frameward.Game.Battle.Ai.Trees;
using Frameward.Game.Config;

namespace Frameward.ContentPipeline;

/// <summary>Checks behaviour trees for references that lead nowhere and for conditions that can never hold.</summary>
/// <param name="fields">The tree fields that levels, tables and the program set.</param>
internal sealed class TreeChecker(ContentIndex content, IEnumerable<string> fields)
{
    private const string HeroTrees = BehaviorTree.Folder + "/Player/", Below = "below", Above = "above";

    private readonly HashSet<string> _fields = [.. fields];

    /// <summary>A call of the tree's agent. Its arguments are the texts that the file has between the brackets.</summary>
    private sealed record Call(XElement Element, MethodInfo Method, string[] Arguments)
    {
        public string Text => (string)Element.Attribute("call")!;
        /// <summary>
        /// Null if the attribute is missing or is not a number, so callers can test for a limit
        /// with a pattern.
        /// </summary>
        public double? Limit(string side) => Number((string?)Element.Attribute(side));
    }

    /// <summary>Adds the fields that a tree sets, which other trees may read.</summary>
    public void AddFields(XElement tree) =>
        _fields.UnionWith(tree.Descendants().Select(FindCall).OfType<Call>()
            .Where(call => call.Method.Name.StartsWith("Action_") && IsForFields(call)).Select(call => call.Arguments[0]));

    /// <summary>
    /// The file must be given as a path that starts with the tree folder, because this prefix
    /// decides whether the rules for heroes or for monsters apply.
    /// </summary>
    public IEnumerable<(int Line, string Text)> Check(string file, XElement tree)
    {
        foreach (var element in tree.Descendants())
        {
            // The first arm that fits wins. An "on" element whose event is known falls through to
            // the check of its call.
            IEnumerable<(XElement Element, string Text)> found = element.Name.LocalName switch
            {
                "sequence" => CheckSequence(element),
                "on" when (string?)element.Attribute("event") is { } sent && !content.IsInScripts(sent) => [(element, $"no script sends the event {sent}")],
                _ when FindCall(element) is { } call => CheckCall(call, isForHeroes: file.StartsWith(HeroTrees)).Select(text => (element, text)),
                _ => [],
            };
            // Line numbers are 0 unless the tree was loaded with LoadOptions.SetLineInfo.
            foreach (var (place, text) in found)
                yield return (((IXmlLineInfo)place).LineNumber, text);
        }
    }

    /// <summary>
    /// Gives null if there is no call, no public method of that name or another number of
    /// arguments, and callers then skip the element. GetMethod throws on overloads, so names that
    /// trees call must be unique in MainAgent.
    /// </summary>
    private static Call? FindCall(XElement element) =>
        (string?)element.Attribute("call") is { } text && TreeCallCompiler.SplitCall(text) is var (name, arguments)
        && typeof(MainAgent).GetMethod(name) is { } method && method.GetParameters().Length == arguments.Length ? new Call(element, method, arguments) : null;

    /// <summary>
    /// Callers read the first argument after this test, so methods with this ending need at least
    /// one parameter.
    /// </summary>
    private static bool IsForFields(Call call) => call.Method.Name.EndsWith("CustomField");

    private static double? Number(string? text) => double.TryParse(text, CultureInfo.InvariantCulture, out double number) ? number : null;

    private IEnumerable<string> CheckCall(Call call, bool isForHeroes)
    {
        string name = call.Method.Name;
        if (name.StartsWith(isForHeroes ? "Action_Monster" : "Action_Hero"))
            yield return $"only {(isForHeroes ? "monsters" : "heroes")} can do this: the trees of heroes are in {HeroTrees}";
        if (name.StartsWith("Condition_") && IsForFields(call) && call.Arguments[0] is var field && !_fields.Contains(field) && !content.IsInScripts(field))
            yield return $"nothing sets the field {field}";
        var parameters = call.Method.GetParameters();
        for (int i = 0; i < parameters.Length; i++)
            if (CheckArgument(parameters[i], call.Arguments[i]) is { } text)
                yield return text;
        // A minimum of 5 with a maximum of 3 is reported, equal values are not. An argument that
        // is not a number becomes null, and a comparison with null is false.
        if (Array.FindIndex(parameters, one => one.Name == "min") is >= 0 and var min && parameters.ElementAtOrDefault(min + 1)?.Name == "max"
            && Number(call.Arguments[min]) > Number(call.Arguments[min + 1]))
            yield return $"the minimum {call.Arguments[min]} is greater than the maximum {call.Arguments[min + 1]}";
        string? compared = (string?)call.Element.Attribute("is") ?? (string?)call.Element.Attribute("not");
        if (compared != null && CheckValue(call.Method.ReturnType, compared) is { } vain)
            yield return vain;
        // For Hp the range is 0 to 100, so a limit of 120 is reported and one of 100 is not. If a
        // call has both limits, only the one below is tested.
        if (FindRange(call) is var (least, most) && (call.Limit(Below) ?? call.Limit(Above)) is { } limit && (limit < least || limit > most))
            yield return $"the comparison with {limit} always has the same result, because the value is from {least} to {most}";
    }

    /// <summary>
    /// Arguments such as 0 or tempInt are not looked up as names. They go to CheckValue, which
    /// tests only enum types.
    /// </summary>
    private string? CheckArgument(ParameterInfo parameter, string argument) =>
        parameter.GetCustomAttribute<NamesAttribute>() is { } names && argument is not ("" or "0" or nameof(MainAgent.tempInt))
            ? content.Check(names.Folder == "" ? argument : $"{names.Folder}/{argument}", names.Kind) : CheckValue(parameter.ParameterType, argument);

    private static string? CheckValue(Type type, string value) => type.IsEnum ? InVainAttribute.Of(type, value) : null;

    /// <summary>Returns the range of the values that a condition can return, if it has one.</summary>
    private static (double Min, double Max)? FindRange(Call call) => call.Method.Name switch
    {
        nameof(MainAgent.Condition_CheckAttr) when call.Arguments[0] == nameof(ActorAttribute.Hp) => (0, 100),
        nameof(MainAgent.Condition_GetRandomRange) when Number(call.Arguments[0]) is { } min && Number(call.Arguments[1]) is { } max => (min, max),
        _ => null,
    };

    /// <summary>Checks the calls that follow each other without a wait.</summary>
    private static IEnumerable<(XElement Element, string Text)> CheckSequence(XElement sequence)
    {
        // The limits are kept by the full text of the call, so the same method with other
        // arguments is a different value.
        var above = new Dictionary<string, double>();
        var below = new Dictionary<string, double>();
        bool isBusy = false;
        foreach (var element in sequence.Elements())
        {
            // Values can change during a wait and a running action gets its time, so what was
            // gathered before it no longer counts.
            if (element.Name == "wait")
            {
                isBusy = false;
                above.Clear();
                below.Clear();
            }
            if (FindCall(element) is not { } call)
                continue;
            if (call.Limit(Above) is { } least)
                above[call.Text] = least;
            if (call.Limit(Below) is { } most)
                below[call.Text] = most;
            // Both limits exclude their own value: above 50 and below 50 is already impossible.
            // The report is placed at the element that completes the contradiction.
            if (above.TryGetValue(call.Text, out double from) && below.TryGetValue(call.Text, out double to) && from >= to)
                yield return (element, $"no value is above {from} and below {to}");
            bool takesTime = call.Method.IsDefined(typeof(TakesTimeAttribute));
            if (takesTime && isBusy)
                yield return (element, "a <wait/> is required before this action, because it replaces the one before it");
            // Set only after the test, or the first action would be reported against itself. Calls
            // that take no time leave the flag as it was.
            isBusy |= takesTime;
        }
    }
}
