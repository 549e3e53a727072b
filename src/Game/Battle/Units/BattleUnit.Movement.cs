namespace Frameward.Game.Battle.Units;

public partial class BattleUnit
{
}
