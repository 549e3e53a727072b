using Frameward.Game.Battle.Players;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Battle.View;
using Frameward.Game.Shell.LuaHost;

namespace Frameward.Game.Battle.Flow.Modes;

// Handles players dying, reviving and leaving.
public partial class BaseBattle
{
    /// <summary>The name of the timer that declines the revival offer if the player does not respond in time.</summary>
    public const string ReviveOfferTimerName = "SelfRebornCountdown";

    private const int ReviveOfferDurationMs = 10000;

    protected static BattlePlayerManager PlayerManager => BattlePlayerManager.Instance;

    /// <summary>Whether the level allows another revival.</summary>
    private bool CanRebirth => GetLevelData()?.CanRebirth() ?? false;

    /// <summary>Whether the player can be offered a revive. Always true in space-time vortex levels.</summary>
    private bool CanOfferRevive => CanRebirth || GetLevelType() == BATTLE_LEVEL_TYPE.SpaceTimeVortex;

    /// <summary>Called when a player's hero has died.</summary>
    public virtual void PlayerDead(BattleHero hero)
    {
        var (uid, entityId) = (hero.GetUid(), hero.EntityIndex);
        if (!ClientPlayer.IsPvp)
            GameLuaBridge.SendLuaLogicEvent(ViewEvents.HeroDead, hero.GetRoleId());
        if (!IsDecided)
            OnPlayerDead(hero);
        LogicEventDispatcher.Instance.SendLogicEvent(LOGICEVENT_TYPE.HeroDead, uid, entityId);
    }

    public virtual void PlayerRebirth(BattleHero hero)
    {
        LogicEventDispatcher.Instance.SendLogicEvent(LOGICEVENT_TYPE.HeroRebirth, hero.GetUid());
        GameLuaBridge.SendLuaLogicEvent(ViewEvents.HeroRebirth, hero.GetRoleId());
        OnPlayerRebirth(hero);
    }

    /// <summary>Called when the local player declines to be revived. The battle is lost if there are no other players, unless it is already decided.</summary>
    public virtual void RefuseBirth()
    {
        if (!PlayerManager.IsMultiPlayer() && !IsDecided)
            LoseBattle();
    }

    /// <summary>Ends the battle in defeat, because all heroes are dead and were not revived.</summary>
    internal virtual void LoseBattle() => BattleManager.Instance.ReqFinishBattle(BATTLE_FINISHTYPE.Failure);

    /// <summary>
    /// Called when the server has rejected the use of a revive coin. Opens the revival popup again, so that the player can try once more.
    /// </summary>
    internal void OnReviveRejected(BattleHero hero)
    {
        if (!hero.IsDead() || !CanOfferRevive || Outcome != null)
            return;
        if (PlayerManager.IsMultiPlayer())
            ShowRevivePopup(isSinglePlayer: false);
        else
            StartReviveOffer(isAutoReviveRequested: false);
    }

    /// <summary>Removes a player who has permanently left the battle.</summary>
    internal virtual void RemovePlayer(BattlePlayer player)
    {
        ulong uid = player.Data!.Uid;
        var hero = player.Hero;
        PlayerManager.PlayerLeaveUid(uid);
        if (hero != null)
            PlayerLeave(hero);
        GetBattleScene()?.PlayerLeaveUid(uid);
        if (hero != null)
        {
            CheckPartyWipeAfterPlayerLeft(hero);
            PlayerLeaveCameraChangeTarget(hero);
        }
        LogicEventDispatcher.Instance.SendLogicEvent(LOGICEVENT_TYPE.PlayerLevelBattle, uid);
    }

    public void PlayerLeave(BattleHero hero) => OnPlayerLeave(hero);

    /// <summary>Makes the camera follow another living hero if the previous target has left the battle, or if there was no target.</summary>
    public void PlayerLeaveCameraChangeTarget(BattleHero hero)
    {
        if (!PlayerManager.IsMultiPlayer() || (BattleView.Followed ?? hero) != hero)
            return;
        if ((FindOtherLivingHero(hero) ?? BattleManager.Instance.GetActiveHeroOfLocalTeam()) is { } next)
            BattleView.ChangeFollowTarget(next);
    }

