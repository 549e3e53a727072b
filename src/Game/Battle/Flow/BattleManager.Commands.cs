namespace Frameward.Game.Battle.Flow;

public partial class BattleManager
{
}
