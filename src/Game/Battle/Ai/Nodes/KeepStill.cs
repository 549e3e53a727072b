namespace Frameward.Game.Battle.Ai.Nodes;

public partial class KeepStill : ActionNodeState
{
}