    /// <summary>Handles a party wipe if the last living player has left.</summary>
    private void CheckPartyWipeAfterPlayerLeft(BattleHero hero)
    {
        if (PlayerManager.IsMultiPlayer() && FindOtherLivingHero(hero) == null)
            OnPartyWipe();
    }

    private static BattleHero? FindOtherLivingHero(BattleHero hero) =>
        PlayerManager.GetAllPlayers().Find(player => player.Hero is { } other && other != hero && other.IsAlive())?.Hero;

    protected virtual void OnPlayerLeave(BattleHero hero) { }

    protected virtual void OnPlayerDead(BattleHero hero)
    {
        if (PlayerManager.IsMultiPlayer())
            OnDeathInMultiplayer(hero);
        else
            OnDeathInSinglePlayer(hero);
    }

    protected virtual void OnPlayerRebirth(BattleHero hero)
    {
        if (!PlayerManager.IsMultiPlayer())
            return;
        BattleManager.Instance.CloseAllDeadCountdown();
        if (hero.IsMainActor() && !BattleManager.Instance.IsWatchBattleEntrace() || BattleView.Followed is { } followed && !followed.IsAlive())
            BattleView.ChangeFollowTarget(hero);
    }

    private void OnDeathInSinglePlayer(BattleHero hero)
    {
        var manager = BattleManager.Instance;
        bool canAutoRevive = CanAutoRevive(hero);
        if (!CanOfferRevive)
            LoseBattle();
        else if (canAutoRevive && manager.GetRebirthCoinNum() < 1)
            manager.CancelRebirth();
        else
            StartReviveOffer(canAutoRevive && TryRequestRevive(hero));
    }

    /// <summary>
    /// Shows the revival popup and starts its timeout. If an automatic revival has been requested, only starts the timeout, in case the server does not
    /// respond. Uses the battle clock, like the countdown on the popup, so that both stop during a dialogue.
    /// </summary>
    private static void StartReviveOffer(bool isAutoReviveRequested)
    {
        if (!isAutoReviveRequested)
            ShowRevivePopup(isSinglePlayer: true);
        BTimerManager.Instance.AddLogicTimer(ReviveOfferTimerName, new FFactor(ReviveOfferDurationMs, 1), BattleManager.Instance.CancelRebirth);
    }

    /// <summary>Sends a request to revive the hero with a revive coin. Returns false if the coin cannot be used now.</summary>
    private static bool TryRequestRevive(BattleHero hero)
    {
        BattleManager.Instance.RebirthPlayer(hero.GetUid());
        return hero.GetItem(BATTLEITEM_MAINTYPE.RebornCoin) is { IsNetLock: true };
    }

    private void OnDeathInMultiplayer(BattleHero hero)
    {
        if (hero.IsMainActor() && !BattleManager.Instance.IsWatchBattleEntrace())
            AutoReviveOrShowRevivePopup(hero);
        if (PlayerManager.IsAllPlayerDead())
            OnPartyWipe();
        else if (BattleView.Followed == hero && PlayerManager.GetAliveHero() is { } survivor)
            BattleView.ChangeFollowTarget(survivor);
    }

    private void AutoReviveOrShowRevivePopup(BattleHero hero)
    {
        if (CanAutoRevive(hero))
        {
            if (BattleManager.Instance.GetRebirthCoinNum() > 0)
                BattleManager.Instance.RebirthPlayer(hero.GetUid());
        }
        else if (CanOfferRevive)
        {
            ShowRevivePopup(isSinglePlayer: false);
        }
    }

    private void OnPartyWipe()
    {
        if (!CanRebirth)
            LoseBattle();
        else if (!BattleManager.Instance.IsWatchBattleEntrace())
            BattleManager.Instance.StartAllDeadCountdown();
    }

    private bool CanAutoRevive(BattleHero hero) => CanRebirth && hero.AIEnable && hero.PlayerData is { IsAutoUseReborn: true };

    private static void ShowRevivePopup(bool isSinglePlayer)
    {
        if (!BattleManager.Instance.IsSpectating)
            GameLuaBridge.SendLuaToOpenView(ViewEvents.ShowRevivePopView, BattleManager.ReviveViewName, isSinglePlayer);
    }
}
