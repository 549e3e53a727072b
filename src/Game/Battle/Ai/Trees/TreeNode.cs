namespace Frameward.Game.Battle.Ai.Trees;

/// <summary>A node of a behaviour tree.</summary>
internal abstract class TreeNode
{
    public abstract TreeStatus Tick(BehaviorTreeRunner runner);
}

/// <summary>Runs its child once per tick and never finishes.</summary>
internal sealed class LoopNode(TreeNode child) : TreeNode
{
    public override TreeStatus Tick(BehaviorTreeRunner runner)
    {
        child.Tick(runner);
        return TreeStatus.Running;
    }
}

/// <summary>
/// Runs its children in order as long as they return <paramref name="continueStatus"/>. This is Success for a sequence and Failure for a selector.
/// </summary>
internal sealed class CompositeNode(TreeNode[] children, TreeStatus continueStatus, int index) : TreeNode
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

/// <summary>Evaluates a condition, runs an action or assigns a value on the agent.</summary>
internal sealed class CallNode(Func<MainAgent, bool> call) : TreeNode
{
    public override TreeStatus Tick(BehaviorTreeRunner runner)
    {
        bool isTrue = call(runner.Agent);
        return runner.IsTickInterrupted ? TreeStatus.Running : isTrue ? TreeStatus.Success : TreeStatus.Failure;
    }
}

/// <summary>Waits until the agent's current action has finished.</summary>
internal sealed class WaitForActionNode : TreeNode
{
    public override TreeStatus Tick(BehaviorTreeRunner runner) => runner.Agent.Condition_Status();
}
