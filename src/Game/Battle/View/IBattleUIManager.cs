namespace Frameward.Game.Battle.View;

public partial interface IBattleUIManager
{
}
