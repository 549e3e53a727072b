namespace Frameward.Game.Battle.Helpers;

public static partial class BattleHelper
{
}
