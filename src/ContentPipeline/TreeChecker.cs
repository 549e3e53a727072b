using System.Globalization;
using System.Reflection;
using System.Xml;
using System.Xml.Linq;
using Frameward.Game.Battle.Ai;
using Frameward.Game.Battle.Ai.Trees;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Units;

namespace Frameward.ContentPipeline;

/// <summary>Looks through behaviour trees for calls that name or measure nothing, and for what can never come about.</summary>
internal sealed class TreeChecker
{
    private const string Loop = "loop", Heroes = BehaviorTree.Folder + "/Player/", Below = "below", Above = "above";

    private readonly ContentIndex _content;
    private readonly Dictionary<string, Tree> _trees = [];
    private readonly Dictionary<string, Callee?> _callees = [];
    private readonly List<SourceMistake> _mistakes = [];

    /// <summary>What a call leads to, with what its parameters and its answer stand for.</summary>
    private sealed record Callee(string Name, ParameterInfo[] Parameters, NamesAttribute?[] Names, UnitAttribute?[] Units, ParameterInfo Answer, UnitAttribute? AnswerUnit, bool TakesTime);

    private sealed record Call(XElement Element, Callee Callee, string[] Arguments)
    {
        public bool Asks => Callee.Name.StartsWith("Condition_");

        /// <summary>The skill that it asks for or casts, 0 for the unit's own attack; null when it does neither.</summary>
        public int? Skill => Callee.Name.Contains("UseSkill") && int.TryParse(Arguments[0], out int skill) ? skill : null;

        public bool Strikes => !Asks && (Callee.Name.Contains("Skill") || Callee.Name.Contains("Attack"));

        /// <summary>The field of the tree that it reads or sets.</summary>
        public string? Field => Callee.Name.EndsWith("CustomField") ? Arguments[0] : null;

        public double? Limit(string side) => Number((string?)Element.Attribute(side));
    }

    private sealed class Tree(string file, XElement root)
    {
        public string File => file;
        public string Name => file[(BehaviorTree.Folder.Length + 1)..^".xml".Length];
        public XElement Root => root;
        public Dictionary<XElement, Call> Calls { get; } = [];
    }

    /// <summary>Of a file that cannot be read nothing more is told.</summary>
    public TreeChecker(ContentIndex content, IEnumerable<string> files, Func<string, string> read)
    {
        _content = content;
        foreach (string file in files)
            if (file.StartsWith(BehaviorTree.Folder + "/") && file.EndsWith(".xml") && Read(read(file)) is { } root)
            {
                var tree = new Tree(file, root);
                _trees.Add(tree.Name, tree);
                foreach (var element in root.Descendants())
                    if ((string?)element.Attribute("call") is { } text && TreeCalls.Split(text) is var (name, arguments) && CalleeOf(name) is { } callee
                        && callee.Parameters.Length == arguments.Length)
                        tree.Calls.Add(element, new Call(element, callee, arguments));
            }
        content.Add(ContentIndex.AiField, Fields(asks: true));
    }

    /// <param name="setFields">The fields of trees that levels, tables and the program set.</param>
    /// <param name="minds">The trees by which monsters and heroes begin to think.</param>
    public IReadOnlyCollection<SourceMistake> Check(ScriptChecker scripts, IEnumerable<string> setFields, IEnumerable<string?> minds)
    {
        HashSet<string> set = [.. setFields, .. Fields(asks: false)];
        foreach (var tree in minds.Select(TreeOf).OfType<Tree>().Distinct().Where(Ends))
            Add(tree, tree.Root, $"whoever has this tree thinks only once: it has no <{Loop}>");
        foreach (var tree in _trees.Values)
        {
            double reach = ReachOf(tree);
            foreach (var call in tree.Calls.Values)
            {
                CheckArguments(tree, call);
                CheckAnswer(tree, call);
                if (call is { Asks: true, Field: { } field } && !set.Contains(field) && !scripts.Says(field))
                    Add(tree, call.Element, $"nobody sets the field {field}{Hints.Nearest(field, set)}");
                if (tree.File.StartsWith(Heroes) ? call.Callee.Name.StartsWith("Action_Monster") : call.Callee.Name.StartsWith("Action_Hero"))
                    Add(tree, call.Element, $"only {(tree.File.StartsWith(Heroes) ? "monsters" : "heroes")} can do this: the trees of heroes lie in {Heroes}");
                if (call.Callee.Name == nameof(MainAgent.Action_Near) && Number(call.Arguments[3]) >= reach)
                    Add(tree, call.Element, $"it keeps {call.Arguments[3]} away from its target, and does all else from nearer than {reach}");
            }
            foreach (var element in tree.Root.Descendants())
                if (element.Name == "sequence")
                    CheckTurns(tree, element);
                else if (element.Name == "on" && (string?)element.Attribute("event") is { } sent && !scripts.Says(sent))
                    Add(tree, element, $"no script sends the event {sent}{Hints.Nearest(sent, _content.NamesOf(ContentIndex.EventSender))}");
        }
        return _mistakes;
    }

