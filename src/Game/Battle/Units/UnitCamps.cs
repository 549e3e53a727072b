/*
 * Numbers the unit camps and scene layers.
 */
namespace Frameward.Game.Battle.Units;

public enum UNIT_CAMP
{
    Hero = 0,
    Enemy = 1,
    Neutral = 2,
}

public partial class BattleUnitSceneTag
{
}

public enum LayerSceneTag
{
    Layer0 = 0,
    Layer1 = 1,
    Layer2 = 2,
    /// <summary>
    /// Equals the count of layers above.
    /// </summary>
    Max = 3,
}
