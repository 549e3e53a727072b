using Frameward.Game.Battle.Players;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Battle.View;
using Frameward.Game.Shell.LuaHost;

namespace Frameward.Game.Battle.Flow.Modes;

// Handles the death, rebirth and departure of players.
public partial class BaseBattle
{
    /// <summary>The name of the timer that runs while a player decides whether to be revived.</summary>
    public const string RebirthOfferTimerName = "SelfRebornCountdown";

    private const int RebirthOfferDurationMs = 10000;

    /// <summary>The hero has automatically requested its rebirth from the server.</summary>
    private bool _isAutoRebirthRequested;

    protected static BattlePlayerManager PlayerManager => BattlePlayerManager.Instance;

    private bool CanRebirth => GetLevelData()?.CanRebirth() ?? false;

    /// <summary>Whether to offer a rebirth. In a vortex it is offered even if the level has no rebirths left.</summary>
    private bool CanOfferRebirth => CanRebirth || GetLevelType() == BATTLE_LEVEL_TYPE.SpaceTimeVortex;

    /// <summary>Called when the death of a player's hero is complete.</summary>
    public virtual void PlayerDead(BattleHero hero)
    {
        var (uid, entityId) = (hero.GetUid(), hero.EntityIndex);
        if (!ClientPlayer.IsPvp)
            GameLuaBridge.SendLuaLogicEvent(ViewEvents.HeroDead, hero.GetRoleId());
        OnPlayerDead(hero);
        LogicEventDispatcher.Instance.SendLogicEvent(LOGICEVENT_TYPE.HeroDead, uid, entityId);
    }

    public virtual void PlayerRebirth(BattleHero hero)
    {
        LogicEventDispatcher.Instance.SendLogicEvent(LOGICEVENT_TYPE.HeroRebirth, hero.GetUid());
        GameLuaBridge.SendLuaLogicEvent(ViewEvents.HeroRebirth, hero.GetRoleId());
        OnPlayerRebirth(hero);
    }

    /// <summary>Called when the local player declines to be revived. The battle is lost if there are no other players.</summary>
    public virtual void RefuseBirth()
    {
        if (!PlayerManager.IsMultiPlayer())
            BattleManager.Instance.ReqFinishBattle(BATTLE_FINISHTYPE.Failure);
    }

    /// <summary>
    /// Called when the server refuses the rebirth coin of a hero. If the hero tried to revive automatically, or is in a team, its player is asked.
    /// </summary>
    internal void OnRebirthRefused(BattleHero hero)
    {
        if (!hero.IsDead() || !CanOfferRebirth)
            return;
        if (PlayerManager.IsMultiPlayer())
            ShowRevivePopup(isSinglePlayer: false);
        else if (_isAutoRebirthRequested)
            OfferRebirth(hero, isAutoRebirthRequested: false);
    }

