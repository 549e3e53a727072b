namespace Frameward.Game.Battle.Flow;

public static partial class BattleHelper
{
}
