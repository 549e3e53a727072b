using Frameward.Game.Shell.Resources;

namespace Frameward.Game.Battle.Ai.Trees;

/// <summary>A tree as its file describes it. All agents share it; how far each has come is in its <see cref="BehaviorTreeRunner"/>.</summary>
public sealed class BehaviorTree
{
    public const string Folder = "Ai";

    /// <summary>The field by which the battle editor tells its trees what to cast.</summary>
    public const string EditorSkillField = "tempskillid";

    internal BehaviorTree(TreeNode root, Dictionary<string, TreeNode> events, int branchCount) => (Root, Events, BranchCount) = (root, events, branchCount);

    internal TreeNode Root { get; }
    internal Dictionary<string, TreeNode> Events { get; }

    /// <summary>How many sequences and selectors it has.</summary>
    internal int BranchCount { get; }

    /// <summary>Null when the file is missing or has a mistake, which is logged.</summary>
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

/// <summary>One agent's way through its tree.</summary>
internal sealed class BehaviorTreeRunner(MainAgent agent)
{
    private BehaviorTree? _tree;
    private TreeNode? _activeEventHandler;

    public MainAgent Agent => agent;

    /// <summary>For each sequence and selector the child at which it goes on.</summary>
    public int[] ResumeIndices { get; private set; } = [];

    /// <summary>The tree was changed or restarted within this tick, which therefore ends.</summary>
    public bool IsTickInterrupted { get; private set; }

    public void SetTree(BehaviorTree? tree)
    {
        _tree = tree;
        if (tree?.BranchCount > ResumeIndices.Length)
            ResumeIndices = new int[tree.BranchCount];
        Restart();
    }

    public void Restart()
    {
        Array.Clear(ResumeIndices);
        _activeEventHandler = null;
        IsTickInterrupted = true;
    }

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
