namespace Frameward.Game.Battle.Ai;

public abstract partial class ActionNodeState
{
}
