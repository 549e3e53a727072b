/*
 * Converts XML to a BehaviorTree by recursive descent: Node handles one element, Nodes a list of
 * children, and Only a place that allows a single child. TreeCalls compiles the calls on the way.
 * Mistakes are gathered instead of stopping at the first, and any mistake makes Read return null.
 * Use one reader per text, because the mistakes and the branch count carry over between reads.
 */
using System.Xml;
using System.Xml.Linq;

namespace Frameward.Game.Battle.Ai.Trees;

/// <summary>Turns the XML of a tree into nodes, and collects every mistake with its line.</summary>
internal sealed class TreeReader
{
    private const int Deepest = 64;

    /// <summary>
    /// Becomes the tree's CompositeCount, from which the runner sizes its ResumeIndices.
    /// </summary>
    private int _branches;

    public List<(int Line, string Text)> Mistakes { get; } = [];

    /// <summary>Null when the text has a mistake.</summary>
    public BehaviorTree? Read(string text)
    {
        XElement tree;
        try
        {
            using var reader = XmlReader.Create(new StringReader(text));
            tree = XElement.Load(reader, LoadOptions.SetLineInfo);
        }
        catch (XmlException e)
        {
            Mistakes.Add((Math.Max(e.LineNumber, 1), e.Message));
            // Text that is not well formed yields no elements to walk, so this mistake is the only
            // one added by the call.
            return null;
        }
        // Reading goes on after a wrong root name, so that mistakes further down are listed as
        // well.
        if (tree.Name != "tree")
            Add(tree, "the outermost element must be <tree>");
        var root = Only(tree, tree.Elements().Where(child => child.Name != "on"), 0);
        var events = new Dictionary<string, TreeNode>();
        foreach (var handler in tree.Elements("on"))
        {
            var node = Only(handler, handler.Elements(), 0);
            // A handler without an event attribute never reaches TryAdd, so its node is dropped.
            if (handler.Attribute("event") is not { } name || !events.TryAdd(name.Value, node))
                Add(handler, "<on> needs an event that no other one names");
        }
        return Mistakes.Count == 0 ? new BehaviorTree(root, events, _branches) : null;
    }

    private TreeNode Node(XElement element, int depth)
    {
        try
        {
            // Checked before any child is visited, which bounds the recursion: an element at depth
            // 65 is refused together with its contents.
            if (depth > Deepest)
                throw new FormatException($"the tree is more than {Deepest} elements deep");
            // The counter is raised after the children are read, so inner branches have lower
            // numbers than the branch around them. For set, a value attribute takes precedence
            // over call.
            return element.Name.LocalName switch
            {
                "loop" => new LoopNode(Only(element, element.Elements(), depth)),
                "sequence" => new BranchNode(Nodes(element.Elements(), depth), TreeStatus.Success, _branches++),
                "selector" => new BranchNode(Nodes(element.Elements(), depth), TreeStatus.Failure, _branches++),
                "wait" => new WaitNode(),
                "action" => new CallNode(TreeCalls.Action(Call(element))),
                "condition" => new CallNode(Condition(element)),
                "set" => new CallNode(TreeCalls.Assignment((string?)element.Attribute("value") ?? Call(element))),
                _ => throw new FormatException($"<{element.Name}> cannot stand here"),
            };
        }
        catch (FormatException e)
        {
            Add(element, e.Message);
            return new WaitNode();
        }
    }

    /// <summary>
    /// The spread runs the query at once, so numbers and mistakes follow document order among
    /// siblings.
    /// </summary>
    private TreeNode[] Nodes(IEnumerable<XElement> elements, int depth) => [.. elements.Select(element => Node(element, depth + 1))];

    private TreeNode Only(XElement parent, IEnumerable<XElement> children, int depth)
    {
        // A sequence or selector may be empty, but a loop, a handler and the root must pass this
        // test.
        if (Nodes(children, depth) is [var child])
            return child;
        Add(parent, $"<{parent.Name}> needs exactly one child");
        return new WaitNode();
    }

    /// <summary>
    /// With "is" and "below" on one element the pattern fails, as it does with neither, so a range
    /// takes two conditions.
    /// </summary>
    private static Func<MainAgent, bool> Condition(XElement element) =>
        element.Attributes().Where(attribute => attribute.Name != "call").ToArray() is [var test]
            ? TreeCalls.Condition(Call(element), test.Name.LocalName, test.Value)
            : throw new FormatException("a condition needs one of is, not, below and above");

    private static string Call(XElement element) => (string?)element.Attribute("call") ?? throw new FormatException($"<{element.Name}> needs a call");

    /// <summary>
    /// The cast is needed because XElement implements IXmlLineInfo explicitly. The line is known
    /// only because Read loads with SetLineInfo.
    /// </summary>
    private void Add(XElement element, string text) => Mistakes.Add((((IXmlLineInfo)element).LineNumber, text));
}
