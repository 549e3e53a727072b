/*
 * Parses the XML text and walks it recursively, building one TreeNode per element, with
 * BehaviorTreeCallCompiler supplying the delegates for calls. Read handles the main branch first
 * and then the event handlers. A mistake in an element is recorded and a placeholder node takes
 * its place, so that one pass can find further mistakes; the tree is returned only if the error
 * list stays empty. The composite counter and the error list are not reset, so each text needs a
 * new reader.
 */
using System.Xml;
using System.Xml.Linq;

namespace Frameward.Game.Battle.Ai.Trees;

/// <summary>Creates a behaviour tree from XML and collects all errors with their line numbers.</summary>
internal sealed class BehaviorTreeReader
{
    /// <summary>
    /// Limits the recursion. The child of the root element or of an event handler has depth 1, so
    /// depth 64 is accepted and 65 is an error.
    /// </summary>
    private const int MaxDepth = 64;

    /// <summary>
    /// Gives each composite its own slot in the runner's ResumeIndices, and ends as the number of
    /// slots required.
    /// </summary>
    private int _compositeCount;

    public List<(int Line, string Text)> Errors { get; } = [];

    /// <summary>Returns the tree, or null if the text contains errors.</summary>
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
            Errors.Add((Math.Max(e.LineNumber, 1), e.Message));
            return null;
        }
        if (tree.Name != "tree")
            AddError(tree, "the root element must be <tree>");
        // Handlers are filtered out here, because they may stand beside the one main child and are
        // read below.
        var root = ReadSingleChild(tree, tree.Elements().Where(child => child.Name != "on"), 0);
        var events = new Dictionary<string, TreeNode>();
        foreach (var handler in tree.Elements("on"))
        {
            var node = ReadSingleChild(handler, handler.Elements(), 0);
            // TryAdd fails on a duplicate name and keeps the first handler.
            if (handler.Attribute("event") is not { } name || !events.TryAdd(name.Value, node))
                AddError(handler, "<on> needs an event attribute with a unique name");
        }
        return Errors.Count == 0 ? new BehaviorTree(root, events, _compositeCount) : null;
    }

    private TreeNode ReadNode(XElement element, int depth)
    {
        try
        {
            if (depth > MaxDepth)
                throw new FormatException($"the tree is nested more than {MaxDepth} levels deep");
            // Arguments are evaluated from left to right, so children take their indices before
            // their parent: a selector inside a sequence gets 0 and the sequence 1. Elements
            // nested in wait, action, condition or set are not read.
            return element.Name.LocalName switch
            {
                "loop" => new LoopNode(ReadSingleChild(element, element.Elements(), depth)),
                "sequence" => new CompositeNode(ReadNodes(element.Elements(), depth), TreeStatus.Success, _compositeCount++),
                "selector" => new CompositeNode(ReadNodes(element.Elements(), depth), TreeStatus.Failure, _compositeCount++),
                "wait" => new WaitForActionNode(),
                "action" => new CallNode(BehaviorTreeCallCompiler.CompileAction(GetCallText(element))),
                "condition" => new CallNode(ReadCondition(element)),
                "set" => new CallNode(BehaviorTreeCallCompiler.CompileTempIntAssignment((string?)element.Attribute("value") ?? GetCallText(element))),
                _ => throw new FormatException($"<{element.Name}> is not allowed here"),
            };
        }
        catch (FormatException e)
        {
            AddError(element, e.Message);
            // This node only fills the gap for the parent. It never runs, because the recorded
            // error makes Read return null.
            return new WaitForActionNode();
        }
    }

    private TreeNode[] ReadNodes(IEnumerable<XElement> elements, int depth) => [.. elements.Select(element => ReadNode(element, depth + 1))];

    private TreeNode ReadSingleChild(XElement parent, IEnumerable<XElement> children, int depth)
    {
        // All children are read before they are counted, so mistakes inside surplus children are
        // reported too, ahead of this one.
        if (ReadNodes(children, depth) is [var child])
            return child;
        AddError(parent, $"<{parent.Name}> needs exactly one child");
        return new WaitForActionNode();
    }

    /// <summary>
    /// The name of the one attribute besides call is passed on as the comparison. The compiler
    /// rejects unknown names.
    /// </summary>
    private static Func<MainAgent, bool> ReadCondition(XElement element) =>
        element.Attributes().Where(attribute => attribute.Name != "call").ToArray() is [var test]
            ? BehaviorTreeCallCompiler.CompileCondition(GetCallText(element), test.Name.LocalName, test.Value)
            : throw new FormatException("a condition requires exactly one of the attributes \"is\", \"not\", \"below\" and \"above\"");

    private static string GetCallText(XElement element) => (string?)element.Attribute("call")
        ?? throw new FormatException($"<{element.Name}> needs a call attribute");

    private void AddError(XElement element, string text) => Errors.Add((((IXmlLineInfo)element).LineNumber, text));
}
