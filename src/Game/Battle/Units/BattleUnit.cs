namespace Frameward.Game.Battle.Units;

public partial class BattleUnit : BattleEntity
{
}

public partial class BattleCritData
{
}
