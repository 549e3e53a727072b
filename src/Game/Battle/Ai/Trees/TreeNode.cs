namespace Frameward.Game.Battle.Ai.Trees;

/// <summary>An element of a tree.</summary>
internal abstract class TreeNode
{
    public abstract TreeStatus Tick(TreeRun run);
}

/// <summary>Runs its child once a tick and never ends.</summary>
internal sealed class LoopNode(TreeNode child) : TreeNode
{
    public override TreeStatus Tick(TreeRun run)
    {
        child.Tick(run);
        return TreeStatus.Running;
    }
}

/// <summary>Goes through its children while they answer <paramref name="goesOn"/>: a sequence on success, a selector on failure.</summary>
internal sealed class BranchNode(TreeNode[] children, TreeStatus goesOn, int index) : TreeNode
{
    public override TreeStatus Tick(TreeRun run)
    {
        int first = run.Resume[index];
        run.Resume[index] = 0;
        for (int i = first; i < children.Length; i++)
        {
            var status = children[i].Tick(run);
            if (status == TreeStatus.Running && !run.IsCut)
                run.Resume[index] = i;
            if (status != goesOn)
                return status;
        }
        return goesOn;
    }
}

/// <summary>A condition, an action or an assignment: one call of the agent.</summary>
internal sealed class CallNode(Func<MainAgent, bool> call) : TreeNode
{
    public override TreeStatus Tick(TreeRun run)
    {
        bool holds = call(run.Agent);
        return run.IsCut ? TreeStatus.Running : holds ? TreeStatus.Success : TreeStatus.Failure;
    }
}

/// <summary>Lasts until the agent's action node is done.</summary>
internal sealed class WaitNode : TreeNode
{
    public override TreeStatus Tick(TreeRun run) => run.Agent.Condition_Status();
}
