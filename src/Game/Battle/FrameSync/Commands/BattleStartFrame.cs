using Google.Protobuf;
using Netprotocol;

namespace Frameward.Game.Battle.FrameSync.Commands;

/// <summary>Marks the start of the battle for spectators. Executing it has no effect.</summary>
public sealed class BattleStartFrame : FrameSyncCmd
{
    /// <summary>Unused. The game always sends an empty string.</summary>
    public string configSum = "";

    public override FRAMESYNC_CMD_ID GetCmdId() => FRAMESYNC_CMD_ID.BattleStart;

    public override IMessage GetInputData() => new FrameSyncBattleStartNet { ConfigSum = configSum };

    public override void SetValue(IMessage? message) => configSum = ((FrameSyncBattleStartNet)message!).ConfigSum;

    public override void FireCommand() { }
}
