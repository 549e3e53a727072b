namespace Frameward.Game.Battle.Buffs;

public partial class MarkControl : ActorControl
{
}

public partial class MarkData
{
}
