namespace Frameward.Game.Battle.Units.SceneObjects;

public partial class BattleDestructible : BattleUnit
{
}
