using Frameward.Game.Battle.View;
using Frameward.Game.Shell.LuaHost;

namespace Frameward.Game.Battle.Flow;

// The camera, the top view and what the scripted interface is shown. None of it changes the battle.
public partial class BattleManager
{
    /// <summary>Tells the scripted interface of a hero's HP.</summary>
    public void UpdateRoleHpInfo(ulong roleId, int curHp, int maxHp, long shiled) =>
        GameLuaBridge.SendLuaLogicEvent(ViewEvents.HpChange, EventArg.FromNumberAsText(roleId), curHp, maxHp, shiled);

    /// <summary>Hides the count of hits in a row.</summary>
    public void HideBattleTopView() => BattleView.Ornament.HideHudView();

    /// <summary>Somebody who stands in the room, by entity id.</summary>
    public SceneObject? GetNpc(int entityIndex) => CurScene?.GetNpc(entityIndex)?.Root;

    /// <summary>Somebody who stands in the room, by the id of its row.</summary>
    public SceneObject? GetConfigNpc(int configId) => CurScene?.GetConfigNpc(configId);

    /// <summary>Names somebody in the room, on this client alone.</summary>
    public void SetNpcHudName(string content, int entityIndex) => CurScene?.SetNpcHudName(content, entityIndex);

    public void OfflineEliteLevelOver()
    {
        BattleView.Ornament.OfflineEliteFinish();
        MainActor?.AniController?.PlayAnim("action_win");
    }

    /// <summary>Where the own hero stands in the interface, and in z the way it faces.</summary>
    public Vec3 GetMainActorSkillJoyTipInfo()
    {
        if (MainActor is not { Avatar.m_RootTransform: { } root } hero || BattleView.Camera.MainCamera is not { } camera)
            return Vec3.Zero;
        var uiPosition = GameUtil.WorldPositionToUI(camera, root.WorldPosition);
        return new Vec3(uiPosition.X, uiPosition.Y, hero.GetFaceDirection());
    }

    /// <summary>Lets the camera follow the next player.</summary>
    public void FollowNextPlayer()
    {
        var fighters = GetFightingHeroes();
        int index = fighters.FindIndex(hero => hero != null && hero.GetUid() == BattleView.Followed?.GetUid());
        if (index >= 0 && fighters[(index + 1) % fighters.Count] is { } next)
            BattleView.ChangeFollowTarget(next);
    }

    /// <summary>A player cannot look away from its own hero while that can still fight; a watcher can.</summary>
    public void CameraFollowPlayer(ulong id)
    {
        if (PlayerManager.GetPlayerByUid(id)?.Hero is not { } hero)
            return;
        if (BattleView.Followed is { } followed)
        {
            bool isLockedToMainActor = followed == MainActor && !IsWatchBattleEntrace() && !followed.IsDead() && !followed.IsReadyDead();
            if (isLockedToMainActor || followed == hero || !hero.IsAlive())
                return;
        }
        BattleView.ChangeFollowTarget(hero);
        if (IsWatchBattleEntrace())
            GameLuaBridge.BattleViewResetSkillsByUid(id);
    }

    internal void BattleUIEnter(bool isEnter)
    {
        if (isEnter)
            BattleView.Ornament.UIEnter();
        else
            BattleView.Ornament.UIExit();
    }
}
