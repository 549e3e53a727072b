using Frameward.Game.Battle.Players;
using Netprotocol;

namespace Frameward.Game.Battle.FrameSync.Commands;

/// <summary>Sent when a player has reconnected.</summary>
public sealed class ReconnectEndFrame : FrameSyncCmd
{
    public override FRAMESYNC_CMD_ID GetCmdId() => FRAMESYNC_CMD_ID.ReconnectEnd;

    /// <summary>Hides the disconnect icon above the player's hero.</summary>
    public override void FireCommand() => BattlePlayerManager.Instance.SetConnected(m_Seat, true);
}
