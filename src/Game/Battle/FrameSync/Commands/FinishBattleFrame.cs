using Frameward.Game.Battle.Flow;
using Google.Protobuf;
using Netprotocol;

namespace Frameward.Game.Battle.FrameSync.Commands;

/// <summary>Sent by the server to end the battle.</summary>
public sealed class FinishBattleFrame : FrameSyncCmd
{
    public override FRAMESYNC_CMD_ID GetCmdId() => FRAMESYNC_CMD_ID.SrvReqFinishBattle;

    public override IMessage GetInputData() => new FrameSyncFinishBattleNet();

    /// <summary>Reports a defeat to the server. The battle ends when the server responds.</summary>
    public override void FireCommand()
    {
        if (BattleMain.Instance.Battle is { } battle)
            battle.IsServerNoticeEnd = true;
        BattleManager.Instance.ReqFinishBattle(BATTLE_FINISHTYPE.Failure);
    }
}
