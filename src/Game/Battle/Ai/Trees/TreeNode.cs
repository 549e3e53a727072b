namespace Frameward.Game.Battle.Ai.Trees;

/// <summary>An element of a tree.</summary>
internal abstract class TreeNode
{
    public abstract TreeStatus Tick(BehaviorTreeRunner runner);
}

/// <summary>Runs its child once a tick and never ends.</summary>
internal sealed class LoopNode(TreeNode child) : TreeNode
{
    public override TreeStatus Tick(BehaviorTreeRunner runner)
    {
        child.Tick(runner);
        return TreeStatus.Running;
    }
}

/// <summary>Goes through its children while they answer <paramref name="continueStatus"/>: a sequence on success, a selector on failure.</summary>
internal sealed class BranchNode(TreeNode[] children, TreeStatus continueStatus, int index) : TreeNode
{
    public override TreeStatus Tick(BehaviorTreeRunner runner)
    {
        int firstIndex = runner.ResumeIndices[index];
        runner.ResumeIndices[index] = 0;
        for (int i = firstIndex; i < children.Length; i++)
        {
            var status = children[i].Tick(runner);
            if (status == TreeStatus.Running && !runner.IsTickInterrupted)
                runner.ResumeIndices[index] = i;
            if (status != continueStatus)
                return status;
        }
        return continueStatus;
    }
}

/// <summary>A condition, an action or an assignment: one call of the agent.</summary>
internal sealed class CallNode(Func<MainAgent, bool> call) : TreeNode
{
    public override TreeStatus Tick(BehaviorTreeRunner runner)
    {
        bool isTrue = call(runner.Agent);
        return runner.IsTickInterrupted ? TreeStatus.Running : isTrue ? TreeStatus.Success : TreeStatus.Failure;
    }
}

/// <summary>Lasts until the agent's action node is done.</summary>
internal sealed class WaitNode : TreeNode
{
    public override TreeStatus Tick(BehaviorTreeRunner runner) => runner.Agent.Condition_Status();
}
