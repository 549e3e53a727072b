namespace Frameward.Game.Battle.FrameSync.Commands;

public partial class CustomMsgFrame : FrameSyncCmd
{
    public FRAME_CUSTOM_TYPE MsgType;
}

public enum FRAME_CUSTOM_TYPE
{
    None = 0,
    CancelShenYuan = 1,
    AllMonsterAiEnable = 2,
    AllMonsterAiDisable = 3,
    HeroAIEnable = 4,
    HeroAIDisable = 5,
    GroupPvpSupport = 6,
    UdpKeepAlive = 7,
    StopSkillJoyMove = 8,
    SyncDropEquipToOthers = 9,
    ClickRemoveBear = 10,
    LuaAddFrame = 11,
    EnterTheEndlessFarming = 12,
    ExitTheEndlessFarming = 13,
    UpdateGreedValue = 14,
    UpdateNpcHud = 15,
    Tb80BreakTower = 16,
    KillAllMonster = 17,
}
