using Frameward.Game.Shell.Resources;

namespace Frameward.Game.Battle.Ai.Trees;

/// <summary>A loaded behaviour tree, shared by all agents. <see cref="BehaviorTreeRunner"/> stores the state of each agent.</summary>
public sealed class BehaviorTree
{
    public const string Folder = "Ai";

    /// <summary>The name of the agent's custom field in which the battle editor stores the id of the skill to cast.</summary>
    public const string EditorSkillIdFieldName = "tempskillid";

    internal BehaviorTree(TreeNode root, Dictionary<string, TreeNode> events, int compositeCount) =>
        (Root, Events, CompositeCount) = (root, events, compositeCount);

    internal TreeNode Root { get; }
    internal Dictionary<string, TreeNode> Events { get; }

    /// <summary>The number of sequence and selector nodes.</summary>
    internal int CompositeCount { get; }

    /// <summary>Loads a behaviour tree. Returns null if the file is missing or invalid. Errors are logged.</summary>
    public static BehaviorTree? Load(string name)
    {
        if (ResourcesManager.Instance.LoadConfig(name, Folder, false) is not { Length: > 0 } text)
            return null;
        var reader = new BehaviorTreeReader();
        var tree = reader.Read(text);
        if (reader.Errors is [var first, ..])
            GameLog.LogError($"{Folder}/{name}.xml({first.Line}): {first.Text}");
        return tree;
    }
}

/// <summary>Runs a behaviour tree for one agent and stores its state.</summary>
internal sealed class BehaviorTreeRunner(MainAgent agent)
{
    private BehaviorTree? _tree;
    private TreeNode? _activeEventHandler;

    public MainAgent Agent => agent;

    /// <summary>For each sequence and selector, the index of the child from which execution resumes.</summary>
    public int[] ResumeIndices { get; private set; } = [];

    /// <summary>Whether the tree was changed or restarted during the current tick. The tick then ends early.</summary>
    public bool IsTickInterrupted { get; private set; }

    public void SetTree(BehaviorTree? tree)
    {
        _tree = tree;
        if (tree?.CompositeCount > ResumeIndices.Length)
            ResumeIndices = new int[tree.CompositeCount];
        Restart();
    }

    public void Restart()
    {
        Array.Clear(ResumeIndices);
        _activeEventHandler = null;
        IsTickInterrupted = true;
    }

    /// <summary>Interrupts the tree and runs its handler for the event. Does not stop the agent's current action.</summary>
    public void HandleEvent(string name)
    {
        if (_tree == null || !_tree.Events.TryGetValue(name, out var handler))
            return;
        Restart();
        _activeEventHandler = handler;
    }

    public TreeStatus Tick()
    {
        IsTickInterrupted = false;
        if (_activeEventHandler == null)
            return _tree?.Root.Tick(this) ?? TreeStatus.Running;
        if (_activeEventHandler.Tick(this) != TreeStatus.Running)
            _activeEventHandler = null;
        return TreeStatus.Running;
    }
}
