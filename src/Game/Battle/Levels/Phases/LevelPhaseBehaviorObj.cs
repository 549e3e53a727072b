using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Scene;
using Frameward.Game.LevelFiles;
using ActionCondition = Frameward.Game.LevelFiles.LevelScenePhaseConditionType;
using EnterCondition = Frameward.Game.LevelFiles.LevelBehaviorEnterConditionType;

namespace Frameward.Game.Battle.Levels;

/// <summary>A scripted behaviour of a phase. It waits for its entry conditions, then for its action conditions, and then runs its actions once.</summary>
/// <remarks>A condition that has been met is not checked again.</remarks>
public sealed class LevelPhaseBehaviorObj
{
    public readonly LevelScenePhaseData m_Phase;

    private readonly LevelSceneBehaviorDatabase m_Database;
    private readonly List<LevelBehaviorEnterConditionData> m_EnterConditionList;
    private readonly List<LevelScenePhaseCondition> m_Conditions;
    private readonly List<LevelPhaseActionObj> m_Actions;
    private bool m_IsActionRunning;

    public LevelPhaseBehaviorObj(LevelScenePhaseData phase, LevelSceneBehaviorDatabase database)
    {
        m_Phase = phase;
        m_Database = database;
        m_EnterConditionList = [.. database.enterCondition];
        m_Conditions = [.. database.conditions];
        m_Actions = database.actionList.ConvertAll(action => new LevelPhaseActionObj(action, this));
    }

    public bool IsEnter { get; set; }

    private static BattleScene Scene => BattleMain.Instance.BattleScene!;

    public void OnPhaseEnter() => CheckEnterCondition(EnterCondition.PhaseEnter);

    public void Update(int delta)
    {
        if (!IsEnter)
        {
            PollEnterConditions();
        }
        else if (m_IsActionRunning)
        {
            UpdateActions(delta);
        }
        else
        {
            PollActionConditions();
            TryStartActions(delta);
        }
    }

    /// <summary>
    /// Removes all entry conditions that the given event satisfies. For a custom event, the type is <c>None</c> and the first argument is the event name.
    /// </summary>
    public void CheckEnterCondition(EnterCondition checkType, params ReadOnlySpan<EventArg> args)
    {
        for (int i = m_EnterConditionList.Count - 1; i >= 0; i--)
            if (IsConditionMetByEvent(m_EnterConditionList[i], checkType, args))
                m_EnterConditionList.RemoveAt(i);
        IsEnter = m_EnterConditionList.Count == 0;
    }

    /// <summary>Removes all action conditions that the given event satisfies. If no conditions are left, starts the actions.</summary>
    public void CheckActionCondition(ActionCondition checkType, params ReadOnlySpan<EventArg> args)
    {
        // Clamp the index, because the list can shrink during an iteration: NotifyDialogFinished calls scripts, which can fulfil and thereby remove other
        // conditions.
        for (int i = m_Conditions.Count - 1; i >= 0; i = Math.Min(i, m_Conditions.Count) - 1)
        {
            var condition = m_Conditions[i];
            if (condition.conditionType != checkType)
                continue;
            if (checkType == ActionCondition.FinishDialog && args.Length == 1 && condition.intParams is [var expected])
                NotifyDialogFinished(expected);
            if (IsConditionMetByEvent(condition, args))
                m_Conditions.Remove(condition);
        }
        TryStartActions(0);
    }

    /// <summary>Closes all actions that have run.</summary>
    public void CloseAllAction()
    {
        foreach (var action in m_Actions)
            if (action is { m_IsActed: true, m_IsClosed: false })
                action.Close();
    }

    /// <summary>Unused. Same as CloseAllAction.</summary>
    public void Destroy() => CloseAllAction();

    public void Dispose()
    {
        foreach (var action in m_Actions)
            action.Dispose();
        m_Actions.Clear();
    }

    private static bool IsConditionMetByEvent(LevelScenePhaseCondition condition, ReadOnlySpan<EventArg> args) => condition.conditionType switch
    {
        ActionCondition.PhaseExit or ActionCondition.FinishSceneTransform or ActionCondition.ConfirmNextSteps => true,
        ActionCondition.RangeEnter or ActionCondition.RangeExit => args is [var region, ..] && condition.intParams is [var id, ..] && region.Int == id,
        ActionCondition.MonsterHp => IsHpAtOrBelowThreshold(condition.intParams, args),
        ActionCondition.FinishDialog => args is [var dialog] && condition.intParams is [var id] && dialog.Int == id,
        ActionCondition.FinishGuideTip => args is [var tip] && condition.intParams is [var id] && tip.Int == id,
        _ => false,
    };