    /// <summary>Removes a player who has left the battle for good, in this order: from the player list, the battle and the scene.</summary>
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
            CheckAllOthersDead(hero);
            PlayerLeaveCameraChangeTarget(hero);
        }
        LogicEventDispatcher.Instance.SendLogicEvent(LOGICEVENT_TYPE.PlayerLevelBattle, uid);
    }

    public void PlayerLeave(BattleHero hero) => OnPlayerLeave(hero);

    /// <summary>Moves the camera to another living hero if it follows the hero of a player who has left.</summary>
    public void PlayerLeaveCameraChangeTarget(BattleHero hero)
    {
        // BattleView has already reset its target if the removed hero was followed.
        if (!PlayerManager.IsMultiPlayer() || (BattleView.Followed ?? hero) != hero)
            return;
        if ((FindOtherLivingHero(hero) ?? BattleManager.Instance.GetLocalFighter()) is { } next)
            BattleView.ChangeFollowTarget(next);
    }

    /// <summary>Handles the defeat of the team if the last living player has left.</summary>
    private void CheckAllOthersDead(BattleHero hero)
    {
        if (PlayerManager.IsMultiPlayer() && FindOtherLivingHero(hero) == null)
            OnAllPlayersDead();
    }

    private static BattleHero? FindOtherLivingHero(BattleHero hero) =>
        PlayerManager.GetAllPlayers().Find(player => player.Hero is { } other && other != hero && other.IsAlive())?.Hero;

    protected virtual void OnPlayerLeave(BattleHero hero) { }

    protected virtual void OnPlayerDead(BattleHero hero)
    {
        if (BattleManager.Instance.IsWatchBattleEntrace())
            return;
        if (PlayerManager.IsMultiPlayer())
            OnTeamPlayerDead(hero);
        else
            OnSinglePlayerDead(hero);
    }

    protected virtual void OnPlayerRebirth(BattleHero hero)
    {
        if (!PlayerManager.IsMultiPlayer())
            return;
        BattleManager.Instance.CloseAllDeadCountdown();
        if (hero.IsMainActor() || BattleView.Followed is { } followed && !followed.IsAlive())
            BattleView.ChangeFollowTarget(hero);
    }

    private void OnSinglePlayerDead(BattleHero hero)
    {
        var manager = BattleManager.Instance;
        bool canAutoRebirth = CanAutoRebirth(hero);
        if (!CanOfferRebirth)
            manager.ReqFinishBattle(BATTLE_FINISHTYPE.Failure);
        else if (canAutoRebirth && manager.GetRebirthCoinNum() < 1)
            manager.CancelRebirth();
        else
            OfferRebirth(hero, canAutoRebirth && TryRequestRebirth(hero));
    }

    /// <summary>Offers a rebirth for a limited time. The timer also runs while the server is being asked, in case it does not respond.</summary>
    private void OfferRebirth(BattleHero hero, bool isAutoRebirthRequested)
    {
        _isAutoRebirthRequested = isAutoRebirthRequested;
        if (!isAutoRebirthRequested)
            ShowRevivePopup(isSinglePlayer: true);
        hero.TimerController.AddTimer(RebirthOfferTimerName, RebirthOfferDurationMs, static _ => BattleManager.Instance.CancelRebirth());
    }

    /// <summary>Tries to revive a hero with a rebirth coin. Returns false if the coin cannot be used now.</summary>
    private static bool TryRequestRebirth(BattleHero hero)
    {
        BattleManager.Instance.RebirthPlayer(hero.GetUid());
        return hero.GetItem(BATTLEITEM_MAINTYPE.RebornCoin) is { IsNetLock: true };
    }

    private void OnTeamPlayerDead(BattleHero hero)
    {
        if (hero.IsMainActor())
            OfferTeamRebirth(hero);
        if (PlayerManager.IsAllPlayerDead())
            OnAllPlayersDead();
        else if (BattleView.Followed == hero && PlayerManager.GetAliveHero() is { } survivor)
            BattleView.ChangeFollowTarget(survivor);
    }

    private void OfferTeamRebirth(BattleHero hero)
    {
        if (CanAutoRebirth(hero))
        {
            if (BattleManager.Instance.GetRebirthCoinNum() > 0)
                BattleManager.Instance.RebirthPlayer(hero.GetUid());
        }
        else if (CanOfferRebirth)
        {
            ShowRevivePopup(isSinglePlayer: false);
        }
    }

    private void OnAllPlayersDead()
    {
        if (CanRebirth)
            BattleManager.Instance.StartAllDeadCountdown();
        else
            BattleManager.Instance.ReqFinishBattle(BATTLE_FINISHTYPE.Failure);
    }

    private bool CanAutoRebirth(BattleHero hero) => CanRebirth && hero.AIEnable && hero.PlayerData is { IsAutoUseReborn: true };

    private static void ShowRevivePopup(bool isSinglePlayer)
    {
        if (!ClientPlayer.IsPlayRecord)
            GameLuaBridge.SendLuaToOpenView(ViewEvents.ShowRevivePopView, BattleManager.ReviveViewName, isSinglePlayer);
    }
}
