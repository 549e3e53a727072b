namespace Frameward.Game.Battle.Scene;

public partial class BattleScene
{
}
