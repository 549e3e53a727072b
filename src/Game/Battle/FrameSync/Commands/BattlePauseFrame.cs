using Frameward.Game.Battle.Flow;
using Google.Protobuf;
using Netprotocol;

namespace Frameward.Game.Battle.FrameSync.Commands;

/// <summary>Sent by the server to pause or resume the battle for all players.</summary>
public sealed class BattlePauseFrame : FrameSyncCmd
{
    public bool IsPaused;

    public override FRAMESYNC_CMD_ID GetCmdId() => FRAMESYNC_CMD_ID.BattlePause;

    public override IMessage GetInputData() => new FrameSyncBattlePauseNet { IsPause = IsPaused ? 1 : 0 };

    public override void SetValue(IMessage? message) => IsPaused = ((FrameSyncBattlePauseNet)message!).IsPause == 1;

    public override void ResetValue() => IsPaused = false;

    /// <summary>Pauses or resumes the battle as soon as the command arrives. Replays and spectators skip pauses.</summary>
    public void PauseOrResumeBattle()
    {
        if (BattleMain.Instance.Battle is not { } battle)
            return;
        // The server sends no frames during a pause, so the battle must also pause during a countdown, a dialogue or a change of rooms.
        if (IsPaused && battle.GetBattleFlow() is BATTLE_FLOW_TYPE.Battle or BATTLE_FLOW_TYPE.Transition or BATTLE_FLOW_TYPE.Talking)
        {
            battle.IsPausedByServer = true; // must be set first, because the views read it when the battle pauses
            battle.PauseBattle();
        }
        else if (!IsPaused && battle.GetBattleFlow() == BATTLE_FLOW_TYPE.Pause)
            battle.ResumeBattle();
    }

    public override void FireCommand() { }

    public override string ToString() => $"{GetCmdId()}_isPause:{IsPaused}";
}
