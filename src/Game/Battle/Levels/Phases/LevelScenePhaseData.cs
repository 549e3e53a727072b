using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Scene;
using Frameward.Game.LevelFiles;

namespace Frameward.Game.Battle.Levels;

/// <summary>A phase of a room, with its entities, monster spawn points and scripted behaviours.</summary>
public sealed partial class LevelScenePhaseData
{
    /// <summary>The id of the phase, which is only unique within its room.</summary>
    public readonly int globalId;
    public readonly LevelSceneData SceneData;

    private readonly List<LevelSceneBehaviorDatabase> m_BehaviorDatabase;
    private readonly List<LevelPhaseBehaviorObj> m_Behaviors = [];
    private bool _hasCreatedDestructibles;

    /// <param name="entityList">The entities that the server selected for this phase.</param>
    /// <param name="offset">The position of the room.</param>
    public LevelScenePhaseData(LevelScenePhaseDatabase database, LevelSceneData sceneData, IEnumerable<Netprotocol.BattleEntityInfo> entityList, Vec3 offset)
    {
        globalId = database.GlobalId;
        SceneData = sceneData;
        m_Offset = offset;
        m_BehaviorDatabase = database.behaviors;
        m_IsTimelyCreateMonster = database.IsTimelyCreateMonster;
        foreach (var info in entityList)
            AddServerEntity(info);
        AddNpcEntyty();
        ResetBehaviors();
    }

    /// <summary>Whether a countdown starts at the beginning of the phase. Countdowns that wait for something else, such as a cleared wave, do not count.</summary>
    internal bool StartsWithCountdown => m_BehaviorDatabase.Exists(static behavior =>
        behavior.actionList.Exists(static action => action.actionType == LevelSceneActionType.CountDownTime)
        && behavior.enterCondition.TrueForAll(static condition => condition is { isCustom: false, enterCondition: LevelBehaviorEnterConditionType.PhaseEnter })
        && behavior.conditions.TrueForAll(static condition => condition.conditionType is LevelScenePhaseConditionType.PhaseEnter
            or LevelScenePhaseConditionType.FinishBattleBlackScreen or LevelScenePhaseConditionType.FinishSceneTransform));

    /// <summary>Whether the phase has spawn points, and all their monsters are dead.</summary>
    internal bool IsCleared => spawns.Count > 0 && IsMonsterCleanRightNow();

    /// <summary>The scene of this phase. It is always the current scene, because a phase only runs while the party is in its room.</summary>
    private static BattleScene Scene => BattleMain.Instance.BattleScene!;

    public void Enter()
    {
        CreateEntities();
        TipsDirection();
        for (int i = 0; i < m_Behaviors.Count; i++)
            if (!m_Behaviors[i].IsEnter)
                m_Behaviors[i].OnPhaseEnter();
        Scene.CheckBehaviorEnterCondition(LevelBehaviorEnterConditionType.PhaseEnter);
        // The heroes and the UI do not exist yet during loading, so the actions are started in the first logic step instead.
        if (BattleMain.Instance.Battle is { } battle && !battle.IsLoading)
            Scene.CheckActionCondition(LevelScenePhaseConditionType.PhaseEnter);
    }

    public void Update(int delta)
    {
        UpdateMonsters();
        UpdateBehaviors(delta);
    }

    /// <summary>Recreates all behaviours, so that they can run again.</summary>
    public void ResetBehaviors()
    {
        foreach (var behavior in m_Behaviors)
            behavior.CloseAllAction();
        m_Behaviors.Clear();
        foreach (var record in m_BehaviorDatabase)
            m_Behaviors.Add(new LevelPhaseBehaviorObj(this, record));
    }

    /// <summary>Passes an event to all behaviours that are not active yet. A behaviour becomes active once all its entry conditions have been met.</summary>
    public void CheckBehaviorEnterCondition(LevelBehaviorEnterConditionType type, params ReadOnlySpan<EventArg> args)
    {
        for (int i = 0; i < m_Behaviors.Count; i++)
            if (!m_Behaviors[i].IsEnter)
                m_Behaviors[i].CheckEnterCondition(type, args);
    }

    /// <summary>Passes an event to all active behaviours. A behaviour starts its actions once all its action conditions have been met.</summary>
    public void CheckActionCondition(LevelScenePhaseConditionType type, params ReadOnlySpan<EventArg> args)
    {
        for (int i = 0; i < m_Behaviors.Count; i++)
            if (m_Behaviors[i].IsEnter)
                m_Behaviors[i].CheckActionCondition(type, args);
    }

    public void Dispose()
    {
        foreach (var spawn in spawns)
            spawn.Dispose();
        foreach (var behavior in m_Behaviors)
            behavior.Dispose();
        spawns.Clear();
        m_Behaviors.Clear();
        npcs.Clear();
        portals.Clear();
        destructibles.Clear();
    }

    private void UpdateBehaviors(int delta)
    {
        // Not a foreach loop, because an action can run a script that ends the battle, which clears the list.
        for (int i = 0; i < m_Behaviors.Count; i++)
            m_Behaviors[i].Update(delta);
    }

    /// <summary>Creates the phase's NPCs, regions and destructibles. The portals list contains all regions, not only portals.</summary>
    private void CreateEntities()
    {
        for (int i = 0; i < npcs.Count; i++)
            Scene.CreateNpc(npcs[i]);
        for (int i = 0, count = portals.Count; i < count; i++)
            CreateOrReplaceRegion(portals[i]);
        // Destructibles remain in the room, so they are only created when the phase is entered for the first time.
        if (_hasCreatedDestructibles)
            return;
        _hasCreatedDestructibles = true;
        foreach (var destructible in destructibles)
            Scene.CreateDestructible(destructible);
    }
}
