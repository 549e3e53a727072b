using Frameward.Game.Battle.Players;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Battle.View;
using Frameward.Game.Shell.LuaHost;

namespace Frameward.Game.Battle.Flow.Modes;

// What becomes of the battle when a player dies, comes back or leaves.
public partial class BaseBattle
{
    /// <summary>The timer of a hero whose player is asked whether to come back.</summary>
    public const string RebirthOfferTimerName = "SelfRebornCountdown";

    private const int RebirthOfferDurationMs = 10000;

    /// <summary>The hero has accepted by itself, and the server is asked.</summary>
    private bool _isAutoRebirthRequested;

    protected static BattlePlayerManager PlayerManager => BattlePlayerManager.Instance;

    private bool CanRebirth => GetLevelData()?.CanRebirth() ?? false;

    /// <summary>In a vortex the offer comes also when the level's rebirths are used up.</summary>
    private bool CanOfferRebirth => CanRebirth || GetLevelType() == BATTLE_LEVEL_TYPE.SpaceTimeVortex;

    /// <summary>A player's hero has finished dying.</summary>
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

    /// <summary>The own player stays dead, which loses the battle unless others fight on.</summary>
    public virtual void RefuseBirth()
    {
        if (!PlayerManager.IsMultiPlayer())
            BattleManager.Instance.ReqFinishBattle(BATTLE_FINISHTYPE.Failure);
    }

    /// <summary>The server refuses the coin of a hero who wanted to revive by itself: now its player is asked. In a team he is asked again.</summary>
    internal void OnRebirthRefused(BattleHero hero)
    {
        if (!hero.IsDead() || !CanOfferRebirth)
            return;
        if (PlayerManager.IsMultiPlayer())
            ShowRevivePopup(isSinglePlayer: false);
        else if (_isAutoRebirthRequested)
            OfferRebirth(hero, isAutoRebirthRequested: false);
    }

    /// <summary>A player is gone for good: out of roster, battle and scene, in this order.</summary>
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

    /// <summary>Moves the camera from the hero of a player who has left to another living hero.</summary>
    public void PlayerLeaveCameraChangeTarget(BattleHero hero)
    {
        // The view no longer follows a hero that was removed.
        if (!PlayerManager.IsMultiPlayer() || (BattleView.Followed ?? hero) != hero)
            return;
        if ((FindOtherLivingHero(hero) ?? BattleManager.Instance.GetLocalFighter()) is { } next)
            BattleView.ChangeFollowTarget(next);
    }

    /// <summary>Handles the defeat of the party if the last living player has left.</summary>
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

    /// <summary>The time runs also while the server is asked, whose answer may not come.</summary>
    private void OfferRebirth(BattleHero hero, bool isAutoRebirthRequested)
    {
        _isAutoRebirthRequested = isAutoRebirthRequested;
        if (!isAutoRebirthRequested)
            ShowRevivePopup(isSinglePlayer: true);
        hero.TimerController.AddTimer(RebirthOfferTimerName, RebirthOfferDurationMs, static _ => BattleManager.Instance.CancelRebirth());
    }

    /// <summary>False when the coin cannot be used now.</summary>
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
