using Google.Protobuf;
using Netprotocol;

namespace Frameward.Game.Battle.FrameSync.Commands;

/// <summary>Sent when a player uses a battle item, after the server has approved the use.</summary>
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

    // Uses the item if the hero has any left. Ignores Count, because a player could send any value.
    public override void FireCommand()
    {
        if (GetHero()?.GetItem(ConfigId) is not { } item)
            return;
        if (item.Count < 1 || item.IsUseRequestObsolete)
            item.RejectUseRequest();
        else
            item.Use();
    }

    public override string ToString() => $"{GetCmdId()}_configId:{ConfigId}_count:{Count}";
}
