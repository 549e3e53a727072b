using System.Globalization;
using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Skills.Timeline;
using Frameward.Game.Battle.Units;
using Frameward.Game.SkillFiles.InputElements;

namespace Frameward.Game.Battle.Skills.Elements;

/// <summary>A combo window. If its condition is met, the skill continues with a follow-up timeline.</summary>
public sealed class SkillActionCombo : SkillAction<SkillActionComboData>
{
    private const int NoSlot = -1;

    private int m_CurSkillSlotId = NoSlot;
    private bool m_IsContinueCombo; // whether the condition was met
    private bool m_IsCheckCombo; // whether the element is still waiting for a button press or a hit
    private bool _isSwitchingTimeline;
    private LogicEventHandler? _eventHandler;

    /// <summary>If the element is still running when the timeline loops, the element is reset without a call to EndAction, and then starts again.</summary>
    public override bool ShouldEndBeforeLoopRestart => true;

    private BattleSkill? Skill => m_Actor.SkillController.m_CurFreeSkill;
    private BattleComboSkill? Slot => m_Actor.SkillController.CurFreeComboSkill;
    private SkillActionBaseData TimelineInfo => m_Data.Owner.baseData;
    private bool ContinuesImmediately => m_Data.comboFreeType == COMBO_FREE_TYPE.StopAction;
    private bool AiContinuesCombo => m_Actor.AIEnable && !m_Data.isAiStopContinue;
    private bool IsButtonHeld => Slot is { IsPressing: true, m_CurFreeSkill.RealSkillConfig.isKeepOnClick: true };

    /// <summary>Unused. Returns the name of the follow-up timeline.</summary>
    public string? GetActionName() => m_Data.comboAction;
    public COMBO_TRIGGER_CONDITION GetCondition() => m_Data.triggerCondition;
    /// <summary>Unused. Returns whether the skill button shows this combo window.</summary>
    public bool IsIncludeCombo() => m_Data.isComboCollect;

    internal bool IsWaitingForPress => m_IsCheckCombo && m_Data.triggerCondition == COMBO_TRIGGER_CONDITION.PressButton;

    public void OnClickSkill(int slotId)
    {
        if (m_Data.triggerCondition == COMBO_TRIGGER_CONDITION.PressButton)
            HandlePressOrHit(slotId);
    }

    /// <summary>Only hits of the running skill count, including those of invisible monsters that cast on its behalf.</summary>
    public void OnHitTarget(BattleSkill skill, BattleUnit unit)
    {
        if (AttackInfoFactory.GetSkillId(skill.m_Owner, skill) == Skill?.RealSkillId)
            HandlePressOrHit(m_CurSkillSlotId);
    }

    public override void StartAction(int frameIndex)
    {
        m_IsContinueCombo = false;
        if (m_Data.isComboCollect && Skill is { } skill)
            skill.OnComboSkillActionStart(frameIndex == TimelineInfo.comboStartFrame, GetComboWindowMs(skill));
        m_CurSkillSlotId = Slot?.SlotId ?? NoSlot;
        m_IsCheckCombo = true;
        foreach (int type in m_Data.TriggerEventTypes)
            m_Actor.EventDispatcher.AddListener(type, _eventHandler ??= OnReceiveLogicEvent);
    }

    public override void DoAction(int frameIndex)
    {
        switch (m_Data.triggerCondition)
        {
            case COMBO_TRIGGER_CONDITION.PressButton when AiContinuesCombo || IsButtonHeld && m_IsCheckCombo:
            case COMBO_TRIGGER_CONDITION.AttackBoxNoTarget when m_IsContinueCombo:
                if (ContinuesImmediately)
                    ContinueCombo();
                break;
            case COMBO_TRIGGER_CONDITION.LowerY when m_Actor.GetPosition().y < m_Data.intValue:
            case COMBO_TRIGGER_CONDITION.HigherY when m_Actor.GetPosition().y > m_Data.intValue:
            case COMBO_TRIGGER_CONDITION.BuffEnable when m_Actor.BuffController.IsExitIdBuff(m_Data.intValue):
            case COMBO_TRIGGER_CONDITION.BuffsEnable when HasAllRequiredBuffs():
                m_IsContinueCombo = true;
                if (ContinuesImmediately)
                    ContinueCombo();
                break;
            case COMBO_TRIGGER_CONDITION.CounterEvent when Skill is { IsBeCountered: true, IsHaloState: true }:
                ClearCounterattackState();
                ContinueCombo();
                break;
        }
    }

    public override void EndAction(int frameIndex)
    {
        // This element has already started the switch to the follow-up timeline.
        if (_isSwitchingTimeline)
            return;
        if (!m_IsContinueCombo || !ContinuesImmediately)
        {
            if (m_Actor.HasFreeSkillAbility() && (m_IsContinueCombo || ShouldContinueComboAtEnd()))
                FreeComboSkillAction();
            else
                Skill?.OnComboSkillActionEnd(false, frameIndex == TimelineInfo.comboEndFrame);
        }
        ClearComboAction();
        m_IsContinueCombo = false;
    }

    public override void BreakAction(int frameIndex)
    {
        Skill?.OnComboSkillActionEnd(false, m_Data.endFrame == TimelineInfo.comboEndFrame);
        ClearComboAction();
        m_IsContinueCombo = false;
    }

