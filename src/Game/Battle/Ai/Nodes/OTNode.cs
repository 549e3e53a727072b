namespace Frameward.Game.Battle.Ai.Nodes;

public partial class OTNode : ActionNodeState
{
}