    /// <summary>What a monster lacks that its tree counts on, and the field that says so.</summary>
    public (string Field, string Text)? Miss(MonsterConfig monster, Func<int, bool> hasSkill, Func<string, bool> says)
    {
        foreach (var tree in TreesOf(monster))
            foreach (var call in tree.Calls.Values)
                if (call.Skill is { } skill and not 0 && !hasSkill(skill))
                    return (nameof(monster.aiMod), $"its tree {tree.Name} asks for the skill {skill}, which it does not have");
                else if (call.Skill == 0 && monster.attackSkillID == 0 && !says(nameof(monster.attackSkillID)))
                    return (nameof(monster.attackSkillID), $"its tree {tree.Name} asks for its own attack, and it has none");
                else if (monster.aiSight == 0 && !says(nameof(monster.aiSight)) && call.Callee.Name == nameof(MainAgent.Action_SearchTarget) && call.Arguments[0] is nameof(SearchTargetType.Nearest) or nameof(SearchTargetType.LowHp) or nameof(SearchTargetType.HighHp))
                    return (nameof(monster.aiSight), $"without it the monster sees no enemy, for whom its tree {tree.Name} looks");
                else if (monster.walkSpeed == 0 && !says(nameof(monster.walkSpeed)) && call.Callee.Name == nameof(MainAgent.Action_Near))
                    return (nameof(monster.walkSpeed), $"without it the monster stays where it is, though its tree {tree.Name} lets it walk");
        return null;
    }

    /// <summary>The skills for which a monster's tree asks by their ids.</summary>
    public IEnumerable<int> SkillsOf(MonsterConfig monster) => TreesOf(monster).SelectMany(tree => tree.Calls.Values).Select(call => call.Skill ?? 0).Where(skill => skill != 0);

    public bool Walks(MonsterConfig monster) => TreesOf(monster).Exists(tree => tree.Calls.Values.Any(call => call.Callee.Name == nameof(MainAgent.Action_Near)));

    /// <summary>Whether a tree ends, and with it all thinking, though it has choices: a bomb that goes off once has none. What wakes a monster may end in another tree.</summary>
    private static bool Ends(Tree tree) => tree.Root.Element(Loop) == null && tree.Calls.Values.Any(call => call.Asks)
        && !(tree.Root.Element("sequence")?.Elements().LastOrDefault() is { } last && tree.Calls.TryGetValue(last, out var call) && call.Callee.Name == nameof(MainAgent.Action_ChangeBT));

    private static XElement? Read(string text)
    {
        try
        {
            using var reader = XmlReader.Create(new StringReader(text));
            return XElement.Load(reader, LoadOptions.SetLineInfo);
        }
        catch (XmlException)
        {
            return null;
        }
    }

    private Callee? CalleeOf(string name)
    {
        if (_callees.TryGetValue(name, out var callee))
            return callee;
        if (typeof(MainAgent).GetMethod(name) is { } method)
        {
            var parameters = method.GetParameters();
            callee = new Callee(name, parameters, Array.ConvertAll(parameters, one => one.GetCustomAttribute<NamesAttribute>()),
                Array.ConvertAll(parameters, one => one.GetCustomAttribute<UnitAttribute>()), method.ReturnParameter, method.ReturnParameter.GetCustomAttribute<UnitAttribute>(), method.IsDefined(typeof(TakesTimeAttribute)));
        }
        _callees.Add(name, callee);
        return callee;
    }

    /// <summary>The fields by which trees listen to others, or those that they set themselves.</summary>
    private List<string> Fields(bool asks)
    {
        var fields = new List<string>();
        foreach (var tree in _trees.Values)
            foreach (var call in tree.Calls.Values)
                if (call.Asks == asks && call.Field is { } field)
                    fields.Add(field);
        return fields;
    }

    /// <summary>The ending of the file may stand in its name.</summary>
    private Tree? TreeOf(string? name) => _trees.GetValueOrDefault(string.IsNullOrEmpty(name) ? "default" : name.EndsWith(".xml") ? name[..^".xml".Length] : name);

    /// <summary>A monster's tree, and those that it changes to.</summary>
    private List<Tree> TreesOf(MonsterConfig monster)
    {
        List<Tree> trees = TreeOf(monster.aiMod) is { } first ? [first] : [];
        for (int i = 0; i < trees.Count; i++)
            foreach (var call in trees[i].Calls.Values)
                if (call.Callee.Name == nameof(MainAgent.Action_ChangeBT) && TreeOf(call.Arguments[0]) is { } next && !trees.Contains(next))
                    trees.Add(next);
        return trees;
    }

