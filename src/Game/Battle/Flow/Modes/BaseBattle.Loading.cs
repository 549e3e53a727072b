namespace Frameward.Game.Battle.Flow.Modes;

public partial class BaseBattle
{
}
