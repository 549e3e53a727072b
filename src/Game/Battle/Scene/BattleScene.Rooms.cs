using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Levels;
using Frameward.Game.Battle.States;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Battle.Units.Monsters;
using Frameward.Game.Battle.View;
using Frameward.Game.Battle.View.Huds;
using Frameward.Game.LevelFiles;
using Frameward.Game.Shell.Audio;
using Frameward.Game.Shell.LuaHost;

namespace Frameward.Game.Battle.Scene;

// Moves the party and its followers into and out of the room.
public partial class BattleScene
{
    private List<LevelMapPos> HeroSpawnPoints => Room.SceneData.GetHeroSpawnPoints(Room.Own?.come ?? LevelScenePortalDirType.None);

    /// <summary>Moves the party into the room. <c>lastScene</c> is the previous room, or null at the start of the level.</summary>
    public void OnEnter(BattleScene? lastScene)
    {
        isEntered = true;
        var data = Room.SceneData;
        if (data.AutoUseSceneVisible && HasSceneLayers)
            isActiveSenceLayerVisible = true;
        PlayMusic(data.bgmUrl);
        if (lastScene != null)
            TransferUnits(lastScene);
        m_SceneEntity.Enable();
        DestructibleNode?.Active = true;
        int followerCount = m_Monsters.Count;
        MoveHero();
        MoveMonsters(followerCount);
        if (lastScene != null)
            TransferUnconfirmedKills(lastScene);
        GameLuaBridge.EnterBattleScene(BattleMain.Instance.GetLevelConfig()?.id ?? 0, data.ConfigId);
    }

    public void OnExit()
    {
        if (isActiveSenceLayerVisible)
            ClearSceneVisibleBuffs();
        isActiveSenceLayerVisible = false;
        RemoveRoomObjs(false);
        KillMonstersWithZeroHp();
        // This room is no longer updated, so bodies and collected drops would remain visible in other rooms at the same coordinates.
        RemoveDeadMonsters();
        AllDropFly();
        Dispose(m_Drops);
        m_SceneEntity.Disable();
        // The room keeps its destructible objects. Hide them, because several rooms can have the same coordinates.
        DestructibleNode?.Active = false;
    }

    /// <summary>Removes all heroes from this scene without disposing them. Called after they have been added to the next scene.</summary>
    public void RemoveHeroEntity()
    {
        foreach (var hero in m_Heros)
            RemoveIndexEntity(hero);
        m_Heros.Clear();
        MainActor = null;
    }

    public void RemoveMonsterEntity(BattleMonster monster)
    {
        m_Monsters.Remove(monster);
        RemoveIndexEntity(monster);
    }

    public void ResetUnitsToBirthPosition()
    {
        foreach (var hero in m_Heros)
        {
            GetUnitBirthTransformInfo(hero.GetSeat(), out var position, out var rotation);
            SetHeroBirthPosition(hero, position, rotation, true);
            hero.SetHudVisible(HUD_TYPE.Transform, false);
            hero.BattlePet?.InitScenePos();
            if (!hero.IsDead())
                continue;
            hero.Show(false);
            hero.BattlePet?.Show(false);
        }
    }

    /// <summary>Places the hero at the reachable position closest to the given one. The height of this position becomes the hero's ground level.</summary>
    public void SetHeroBirthPosition(BattleHero hero, FVector3 pos, FVector3 rot, bool isResetState)
    {
        PlaceAtFreePosition(hero, pos);
        if (isResetState)
            hero.ResetToGroundedState();
        hero.SetRotation(rot, true);
    }

    /// <summary>Returns the spawn position and rotation for a seat. If there are not enough positions, heroes share the last one.</summary>
    public void GetUnitBirthTransformInfo(int seat, out FVector3 nextBirth, out FVector3 nextRotation)
    {
        var birthPoints = HeroSpawnPoints;
        (nextBirth, nextRotation) = birthPoints.Count == 0 ? default : birthPoints[Math.Clamp(seat, 0, birthPoints.Count - 1)];
    }

    /// <summary>
    /// Unused. Returns the position and rotation for a hero who starts the level in the given room. Does not support rooms that are entered through a portal.
    /// </summary>
    public static void GetHangupNextBirthInfo(LevelRoomData room, int seat, out FVector3 nextBirth, out FVector3 nextRotation)
    {
        nextBirth = room.GetBirthPosBySeat(seat);
        nextRotation = room.GetBirthRotBySeat(seat);
    }

    /// <summary>Kills monsters that have no HP left but are still airborne or grabbed. They would normally die when they land or are released.</summary>
    private void KillMonstersWithZeroHp()
    {
        for (int i = 0; i < m_Monsters.Count; i++)
            if (m_Monsters[i] is var monster && monster.IsAlive() && monster.IsReadyDead())
                monster.Dead(false);
    }

