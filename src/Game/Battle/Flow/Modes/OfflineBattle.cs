namespace Frameward.Game.Battle.Flow.Modes;

public partial class OfflineBattle : PVEBattle
{
}
