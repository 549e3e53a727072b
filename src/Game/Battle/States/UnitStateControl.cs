namespace Frameward.Game.Battle.States;

public partial class UnitStateControl : UnitControl
{
}

public enum UNIT_ABILITY_TYPE
{
    Move = 1,
    Attack = 2,
    Couch = 3,
    FloatUp = 4,
    BeGrab = 5,
    BeBreak = 6,
    BeHit = 7,
    BeTargeted = 8,
    Block = 9,
    Gravity = 10,
    BePush = 11,
    BeFaceHurt = 12,
    BeBackHurt = 13,
    BeFall = 14,
    ChangeDirection = 15,
    BeAttract = 16,
    BeDamage = 17,
    BeStun = 18,
    MAX = 19,
}

public enum UNIT_S_STATE
{
    FloatUp = 1,
    Jump = 2,
    StandUp = 4,
    DropScene = 8,
    ShapeShift = 16,
    BeAttracted = 32,
    Bounce = 64,
    Lying = 128,
    Fall = 256,
}

public enum GRAB_STATE
{
    NONE = 0,
    GRAPING = 1,
    ENDGRAPING = 2,
    WILL_BEGRAB = 3,
    BEING_GRAB = 4,
}
