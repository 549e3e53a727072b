using Frameward.Game.Battle.Players;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Battle.View;
using Frameward.Game.Shell.LuaHost;

namespace Frameward.Game.Battle.Flow.Modes;

// What becomes of the battle when a player dies, comes back or leaves.
public partial class BaseBattle
{
    /// <summary>The timer of a hero whose player is asked whether to come back.</summary>
    public const string RebirthOfferTimer = "SelfRebornCountdown";

    private const int RebirthOfferMs = 10000;

    /// <summary>The hero has accepted by itself, and the server is asked.</summary>
    private bool _isOfferAnswered;

    protected static BattlePlayerManager Roster => BattlePlayerManager.Instance;

    private bool CanRebirth => GetLevelData()?.CanRebirth() ?? false;

    /// <summary>In a vortex the offer comes also when the level's rebirths are used up.</summary>
    private bool OffersRebirth => CanRebirth || GetLevelType() == BATTLE_LEVEL_TYPE.SpaceTimeVortex;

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
        if (!Roster.IsMultiPlayer())
            BattleManager.Instance.ReqFinishBattle(BATTLE_FINISHTYPE.Failure);
    }

    /// <summary>The server refuses the coin of a hero who wanted to revive by itself: now its player is asked. In a team he is asked again.</summary>
    internal void OnRebirthRefused(BattleHero hero)
    {
        if (!hero.IsDead() || !OffersRebirth)
            return;
        if (Roster.IsMultiPlayer())
            ShowRevivePop(isAlone: false);
        else if (_isOfferAnswered)
            OfferRebirth(hero, isAnswered: false);
    }

    /// <summary>A player is gone for good: out of roster, battle and scene, in this order.</summary>
    internal virtual void RemovePlayer(BattlePlayer player)
    {
        ulong uid = player.Data!.Uid;
        var hero = player.Hero;
        Roster.PlayerLeaveUid(uid);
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
        if (!Roster.IsMultiPlayer() || (BattleView.Followed ?? hero) != hero)
            return;
        if ((FindOtherLivingHero(hero) ?? BattleManager.Instance.GetOwnSide()) is { } next)
            BattleView.ChangeFollowTarget(next);
    }

    /// <summary>Handles the defeat of the party if the last living player has left.</summary>
    private void CheckAllOthersDead(BattleHero hero)
    {
        if (Roster.IsMultiPlayer() && FindOtherLivingHero(hero) == null)
            OnAllPlayersDead();
    }

    private static BattleHero? FindOtherLivingHero(BattleHero hero) =>
        Roster.GetAllPlayers().Find(player => player.Hero is { } other && other != hero && other.IsAlive())?.Hero;

    protected virtual void OnPlayerLeave(BattleHero hero) { }

    protected virtual void OnPlayerDead(BattleHero hero)
    {
        if (BattleManager.Instance.IsWatchBattleEntrace())
            return;
        if (Roster.IsMultiPlayer())
            OnTeamPlayerDead(hero);
        else
            OnOnlyPlayerDead(hero);
    }

    protected virtual void OnPlayerRebirth(BattleHero hero)
    {
        if (!Roster.IsMultiPlayer())
            return;
        BattleManager.Instance.CloseAllDeadCountdown();
        if (hero.IsMainActor() || BattleView.Followed is { } followed && !followed.IsAlive())
            BattleView.ChangeFollowTarget(hero);
    }

    private void OnOnlyPlayerDead(BattleHero hero)
    {
        var manager = BattleManager.Instance;
        bool revivesByItself = RevivesByItself(hero);
        if (!OffersRebirth)
            manager.ReqFinishBattle(BATTLE_FINISHTYPE.Failure);
        else if (revivesByItself && manager.GetRebirthCoinNum() < 1)
            manager.CancelRebirth();
        else
            OfferRebirth(hero, revivesByItself && AsksForRebirth(hero));
    }

    /// <summary>The time runs also while the server is asked, whose answer may not come.</summary>
    private void OfferRebirth(BattleHero hero, bool isAnswered)
    {
        _isOfferAnswered = isAnswered;
        if (!isAnswered)
            ShowRevivePop(isAlone: true);
        hero.TimerController.AddTimer(RebirthOfferTimer, RebirthOfferMs, static _ => BattleManager.Instance.CancelRebirth());
    }

    /// <summary>False when the coin cannot be used now.</summary>
    private static bool AsksForRebirth(BattleHero hero)
    {
        BattleManager.Instance.RebirthPlayer(hero.GetUid());
        return hero.GetItem(BATTLEITEM_MAINTYPE.RebornCoin) is { IsNetLock: true };
    }

    private void OnTeamPlayerDead(BattleHero hero)
    {
        if (hero.IsMainActor())
            OfferRebirthInTeam(hero);
        if (Roster.IsAllPlayerDead())
            OnAllPlayersDead();
        else if (BattleView.Followed == hero && Roster.GetAliveHero() is { } survivor)
            BattleView.ChangeFollowTarget(survivor);
    }

    private void OfferRebirthInTeam(BattleHero hero)
    {
        if (RevivesByItself(hero))
        {
            if (BattleManager.Instance.GetRebirthCoinNum() > 0)
                BattleManager.Instance.RebirthPlayer(hero.GetUid());
        }
        else if (OffersRebirth)
        {
            ShowRevivePop(isAlone: false);
        }
    }

    private void OnAllPlayersDead()
    {
        if (CanRebirth)
            BattleManager.Instance.StartAllDeadCountdown();
        else
            BattleManager.Instance.ReqFinishBattle(BATTLE_FINISHTYPE.Failure);
    }

    private bool RevivesByItself(BattleHero hero) => CanRebirth && hero.AIEnable && hero.PlayerData is { IsAutoUseReborn: true };

    private static void ShowRevivePop(bool isAlone)
    {
        if (!ClientPlayer.IsPlayRecord)
            GameLuaBridge.SendLuaToOpenView(ViewEvents.ShowRevivePopView, BattleManager.ReviveView, isAlone);
    }
}
