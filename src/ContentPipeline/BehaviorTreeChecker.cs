/*
 * Checks the calls in behaviour trees by matching them, through reflection, with the methods of
 * MainAgent. Check walks all elements of a tree and sends sequences, event handlers and calls to
 * their own checks, which return warnings with line numbers. The checks share the set of known
 * custom fields, which RegisterCustomFieldsSetByTree extends. Register every tree before
 * enumerating the results of Check, or a condition may be reported although a later tree sets its
 * field.
 */
using System.Globalization;
using System.Reflection;
using System.Xml;
using System.Xml.Linq;
using Frameward.Game.Battle.Ai;
using Frameward.Game.Battle.Ai.Trees;
using Frameward.Game.Config;

namespace Frameward.ContentPipeline;

/// <summary>Checks behaviour trees for broken references and for conditions that can never be true.</summary>
/// <param name="customFields">The names of the custom AI fields that are set outside behaviour trees.</param>
internal sealed class BehaviorTreeChecker(ContentIndex content, IEnumerable<string> customFields)
{
    /// <summary>
    /// Check compares the file name with this prefix to tell hero trees from monster trees, so
    /// names must be passed with the same root and forward slashes.
    /// </summary>
    private const string HeroTreeFolder = BehaviorTree.Folder + "/Player/", BelowAttributeName = "below", AboveAttributeName = "above";

    /// <summary>
    /// A copy of the names passed in, so that registering trees does not change the caller's
    /// collection.
    /// </summary>
    private readonly HashSet<string> _customFields = [.. customFields];

    /// <summary>A call to an agent method in a behaviour tree, with the arguments as written in the file.</summary>
    private sealed record MethodCall(XElement Element, MethodInfo Method, string[] Arguments)
    {
        /// <summary>
        /// Cannot be null, because ParseCall creates a MethodCall only for an element that has this
        /// attribute. CheckSequence uses the text, arguments included, as the key for comparing
        /// limits.
        /// </summary>
        public string Text => (string)Element.Attribute("call")!;
        public double? ParseLimitAttribute(string attributeName) => ParseNumber((string?)Element.Attribute(attributeName));
    }

    /// <summary>Registers the custom AI fields that a tree sets, because other trees may read them.</summary>
    public void RegisterCustomFieldsSetByTree(XElement tree) =>
        _customFields.UnionWith(tree.Descendants().Select(ParseCall).OfType<MethodCall>()
            .Where(call => call.Method.Name.StartsWith("Action_") && IsCustomFieldCall(call)).Select(call => call.Arguments[0]));

    /// <summary>
    /// Runs lazily, as the result is enumerated. The tree must be loaded with line information,
    /// otherwise each reported line is 0.
    /// </summary>
    public IEnumerable<(int Line, string Text)> Check(string file, XElement tree)
    {
        foreach (var element in tree.Descendants())
        {
            // The first matching arm decides. An "on" element whose event is known to the scripts
            // falls through to the later arms.
            IEnumerable<(XElement Element, string Text)> warnings = element.Name.LocalName switch
            {
                "sequence" => CheckSequence(element),
                "on" when (string?)element.Attribute("event") is { } eventName
                    && !content.IsNameUsedInScripts(eventName) => [(element, $"no script sends the event {eventName}")],
                _ when ParseCall(element) is { } call => CheckCall(call, isForHeroes: file.StartsWith(HeroTreeFolder)).Select(text => (element, text)),
                _ => [],
            };
            // The place can differ from the visited element, because CheckSequence reports the
            // child that causes the problem.
            foreach (var (place, text) in warnings)
                yield return (((IXmlLineInfo)place).LineNumber, text);
        }
    }

    /// <summary>
    /// Returns null if there is no call, no public method of that name, or a different number of
    /// arguments. Callers skip such elements, and can otherwise index arguments and parameters in
    /// parallel. GetMethod throws if the name is overloaded, so methods called from trees need
    /// unique names.
    /// </summary>
    private static MethodCall? ParseCall(XElement element) =>
        (string?)element.Attribute("call") is { } text && BehaviorTreeCallCompiler.SplitCall(text) is var (name, arguments)
        && typeof(MainAgent).GetMethod(name) is { } method && method.GetParameters().Length == arguments.Length ? new MethodCall(element, method, arguments)
        : null;

    private static bool IsCustomFieldCall(MethodCall call) => call.Method.Name.EndsWith("CustomField");

    /// <summary>
    /// Null stands for a missing or non-numeric text. Comparisons with null are false, so arguments
    /// that are not literal numbers cause no range warnings.
    /// </summary>
    private static double? ParseNumber(string? text) => double.TryParse(text, CultureInfo.InvariantCulture, out double number) ? number : null;

