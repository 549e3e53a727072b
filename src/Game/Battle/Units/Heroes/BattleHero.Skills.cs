namespace Frameward.Game.Battle.Units.Heroes;

public partial class BattleHero
{
}
