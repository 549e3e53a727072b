using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Players;
using Frameward.Game.Shell.LuaHost;
using Netprotocol;

namespace Frameward.Game.Battle.FrameSync.Commands;

/// <summary>Sent by the server when a player has left the battle.</summary>
public sealed class PlayerLeaveFrame : FrameSyncCmd
{
    public override FRAMESYNC_CMD_ID GetCmdId() => FRAMESYNC_CMD_ID.PlayerLeave;

    public override void FireCommand()
    {
        BattlePlayerManager.Instance.ReleaseSeat(m_Seat);
        if (GetPlayerBySeat(m_Seat) is not { Data: { } data } player || data.IsRobot)
            return;
        GameLog.LogFormat("PlayerLeaveFrame: other player leave: {0} frame: {1}", m_Seat, m_FrameId);
        var (roleId, roleName) = (data.RoleId, data.RoleName);
        BattleMain.Instance.Battle?.RemovePlayer(player);
        if (!ClientPlayer.IsPvp)
            GameLuaBridge.SendLuaLogicEvent(ViewEvents.HeroLeft, roleId, roleName);
    }
}