    private IEnumerable<string> CheckCall(MethodCall call, bool isForHeroes)
    {
        string name = call.Method.Name;
        if (name.StartsWith(isForHeroes ? "Action_Monster" : "Action_Hero"))
            yield return $"{name} works only for {(isForHeroes ? "monsters" : "heroes")}. Trees in {HeroTreeFolder} are for heroes, all others for monsters";
        // Only reading a field is checked here. The name may come from the constructor, from a
        // registered tree or from a script.
        if (name.StartsWith("Condition_") && IsCustomFieldCall(call) && call.Arguments[0] is var field && !_customFields.Contains(field)
            && !content.IsNameUsedInScripts(field))
            yield return $"no behaviour tree, table, level or script sets the custom field {field}";
        var parameters = call.Method.GetParameters();
        for (int i = 0; i < parameters.Length; i++)
            if (FindArgumentError(parameters[i], call.Arguments[i]) is { } text)
                yield return text;
        // Applies only where a parameter "min" is directly followed by "max". The arguments 5 and
        // 3 are reported, while 3 and 3 pass.
        if (Array.FindIndex(parameters, one => one.Name == "min") is >= 0 and var min && parameters.ElementAtOrDefault(min + 1)?.Name == "max"
            && ParseNumber(call.Arguments[min]) > ParseNumber(call.Arguments[min + 1]))
            yield return $"the minimum {call.Arguments[min]} is greater than the maximum {call.Arguments[min + 1]}";
        // The compared value is checked against the return type of the method, just as an argument
        // is checked against its parameter type.
        string? comparedValue = (string?)call.Element.Attribute("is") ?? (string?)call.Element.Attribute("not");
        if (comparedValue != null && FindNoEffectWarning(call.Method.ReturnType, comparedValue) is { } error)
            yield return error;
        // For a health condition with the range 0 to 100, below="120" is reported, because each
        // possible value passes. A limit equal to either end is not reported.
        if (FindResultRange(call) is var (minValue, maxValue)
            && (call.ParseLimitAttribute(BelowAttributeName) ?? call.ParseLimitAttribute(AboveAttributeName)) is { } limit
            && (limit < minValue || limit > maxValue))
            yield return $"the comparison with {limit} always has the same result, because the value is from {minValue} to {maxValue}";
    }

    /// <summary>
    /// An empty argument, "0" and tempInt are not looked up as references. Otherwise, the folder of
    /// the attribute, if it has one, is put before the argument to form the path to look up.
    /// </summary>
    private string? FindArgumentError(ParameterInfo parameter, string argument) =>
        parameter.GetCustomAttribute<RefersToAttribute>() is { } names && argument is not ("" or "0" or nameof(MainAgent.tempInt))
            ? content.FindReferenceError(names.Folder == "" ? argument : $"{names.Folder}/{argument}", names.TargetType)
            : FindNoEffectWarning(parameter.ParameterType, argument);

    private static string? FindNoEffectWarning(Type type, string value) => type.IsEnum ? NoEffectAttribute.FindWarning(type, value) : null;

    /// <summary>Returns the range of possible results of a condition, or null if the range is not known.</summary>
    private static (double Min, double Max)? FindResultRange(MethodCall call) => call.Method.Name switch
    {
        nameof(MainAgent.Condition_CheckAttr) when call.Arguments[0] == nameof(ActorAttribute.Hp) => (0, 100),
        nameof(MainAgent.Condition_GetRandomRange) when ParseNumber(call.Arguments[0]) is { } min && ParseNumber(call.Arguments[1]) is { } max => (min, max),
        _ => null,
    };

    /// <summary>
    /// Reports contradictory conditions in a sequence, and missing waits between actions. Without a wait, an action replaces the previous one.
    /// </summary>
    private static IEnumerable<(XElement Element, string Text)> CheckSequence(XElement sequence)
    {
        // The limits are kept per call text, because the two halves of a contradiction can be on
        // different elements of the sequence.
        var above = new Dictionary<string, double>();
        var below = new Dictionary<string, double>();
        bool isBusy = false;
        // Visits direct children only. Check reaches nested sequences by itself, and each starts
        // with empty limits.
        foreach (var element in sequence.Elements())
        {
            if (element.Name == "wait")
            {
                // Time passes during a wait, so the running action no longer counts as replaced,
                // and values tested earlier may have changed.
                isBusy = false;
                above.Clear();
                below.Clear();
            }
            if (ParseCall(element) is not { } call)
                continue;
            if (call.ParseLimitAttribute(AboveAttributeName) is { } minValue)
                above[call.Text] = minValue;
            if (call.ParseLimitAttribute(BelowAttributeName) is { } maxValue)
                below[call.Text] = maxValue;
            // Both limits are exclusive, so equal ones contradict each other too. With above="50"
            // on one element and below="30" on a later one with the same call, 50 >= 30 reports
            // the later element.
            if (above.TryGetValue(call.Text, out double from) && below.TryGetValue(call.Text, out double to) && from >= to)
                yield return (element, $"no value is above {from} and below {to}");
            bool lasts = call.Method.IsDefined(typeof(LongRunningAttribute));
            // Tested before isBusy is updated, or the first long-running action would be reported
            // against itself. The flag then stays set until a wait, so a third action in a row is
            // reported as well.
            if (lasts && isBusy)
                yield return (element, "a <wait/> is required before this action, because it replaces the one before it");
            isBusy |= lasts;
        }
    }
}
