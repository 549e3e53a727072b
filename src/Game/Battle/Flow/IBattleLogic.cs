namespace Frameward.Game.Battle.Flow;

public partial interface IBattleLogic
{
}
