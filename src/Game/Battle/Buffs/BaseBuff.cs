namespace Frameward.Game.Battle.Buffs;

public partial class BaseBuff
{
}

public enum BUFF_STATE_TYPE
{
    READY = 0,
    RUNNING = 1,
    DEAD = 2,
}

public partial struct BuffAttrTransData
{
}

public enum BUFF_EXTRA_TYPE
{
    None = 0,
    AddFixDuration = 1,
    AddRateDuration = 2,
    AddFixActiveProb = 3,
    AddRateActiveProb = 4,
    AddAttrProperty = 5,
    DamageJumpTarget = 6,
    AddDamageValue = 7,
}
