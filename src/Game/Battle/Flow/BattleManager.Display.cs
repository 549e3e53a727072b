using Frameward.Game.Battle.View;
using Frameward.Game.Shell.LuaHost;

namespace Frameward.Game.Battle.Flow;

// Controls the camera and the battle UI. Nothing in this file affects the simulation.
public partial class BattleManager
{
    /// <summary>Sends a hero's HP and shield to the scripted UI. The hero is identified by GetRoleId, not by GetUid.</summary>
    public void UpdateRoleHpInfo(ulong roleId, int curHp, int maxHp, long shiled) =>
        GameLuaBridge.SendLuaLogicEvent(ViewEvents.HpChanged, EventArg.CreateDecimalString(roleId), curHp, maxHp, shiled);

    /// <summary>Hides the combo counter and all floating numbers, text and icons.</summary>
    public void HideBattleTopView() => BattleView.Ornament.HideHudView();

    /// <summary>Returns the scene object of the NPC with the given entity id.</summary>
    public SceneObject? GetNpc(int entityIndex) => CurScene?.GetNpc(entityIndex)?.Root;

    /// <summary>Returns the scene object of the NPC with the given config id.</summary>
    public SceneObject? GetConfigNpc(int configId) => CurScene?.GetConfigNpc(configId);

    /// <summary>Sets the name shown above an NPC. Affects only this client.</summary>
    public void SetNpcHudName(string content, int entityIndex) => CurScene?.SetNpcHudName(content, entityIndex);

    /// <summary>Hides the battle overlay and plays the victory animation of the local player's hero.</summary>
    public void OfflineEliteLevelOver()
    {
        BattleView.Ornament.OfflineEliteFinish();
        MainActor?.AniController?.PlayAnim("action_win");
    }

    /// <summary>Returns the position of the local player's hero in UI coordinates. The z component is 1 if the hero faces right, otherwise -1.</summary>
    public Vec3 GetMainActorSkillJoyTipInfo()
    {
        if (MainActor is not { Avatar.m_RootTransform: { } root } hero || BattleView.Camera.MainCamera is not { } camera)
            return Vec3.Zero;
        var uiPosition = GameUtil.WorldPositionToUI(camera, root.WorldPosition);
        return new Vec3(uiPosition.X, uiPosition.Y, hero.GetFaceDirection());
    }

    /// <summary>Makes the camera follow the next player, even if their hero is dead.</summary>
    public void FollowNextPlayer()
    {
        var fighters = GetActiveHeroes();
        int index = fighters.FindIndex(hero => hero != null && hero.GetUid() == BattleView.Followed?.GetUid());
        if (index >= 0 && fighters[(index + 1) % fighters.Count] is { } next)
            BattleView.ChangeFollowTarget(next);
    }

    /// <summary>Makes the camera follow the given player. Players cannot switch away from their own hero while it is alive.</summary>
    public void CameraFollowPlayer(ulong id)
    {
        if (PlayerManager.GetPlayerByUid(id)?.Hero is not { } hero)
            return;
        if (BattleView.Followed is { } followed)
        {
            bool isLockedToMainActor = followed == MainActor && !IsSpectating && !followed.IsDead() && !followed.IsReadyDead();
            if (isLockedToMainActor || followed == hero || !hero.IsAlive())
                return;
        }
        BattleView.ChangeFollowTarget(hero);
        if (IsSpectating)
            GameLuaBridge.BattleViewResetSkillsByUid(id);
    }

    /// <summary>Unused. Shows the battle overlay if isEnter is true, otherwise hides it.</summary>
    internal void BattleUIEnter(bool isEnter)
    {
        if (isEnter)
            BattleView.Ornament.UIEnter();
        else
            BattleView.Ornament.UIExit();
    }
}
