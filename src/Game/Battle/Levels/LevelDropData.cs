/*
 * Holds disposable drop data, plus the numeric codes for drop kinds and pick-up modes.
 */
namespace Frameward.Game.Battle.Levels;

public partial class LevelDropData : IDispose
{
}

/// <summary>
/// The codes have gaps: 6, 7 and 9 match no member, so a cast number can be unnamed.
/// </summary>
public enum DROP_TYPE
{
    NONE = 0,
    OBJECT_TYPE_NORMAL = 1,
    OBJECT_TYPE_EQUIP = 2,
    OBJECT_TYPE_COIN = 3,
    OBJECT_TYPE_FASHION = 4,
    OBJECT_TYPE_CHANGE_CARD = 5,
    OBJECT_TYPE_BADGE = 8,
    OBJECT_TYPE_DROP_POOL = 10,
    OBJECT_TYPE_ITEM_MAX = 11,
}

public enum DropPickUpActionType
{
    Auto = 0,
    Manual = 1,
}
