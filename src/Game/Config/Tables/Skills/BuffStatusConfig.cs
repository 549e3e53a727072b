namespace Frameward.Game.Config.Tables.Skills;

public partial class BuffStatusConfig
{
    public partial class Status
    {
    }
}

public partial class BuffStatussConfig : ConfigContainer
{
}

public enum BUFF_ADDITION_STATUS
{
    None = 0,
    Normal = 1,
    Cover = 2,
    Overlay = 3,
}

public enum BUFF_COEXIT_TYPE
{
    None = 0,
    CoexitAll = 1,
    CoexitOne = 2,
}

public enum BUFF_OVERLAY_TYPE
{
    None = 0,
    ValueNoneTime = 1,
    ValueNewTime = 2,
    NewTime = 3,
}

public enum BUFF_COEXIT_ONE_TYPE
{
    None = 0,
    Old = 1,
    New = 2,
    HighLv = 3,
    Attr = 4,
}

public enum BUFF_COEXISTONE_ATTRCOMPARE_TYPE
{
    Attr = 1,
    BattleEffectAttrDamageRate = 2,
}
