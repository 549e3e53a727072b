namespace Frameward.Game.Battle.Units.SceneObjects;

public partial class BattleNpc : BattleEntity
{
}
