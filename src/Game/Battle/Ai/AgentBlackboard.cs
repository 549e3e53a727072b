namespace Frameward.Game.Battle.Ai;

/// <summary>What the agents of a battle know of each other.</summary>
public partial class AgentBlackboard
{
    private static AgentBlackboard? m_Instance;

    public static AgentBlackboard Instance => m_Instance ??= new AgentBlackboard();

    public void RemoveAgent(MainAgent agent)
    {
    }
}