    /// <summary>
    /// Returns whether a monster's HP is at or below the threshold. Both parameters contain a spawn point id and an HP value in thousandths of the maximum HP.
    /// </summary>
    private static bool IsHpAtOrBelowThreshold(int[]? expected, ReadOnlySpan<EventArg> args) =>
        expected is [var spawnId, var limit] && args is [var spawn, var hpThousandths] && spawn.Int == spawnId && hpThousandths.Int <= limit;

    /// <summary>
    /// Notifies the heroes of all human players that a dialog has finished, so that their scripts can react. <c>expected</c> is the id of the dialog that the
    /// room is waiting for, which is not necessarily the one that finished.
    /// </summary>
    private static void NotifyDialogFinished(int expected)
    {
        foreach (var hero in LevelPhaseActionObj.GetHumanPlayerHeroes(Scene))
            hero.EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnLuaDialogFinish, expected);
    }

    private bool IsConditionMetByEvent(LevelBehaviorEnterConditionData condition, EnterCondition type, ReadOnlySpan<EventArg> args)
    {
        if (type == EnterCondition.None)
            return !string.IsNullOrEmpty(condition.customEvent) && args is [var name, ..] && name.As<string>() == condition.customEvent;
        return condition.enterCondition == type && type switch
        {
            EnterCondition.PhaseEnter or EnterCondition.ReceiveFinishBattle => true,
            EnterCondition.RunDestBehavior => args is [var behavior] && behavior.Int == m_Database.GlobalId,
            EnterCondition.MonsterHp => IsHpAtOrBelowThreshold(condition.intParams, args),
            _ => false,
        };
    }

    private void PollEnterConditions()
    {
        for (int i = m_EnterConditionList.Count - 1; i >= 0; i--)
            if (IsPolledConditionMet(m_EnterConditionList[i]))
                m_EnterConditionList.RemoveAt(i);
        IsEnter = m_EnterConditionList.Count == 0;
    }

    private void PollActionConditions()
    {
        for (int i = m_Conditions.Count - 1; i >= 0; i--)
            if (IsPolledConditionMet(m_Conditions[i]))
                m_Conditions.RemoveAt(i);
    }

    /// <summary>
    /// Returns whether the current state of the battle satisfies the condition. Unlike MonstersClean, MonstersCleanRightNow does not wait for dead monsters to
    /// despawn.
    /// </summary>
    private bool IsPolledConditionMet(LevelBehaviorEnterConditionData condition) => !condition.isCustom && condition.enterCondition switch
    {
        EnterCondition.MonstersClean => m_Phase.IsMonsterClean(),
        EnterCondition.MonstersCleanRightNow or EnterCondition.ConfirmNextSteps => m_Phase.IsMonsterCleanRightNow(),
        EnterCondition.SceneBossDead => Scene.IsAllBossDead(),
        _ => false,
    };

    private bool IsPolledConditionMet(LevelScenePhaseCondition condition) => condition.conditionType switch
    {
        ActionCondition.PhaseEnter => true,
        ActionCondition.MonstersClean => m_Phase.IsMonsterClean(),
        ActionCondition.MonstersCleanRightNow => m_Phase.IsMonsterCleanRightNow(),
        ActionCondition.MonsterDead => condition.intParams is [var spawnId, ..] && IsMonsterDead(spawnId),
        ActionCondition.SceneBossDead => Scene.IsAllBossDead(),
        ActionCondition.FinishBattleBlackScreen => BattleMain.Instance.Battle!.IsFinishBattleBlackScreen,
        _ => false,
    };

    /// <summary>
    /// Returns whether all monsters from a spawn point are dead. If several phases contain the spawn point, the monsters of this phase count. A phase can also wait
    /// for the monsters of an earlier phase.
    /// </summary>
    private bool IsMonsterDead(int spawnId) => m_Phase.HasSpawnPoint(spawnId) ? m_Phase.IsMonsterDead(spawnId) : Scene.IsMonsterDead(spawnId);

    /// <summary>Starts the actions if all conditions are met, unless the outcome of the battle is already decided.</summary>
    private void TryStartActions(int delta)
    {
        if (m_IsActionRunning || m_Conditions.Count > 0 || BattleMain.Instance.Battle is { Outcome: not null })
            return;
        m_IsActionRunning = true;
        UpdateActions(delta);
    }

    private void UpdateActions(int delta)
    {
        for (int i = 0; i < m_Actions.Count; i++)
            m_Actions[i].Update(delta);
    }
}