    private void PlayMusic(string? name)
    {
        if (string.IsNullOrEmpty(name) || Room.Own is not { } level || level.BgMusic == name)
            return;
        AudioManager.Instance.PlayMusic(name);
        level.BgMusic = name;
    }

    private void TransferUnits(BattleScene lastScene)
    {
        MainActor = lastScene.MainActor;
        if (isActiveSenceLayerVisible)
            AssignRandomLayers(lastScene.m_Heros);
        // If the room has no layers, use Layer0, because the hero's layer tag may be left over from a previous room.
        if (ViewedHero is { } viewedHero)
            ApplySceneDisplayLayer(HasSceneLayers ? viewedHero.GetSceneTag() : LayerSceneTag.Layer0);
        foreach (var hero in lastScene.m_Heros)
        {
            InitTransferredActor(hero, isCheck: true);
            hero.ClearCurrentPortal();
            hero.Agent?.Action_ResetAction();
            hero.CheckVisibleInScene();
        }
        m_Heros.AddRange(lastScene.m_Heros);
        lastScene.RemoveHeroEntity();
        AssignSceneActiveBuff();

        // Iterate backwards, because this loop removes monsters from the old list. The simulation depends on the resulting order.
        for (int i = lastScene.m_Monsters.Count - 1; i >= 0; i--)
        {
            var monster = lastScene.m_Monsters[i];
            if (!monster.IsAlive())
                continue;
            InitTransferredActor(monster, isCheck: false);
            m_Monsters.Add(monster);
            lastScene.RemoveMonsterEntity(monster);
            monster.CheckVisibleInScene();
        }
        if (isActiveSenceLayerVisible)
            MoveFollowersToLayerOfOwner();
    }

    private void MoveFollowersToLayerOfOwner()
    {
        foreach (var monster in m_Monsters)
        {
            if (FindOwnerHero(monster) is not { } owner)
                continue;
            monster.BattleUnitSceneTagData.tag = owner.GetSceneTag();
            monster.CheckVisibleInScene();
        }
    }

    /// <summary>
    /// Registers a unit from the previous room in this scene and makes it idle. If isCheck is true, a floating unit stays in the float state.
    /// </summary>
    private void InitTransferredActor(BattleActor actor, bool isCheck)
    {
        AddIndexEntity(actor); // must come first, because scripts that react to the interrupted skill look up the unit in this scene
        actor.StopMove();
        // Also interrupt skills whose timeline has not started yet, for example while the player is aiming.
        if (actor.SkillController.IsPlaySkillAction() || actor.SkillController.IsInSkillState())
            actor.SkillController.ForceBreak();
        actor.SetScene(this);
        actor.ActionStateController.EnterState(ACTION_STATE.Idle, [], isCheck);
    }

    private void MoveHero()
    {
        ResetUnitsToBirthPosition();
        BattleView.Camera.InitData(Room.SceneData, CameraFollowType.Limit, true);
        if (HasSceneLayers && ViewedHero is { } viewedHero)
            BattleView.Camera.ApplySceneLayerVisible(viewedHero.GetSceneTag()); // InitData applies the post-processing of the first layer
        Room.Enter();
        foreach (var hero in m_Heros)
            hero.EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnEnterScene, (int)GetSceneType());
    }

    /// <summary>
    /// Places each monster that has come from the previous room at its owner's position, or at the first spawn position if it has no owner.
    /// </summary>
    /// <param name="count">The number of these monsters. Scripts have created the others after the heroes arrived, so they are already at the correct
    /// position.</param>
    private void MoveMonsters(int count)
    {
        for (int i = 0; i < count && i < m_Monsters.Count; i++)
        {
            var monster = m_Monsters[i];
            GetUnitBirthTransformInfo(0, out var position, out var rotation);
            if (FindOwnerHero(monster) is { } master)
                (position, rotation) = (master.GetPosition(), master.GetRotation());
            monster.StopMove();
            monster.ClearMoveSpeed();
            PlaceAtFreePosition(monster, position);
            monster.ResetToGroundedState();
            monster.SetRotation(rotation, false);
        }
    }

    /// <summary>Returns the hero that owns a monster, either directly or through other monsters. Returns null if there is none.</summary>
    private BattleHero? FindOwnerHero(BattleMonster monster)
    {
        // Limit the number of iterations, because scripts can create a cycle in which two monsters are each other's master.
        BattleEntity? master = monster;
        for (int i = 0; i < m_Monsters.Count && master is BattleMonster; i++)
            master = GetUnit<BattleEntity>(master.MasterId);
        return master as BattleHero;
    }
}