    public override void ResetState()
    {
        m_CurSkillSlotId = NoSlot;
        m_IsContinueCombo = false;
        ClearComboAction();
        Clear();
    }

    public override void Clear()
    {
        if (_eventHandler == null)
            return;
        foreach (int type in m_Data.TriggerEventTypes)
            m_Actor.EventDispatcher.RemoveListener(type, _eventHandler);
    }

    private void OnReceiveLogicEvent(int eventType, ReadOnlySpan<EventArg> args)
    {
        if (m_Data.triggerCondition == COMBO_TRIGGER_CONDITION.AttackBoxNoTarget)
            m_IsContinueCombo = true;
        else if (args is [_, { IsBool: true, Bool: true }, ..])
            ContinueCombo();
    }

    /// <summary>
    /// Handles a button press or a landed hit, and closes the combo window. The combo continues if slotId matches the slot of the current cast.
    /// </summary>
    private void HandlePressOrHit(int slotId)
    {
        if (slotId == m_CurSkillSlotId && m_IsCheckCombo)
        {
            m_IsContinueCombo = true;
            if (ContinuesImmediately)
                FreeComboSkillAction();
        }
        ClearComboAction();
    }

    private void ContinueCombo()
    {
        m_IsContinueCombo = true;
        FreeComboSkillAction();
        ClearComboAction();
    }

    private void FreeComboSkillAction()
    {
        if (BattleMain.Instance.Battle?.GetBattleFlow() == BATTLE_FLOW_TYPE.Finish)
            return;
        _isSwitchingTimeline = true;
        Skill?.FreeComboSkillAction(m_Data.comboAction);
        _isSwitchingTimeline = false;
    }

    private void ClearComboAction()
    {
        m_IsCheckCombo = false;
        ClearCounterattackState();
    }

    private void ClearCounterattackState()
    {
        Skill?.SetBeCountered(false);
        Skill?.SetHaloState(false);
    }

    private bool ShouldContinueComboAtEnd() =>
        m_Data.triggerCondition == COMBO_TRIGGER_CONDITION.PressButton && !ContinuesImmediately
        && (IsButtonHeld && Slot!.SlotId == m_CurSkillSlotId || AiContinuesCombo);

    private bool HasAllRequiredBuffs()
    {
        foreach (int buffId in m_Data.intArray)
            if (!m_Actor.BuffController.IsExitIdBuff(buffId))
                return false;
        return m_Data.intArray.Length > 0;
    }

    /// <summary>Returns the total length of the combo window in ms at the current playback speed.</summary>
    private int GetComboWindowMs(BattleSkill skill)
    {
        int time = TimelineInfo.frameDeltaMs * (TimelineInfo.comboEndFrame - TimelineInfo.comboStartFrame);
        var speed = m_Actor.SkillController.CalcCurSkillPlaySpeed(skill.RealSkillConfig is { isChangeSkillSpeed: true }, skill.GetPlaySpeed());
        return speed > 0 && speed != 1 ? (speed.Inverse * time).integer : time;
    }
}

public sealed class SkillActionComboData(SkillActionComboItem item) : ISkillActionData
{
    public readonly COMBO_TRIGGER_CONDITION triggerCondition = (COMBO_TRIGGER_CONDITION)item.triggerCondition;
    public readonly string? comboAction = item.comboAction;
    public readonly COMBO_FREE_TYPE comboFreeType = (COMBO_FREE_TYPE)item.comboFree;
    public readonly int intValue = item.intValue;
    public readonly bool isComboCollect = item.isComboCollect;
    public readonly bool isAiStopContinue = item.isAiStopContinue;
    public readonly int[] intArray = string.IsNullOrEmpty(item.intArrayValueStr) ? [] : Array.ConvertAll(item.intArrayValueStr.Split(';'), ParseBuffId);

    /// <summary>The unit events that the element listens to while it is playing.</summary>
    public readonly int[] TriggerEventTypes = item.triggerCondition switch
    {
        TriggerConditionType.CounterEvent => [.. item.countEvents],
        TriggerConditionType.AttackBoxNoTarget => [(int)BATTLE_UNIT_EVENT.AttackBoxHitEmpty],
        _ => [],
    };

    private static int ParseBuffId(string text) => int.TryParse(text, CultureInfo.InvariantCulture, out int id) ? Math.Max(id, 0) : 0;

    internal override void CollectPreloads(in PreloadCollector list) => list.AddTimeline(comboAction);
}

public enum COMBO_TRIGGER_CONDITION
{
    PressButton = 0,
    /// <summary>Unused. This condition is never met.</summary>
    ReleseButton = 1,
    /// <summary>The skill has hit a target, and the target survived.</summary>
    HitTarget = 2,
    LowerY = 3,
    HigherY = 4,
    BuffEnable = 5,
    AttackBoxNoTarget = 6,
    BuffsEnable = 7,
    /// <summary>Unused. This condition is never met.</summary>
    HaloEnable = 8,
    /// <summary>An enemy has countered the skill, or a configured event was raised with true as its second argument.</summary>
    CounterEvent = 9,
}

public enum COMBO_FREE_TYPE
{
    StopAction = 0,
    /// <summary>Waits until the element ends before continuing the combo. The condition CounterEvent does not support this setting.</summary>
    AfterAction = 1,
}
