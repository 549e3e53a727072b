using Frameward.Game.Battle.Flow;
using Google.Protobuf;
using Netprotocol;

namespace Frameward.Game.Battle.FrameSync.Commands;

/// <summary>Revives a dead hero.</summary>
public sealed class PlayerRebornFrame : FrameSyncCmd
{
    public ulong TargetUid;

    public override FRAMESYNC_CMD_ID GetCmdId() => FRAMESYNC_CMD_ID.PlayerReborn;

    public override IMessage GetInputData() => new FrameSyncPlayerRebornNet { TargetUid = TargetUid };

    public override void SetValue(IMessage? message) => TargetUid = ((FrameSyncPlayerRebornNet)message!).TargetUid;

    public override void ResetValue() => TargetUid = 0;

    /// <summary>
    /// Revives the target if the player has used a revive coin before. If the target is already alive or the level allows no more revivals, refunds the coin
    /// instead.
    /// </summary>
    public override void FireCommand()
    {
        if (GetHero()?.GetItem(BATTLEITEM_MAINTYPE.RebornCoin) is not { HasPendingRevival: true } coin)
            return;
        if (GetHeroByUid(TargetUid) is not { } hero || !hero.IsDead() || BattleMain.Instance.LevelData?.CanRebirth() == false)
        {
            coin.RefundReviveCoin();
            return;
        }
        coin.ConfirmReviveCoinUse();
        hero.Rebirth();
        BattleMain.Instance.LevelData?.AddRebirthCount();
        BattleMain.Instance.Statistics?.AccumulateRebornCount(hero.GetUid(), 1);
    }

    public override string ToString() => $"{GetCmdId()}_rebornUid:{TargetUid}";
}
