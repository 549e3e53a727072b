using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Players;
using Frameward.Game.Shell.LuaHost;
using Netprotocol;

namespace Frameward.Game.Battle.FrameSync.Commands;

/// <summary>Removes a player from the battle permanently. The local server never sends this command, but uses PlayerLeaveFrame instead.</summary>
public sealed class PlayerQuitFrame : FrameSyncCmd
{
    public override FRAMESYNC_CMD_ID GetCmdId() => FRAMESYNC_CMD_ID.PlayerQuit;

    public override void FireCommand()
    {
        BattlePlayerManager.Instance.ReleaseSeat(m_Seat);
        if (GetPlayerBySeat(m_Seat) is not { Data: { } data } player)
            return;
        ulong roleId = data.RoleId;
        GameLog.LogFormat("PlayerQuitFrame: other player quit: {0} frame: {1}", data.Uid, m_FrameId);
        BattleMain.Instance.Battle?.RemovePlayer(player);
        if (!ClientPlayer.IsPvp)
            GameLuaBridge.SendLuaLogicEvent(ViewEvents.HeroLeft, roleId);
    }
}
