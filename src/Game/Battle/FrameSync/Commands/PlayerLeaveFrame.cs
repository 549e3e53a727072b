using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Players;
using Frameward.Game.Shell.LuaHost;
using Netprotocol;

namespace Frameward.Game.Battle.FrameSync.Commands;

/// <summary>The server says that a player has left the battle.</summary>
public sealed class PlayerLeaveFrame : FrameSyncCmd
{
    public override FRAMESYNC_CMD_ID GetCmdId() => FRAMESYNC_CMD_ID.PlayerLeave;

    public override void FireCommand()
    {
        if (GetPlayerBySeat(m_Seat) is not { Data: { } data } player || data.IsRobot)
            return;
        GameLog.LogFormat("PlayerLeaveFrame: other player leave: {0} frame: {1}", m_Seat, m_FrameId);
        if (BattleManager.Instance.Get3v3Battle() is { } groupBattle)
        {
            groupBattle.OnPlayerLeave3v3(player);
            return;
        }
        var (roleId, roleName) = (data.RoleId, data.RoleName);
        TakeOut(player);
        if (!ClientPlayer.IsPvp)
            GameLuaBridge.SendLuaLogicEvent("Battle_HeroLeave", roleId, roleName);
    }

    /// <summary>Takes a player out of roster, battle and scene, in this order.</summary>
    internal static void TakeOut(BattlePlayer player)
    {
        ulong uid = player.Data!.Uid;
        var hero = player.Hero;
        BattlePlayerManager.Instance.PlayerLeaveUid(uid);
        if (hero != null)
            BattleMain.Instance.Battle?.PlayerLeave(hero);
        BattleMain.Instance.BattleScene?.PlayerLeaveUid(uid);
        if (hero != null)
            BattleMain.Instance.Battle?.PlayerLeaveCameraChangeTarget(hero);
        LogicEventDispatcher.Instance.SendLogicEvent(LOGICEVENT_TYPE.PlayerLevelBattle, uid);
    }
}
