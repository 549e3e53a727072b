using Frameward.Game.Shell.Resources;

namespace Frameward.Game.Battle.Ai.Trees;

/// <summary>A tree as its file describes it. All agents share it; how far each has come is in its <see cref="TreeRun"/>.</summary>
public sealed class BehaviorTree
{
    public const string Folder = "Ai";

    /// <summary>The field by which the battle editor tells its trees what to cast.</summary>
    public const string EditorSkill = "tempskillid";

    internal BehaviorTree(TreeNode root, Dictionary<string, TreeNode> events, int branches) => (Root, Events, Branches) = (root, events, branches);

    internal TreeNode Root { get; }
    internal Dictionary<string, TreeNode> Events { get; }

    /// <summary>How many sequences and selectors it has.</summary>
    internal int Branches { get; }

    /// <summary>Null when the file is missing or has a mistake, which is logged.</summary>
    public static BehaviorTree? Load(string name)
    {
        if (ResourcesManager.Instance.LoadConfig(name, Folder, false) is not { Length: > 0 } text)
            return null;
        var reader = new TreeReader();
        var tree = reader.Read(text);
        if (reader.Mistakes is [var first, ..])
            GameLog.LogError($"{Folder}/{name}.xml({first.Line}): {first.Text}");
        return tree;
    }
}

/// <summary>One agent's way through its tree.</summary>
internal sealed class TreeRun(MainAgent agent)
{
    private BehaviorTree? _tree;
    private TreeNode? _interruption;

    public MainAgent Agent => agent;

    /// <summary>For each sequence and selector the child at which it goes on.</summary>
    public int[] Resume { get; private set; } = [];

    /// <summary>The tree was changed or restarted within this tick, which therefore ends.</summary>
    public bool IsCut { get; private set; }

    public void Begin(BehaviorTree? tree)
    {
        _tree = tree;
        if (tree?.Branches > Resume.Length)
            Resume = new int[tree.Branches];
        Restart();
    }

    public void Restart()
    {
        Array.Clear(Resume);
        _interruption = null;
        IsCut = true;
    }

    public void Fire(string name)
    {
        if (_tree == null || !_tree.Events.TryGetValue(name, out var handler))
            return;
        Restart();
        _interruption = handler;
    }

    public TreeStatus Tick()
    {
        IsCut = false;
        if (_interruption == null)
            return _tree?.Root.Tick(this) ?? TreeStatus.Running;
        if (_interruption.Tick(this) != TreeStatus.Running)
            _interruption = null;
        return TreeStatus.Running;
    }
}
