namespace Frameward.Game.Battle.Scene;

public partial class BattlePortal : BattleRegion
{
}
