namespace Frameward.Game.Battle.Units.Monsters;

public partial class BattleSummon : BattleActor
{
}
