using Google.Protobuf;
using Netprotocol;

namespace Frameward.Game.Battle.FrameSync.Commands;

/// <summary>Sent when the player turns auto-battle on or off.</summary>
public sealed class ToggleAIFrame : FrameSyncCmd
{
    public bool IsToggle;

    public override FRAMESYNC_CMD_ID GetCmdId() => FRAMESYNC_CMD_ID.ToggleAi;

    public override IMessage GetInputData() => new FrameSyncToggleAINet { Enabled = IsToggle ? 1 : 0 };

    public override void SetValue(IMessage? message) => IsToggle = ((FrameSyncToggleAINet)message!).Enabled == 1;

    public override void ResetValue() => IsToggle = false;

    public override void FireCommand() => GetHero()?.OnAIToggleCommand(IsToggle);

    public override string ToString() => $"{GetCmdId()}_isAiEnable:{IsToggle}";
}
