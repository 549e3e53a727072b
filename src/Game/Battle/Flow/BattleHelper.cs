namespace Frameward.Game.Battle.Flow;

public static partial class BattleHelper
{
}

public enum PRELOAD_RES_TYPE
{
    Effect = 0,
    Model = 1,
    Ani = 2,
    Audio = 3,
    Sprite = 4,
}
