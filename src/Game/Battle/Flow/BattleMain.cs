namespace Frameward.Game.Battle.Flow;

public partial class BattleMain : Singleton<BattleMain>
{
}