    /// <summary>The farthest at which a tree still does anything to its target.</summary>
    private static double ReachOf(Tree tree)
    {
        double reach = 0;
        foreach (var call in tree.Calls.Values)
            if (IsDistance(call))
                reach = Math.Max(reach, call.Limit(Below) ?? 0);
            else if (call.Strikes && !call.Element.Ancestors().SelectMany(above => above.Elements()).Any(other => tree.Calls.TryGetValue(other, out var limit) && IsDistance(limit)))
                return double.PositiveInfinity;
        return reach > 0 ? reach : double.PositiveInfinity;

        static bool IsDistance(Call call) =>
            call.Callee.Name is nameof(MainAgent.Condition_DistanceByX) or nameof(MainAgent.Condition_DistanceByXZ) && call.Limit(Below) != null;
    }

    private static double? Number(string? text) => double.TryParse(text, CultureInfo.InvariantCulture, out double number) ? number : null;

    private void CheckArguments(Tree tree, Call call)
    {
        double? least = null;
        for (int i = 0; i < call.Arguments.Length; i++)
        {
            string argument = call.Arguments[i];
            if (call.Callee.Names[i] is { } names && argument is not ("" or "0" or nameof(MainAgent.tempInt))
                && _content.Miss(names.Folder == "" ? argument : $"{names.Folder}/{argument}", names.Kind) is { } missing)
                Add(tree, call.Element, missing);
            if (WhyInVain(call.Callee.Parameters[i], argument) is { } vain)
                Add(tree, call.Element, vain);
            if (Number(argument) is not { } number)
                continue;
            if (call.Callee.Units[i]?.Fault(number) is { } text)
            {
                Add(tree, call.Element, text);
                break; // the others are meant in the same unit
            }
            if (call.Callee.Parameters[i].Name == "min")
                least = number;
            else if (call.Callee.Parameters[i].Name == "max" && number < least)
                Add(tree, call.Element, $"{least} is the least here and {number} the most: they are exchanged");
        }
    }

    private static string? WhyInVain(ParameterInfo parameter, string value) => parameter.ParameterType.IsEnum ? InVainAttribute.Of(parameter.ParameterType, value) : null;

    private void CheckAnswer(Tree tree, Call call)
    {
        if (((string?)call.Element.Attribute("is") ?? (string?)call.Element.Attribute("not")) is { } answer && WhyInVain(call.Callee.Answer, answer) is { } vain)
            Add(tree, call.Element, vain);
        if ((call.Limit(Below) ?? call.Limit(Above)) is not { } limit)
            return;
        if (call.Callee.AnswerUnit?.Fault(limit) is { } fault)
            Add(tree, call.Element, fault);
        else if (limit <= 0 && call.Limit(Below) != null && (call.Callee.Name.EndsWith("Num") || call.Callee.Name.EndsWith("Count")))
            Add(tree, call.Element, $"no number is below {limit}");
        else if (call.Callee.Name == nameof(MainAgent.Condition_CheckAttr) && call.Arguments[0] == nameof(ActorAttribute.Hp) && limit > 100)
            Add(tree, call.Element, $"{limit} is too large: {nameof(ActorAttribute.Hp)} is in per cent");
        else if (call.Callee.Name == nameof(MainAgent.Condition_GetRandomRange) && (limit < Number(call.Arguments[0]) || limit > Number(call.Arguments[1])))
            Add(tree, call.Element, $"{limit} lies outside of what it draws, which is {call.Arguments[0]} to {call.Arguments[1]}");
    }

    /// <summary>Calls that follow each other: limits that leave nothing between them, a skill that is not the one asked for, an action that nobody waits for.</summary>
    private void CheckTurns(Tree tree, XElement sequence)
    {
        var above = new Dictionary<string, double>();
        var below = new Dictionary<string, double>();
        var asked = new HashSet<int>();
        bool isBusy = false;
        foreach (var element in sequence.Elements())
        {
            if (element.Name == "wait")
            {
                isBusy = false;
                asked.Clear(); // what follows is a combo
                above.Clear();
                below.Clear();
            }
            if (!tree.Calls.TryGetValue(element, out var call))
                continue;
            string text = (string)element.Attribute("call")!;
            if (call.Limit(Above) is { } least)
                above[text] = least;
            if (call.Limit(Below) is { } most)
                below[text] = most;
            if (above.TryGetValue(text, out double from) && below.TryGetValue(text, out double to) && from >= to)
                Add(tree, element, $"nothing is above {from} and below {to}");
            if (call is { Asks: false, Skill: { } skill } && asked.Count > 0 && !asked.Contains(skill))
                Add(tree, element, $"it casts {skill}, but has asked whether {string.Join(" and ", asked)} is ready");
            if (call is { Asks: true, Skill: { } ready } && (string?)element.Attribute("is") != "false")
                asked.Add(ready);
            if (call.Callee.TakesTime && isBusy)
                Add(tree, element, "a <wait/> is missing before it: of two actions at once only one is done");
            isBusy |= call.Callee.TakesTime;
        }
    }

    private void Add(Tree tree, XElement element, string text) => _mistakes.Add(new SourceMistake(tree.File, ((IXmlLineInfo)element).LineNumber, "", text, IsWarning: true));
}
