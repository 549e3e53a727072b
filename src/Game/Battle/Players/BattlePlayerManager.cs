namespace Frameward.Game.Battle.Players;

public partial class BattlePlayerManager : Singleton<BattlePlayerManager>
{
}
