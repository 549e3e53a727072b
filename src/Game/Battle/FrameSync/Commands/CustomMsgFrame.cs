using Google.Protobuf;
using Netprotocol;

namespace Frameward.Game.Battle.FrameSync.Commands;

/// <summary>Small events that must still happen in the same frame everywhere: a kind and a text whose form the kind decides.</summary>
public sealed class CustomMsgFrame : FrameSyncCmd
{
    public FRAME_CUSTOM_TYPE MsgType = FRAME_CUSTOM_TYPE.CancelShenYuan;
    public string? Args = "";

    public override FRAMESYNC_CMD_ID GetCmdId() => FRAMESYNC_CMD_ID.SendCustomMsg;

    public override IMessage GetInputData() => new FrameSyncSendCustomMsg { MsgType = (int)MsgType, Args = Args ?? "" };

    public override void SetValue(IMessage? message)
    {
        var payload = (FrameSyncSendCustomMsg)message!;
        (MsgType, Args) = ((FRAME_CUSTOM_TYPE)payload.MsgType, payload.Args);
    }

    public override void ResetValue() => MsgType = FRAME_CUSTOM_TYPE.None;

    public override void FireCommand()
    {
        switch (MsgType)
        {
            case FRAME_CUSTOM_TYPE.HeroAIEnable:
                GetHero()?.OnAiEnableCommand(true);
                break;
            case FRAME_CUSTOM_TYPE.HeroAIDisable:
                GetHero()?.OnAiEnableCommand(false);
                break;
            case FRAME_CUSTOM_TYPE.StopSkillJoyMove:
                GetHero()?.StopSkillJoyMove();
                break;
        }
    }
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
