using Google.Protobuf;
using Netprotocol;

namespace Frameward.Game.Battle.FrameSync.Commands;

/// <summary>A player uses a battle item that the server has allowed.</summary>
public sealed class UseItemFrame : FrameSyncCmd
{
    public int ConfigId;
    public int Count;

    public override FRAMESYNC_CMD_ID GetCmdId() => FRAMESYNC_CMD_ID.UseItem;

    public override IMessage GetInputData() => new FrameSyncUseItem { ConfigId = ConfigId, Count = Count };

    public override void SetValue(IMessage? message)
    {
        var payload = (FrameSyncUseItem)message!;
        (ConfigId, Count) = (payload.ConfigId, payload.Count);
    }

    public override void ResetValue() => (ConfigId, Count) = (0, 0);

    public override void FireCommand() => GetHero()?.GetItem(ConfigId)?.Use();

    public override string ToString() => $"{GetCmdId()}_configId:{ConfigId}_count:{Count}";
}
