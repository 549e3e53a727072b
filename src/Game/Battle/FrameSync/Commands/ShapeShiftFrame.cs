using Google.Protobuf;
using Netprotocol;

namespace Frameward.Game.Battle.FrameSync.Commands;

/// <summary>Marks the start of a shape shift. Executing it has no effect, because shape shifting is not fully implemented.</summary>
public sealed class ShapeShiftFrame : FrameSyncCmd
{
    /// <summary>The id of the shape shift card, not of the monster that the actor turns into.</summary>
    public int ConfigId;
    public int InitSoulNum;

    public override FRAMESYNC_CMD_ID GetCmdId() => FRAMESYNC_CMD_ID.ShapeShift;

    public override IMessage GetInputData() => new FrameSyncShapeShiftNet { ConfigId = ConfigId, InitSoul = InitSoulNum };

    public override void SetValue(IMessage? message)
    {
        var payload = (FrameSyncShapeShiftNet)message!;
        (ConfigId, InitSoulNum) = (payload.ConfigId, payload.InitSoul);
    }

    public override void ResetValue() => (ConfigId, InitSoulNum) = (0, 0);

    public override void FireCommand() { }
}
