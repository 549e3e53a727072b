namespace Frameward.Game.Battle.Scene;

public partial class HangupPortal : BattleRegion
{
}
