using Frameward.Game.Battle.Buffs;
using Frameward.Game.Battle.Skills.Timeline;
using Frameward.Game.Battle.States;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.View;

namespace Frameward.Game.Battle.Skills;

/// <summary>Plays the timeline of the skill that an actor casts, and decides what a press does meanwhile.</summary>
/// <remarks>Any hook, event or hit can end or replace the timeline, so what plays is read anew after each of them.</remarks>
public sealed partial class SkillControl(BattleActor actor) : ActorControl(actor)
{
    private const int NoFrame = -1;
    private const int IdleFrameMs = 33;
    private const int DefaultLayer = 1;

    private readonly List<UNIT_ABILITY_TYPE> m_DisableList = [];
    private int m_CurSkillActionTime;
    private int m_CurSkillActionMaxTime;
    private bool m_SkillActionLoop;
    private FBox3 m_FrameHurtBox;
    private Action? m_SkillCallBack;
    private bool _isFinishing;

    /// <summary>The timeline that plays; null while none does.</summary>
    public SkillActionData? m_CurSkillActionData { get; private set; }
    /// <summary>The slot entered last. After a switch of timelines it is the old one's, until the new one's first frame.</summary>
    public SkillActionFrameData? m_CurSkillActionFrameData { get; private set; }
    /// <summary>-1 before the first frame, and while nothing plays.</summary>
    public int m_CurLogicFrame { get; private set; } = NoFrame;
    /// <summary>The step that was begun last; it stays after its end.</summary>
    public SKILL_STEP Step { get; private set; }
    /// <summary>The skill being cast; none for a bare timeline.</summary>
    public BattleSkill? m_CurFreeSkill { get; private set; }
    /// <summary>The button that the cast came from.</summary>
    public BattleComboSkill? CurFreeComboSkill { get; private set; }
    public int CurFreeAngle { get; private set; }
    /// <summary>The skill holds the actor: orders to move leave its action state alone.</summary>
    public bool IsComboSkillAction { get; private set; }
    public int PlayLayer { get; private set; } = DefaultLayer;

    public bool IsPlaySkillAction() => m_CurSkillActionData != null;
    public bool IsInSkillAction() => m_CurLogicFrame >= 0;
    /// <summary>Changes whenever a timeline begins, ends or is broken off.</summary>
    internal int PlayNumber { get; private set; }

    public bool IsFreeGuideSpellSkill() => m_CurFreeSkill != null && m_CurFreeSkill.IsGuideSpellSkill();
    public string GetSkillActionName() => m_CurSkillActionData?.baseData.name ?? "";
    public int GetDeltaFrameTime() => m_CurSkillActionData?.baseData.frameDeltaMs ?? IdleFrameMs;

    public bool IsInFreeSkillLogicFrame() => FreeingSkill != null && m_CurLogicFrame < m_CurSkillActionData!.baseData.logicTotalFrames;

    public bool IsInSkillState() => m_Actor.GetCurActionStateId()
        is ACTION_STATE.Skill or ACTION_STATE.SingSkill or ACTION_STATE.GuideSpellSkill or ACTION_STATE.ChargeSkill or ACTION_STATE.JoystickSkill;

    /// <summary>The hurt box of the frame, seen from the actor; not valid when the frame has none.</summary>
    public void GetFrameHurtBox(out FBox3 box) => box = m_FrameHurtBox;

    public void OnHurt() => m_CurFreeSkill?.OnHurt();

    // Playing

    public void SetSkillStep(SKILL_STEP step) => Step = step;

    public void ResetIsComboSkillAction() => IsComboSkillAction = false;

    public void PlaySkillAction(SkillActionData? data)
    {
        DropTimedStep();
        PlayFreeStep(data, ACTION_STATE.Skill);
    }

    public void PlayGuideSpellSkillAction(SkillActionData? data) => PlayFreeStep(data, ACTION_STATE.GuideSpellSkill);

    /// <param name="isChangeData">The step goes on with another timeline.</param>
    public void PlaySingSkillAction(SkillActionData? data, int maxTime, bool canMove, bool isChangeData)
    {
        BeginWaitingStep(SKILL_STEP.Sing, ACTION_STATE.SingSkill, canMove, isChangeData);
        PlayFrameAction(data, maxTime);
    }

    public void PlayChargeSkillAction(SkillActionData? data, bool canMove, bool isChangeData)
    {
        BeginWaitingStep(SKILL_STEP.Charge, ACTION_STATE.ChargeSkill, canMove, isChangeData);
        PlayFrameAction(data, 0);
    }

    public void PlayJoystickSkillAction()
    {
        Step = SKILL_STEP.Joystick;
        m_SkillActionLoop = false;
        m_Actor.ActionStateController.EnterState(ACTION_STATE.JoystickSkill, [], true);
        PlayFrameAction(null, 0);
    }

    /// <summary>Loads a timeline; the next update enters its first frame.</summary>
    /// <param name="maxTime">When a looping timeline stands still; 0 for never.</param>
    public void PlayFrameAction(SkillActionData? data, int maxTime)
    {
        StopLeftoverElements();
        PlayNumber++;
        m_CurSkillActionData = data;
        DisableAbility(UNIT_ABILITY_TYPE.ChangeDirection);
        if (data is { baseData.isEnterDirection: true })
            m_Actor.ForceSetRotation(true);
        if (data is { baseData.isSetAnimatorCullingAlways: true })
            m_Actor.AniController?.SetCullMode(AnimatorCull.Always);
        CloseInputWindows();
        m_CurSkillActionTime = 0;
        m_CurSkillActionMaxTime = maxTime;
        m_CurLogicFrame = NoFrame;
        IsHighlight = false;
        if (data?.baseData is not { } header)
            return;

        PlayLayer = GetLayerData(data);
        if (header.startBuffId != 0)
            BuffControl.TryAddBuff(header.startBuffId, 0, header.startBuffTime, m_Actor, m_Actor, false, null);
        if (!header.isClearTag)
            return;
        m_Actor.ClearTagPositions();
        ClearGrabTags();
    }

    /// <summary>The layers to start with: those of the last rule that the nearest enemy ahead fits.</summary>
    public int GetLayerData(SkillActionData data)
    {
        int layer = DefaultLayer;
        if (data.baseData.layerSetDatas.Length == 0)
            return layer;
        int x = int.MaxValue, y = int.MaxValue, z = int.MaxValue;
        if (m_Actor.CurScene.GetClosestEnemy(m_Actor, true, int.MaxValue, false) is { } enemy)
        {
            var way = (enemy.GetPosition() - m_Actor.GetPosition()).abs;
            (x, y, z) = (way.x, enemy.GetPosition().y, way.z);
        }
        foreach (var rule in data.baseData.layerSetDatas)
            if (rule.x >= x && rule.y >= y && rule.z >= z)
                layer = rule.layerMask;
        return layer;
    }

    // Ending

    public void ForceBreak() => Break(true);

    /// <summary>A break that the player wants: the next phase of the chain may still follow.</summary>
    public void ActiveBreak(bool stopNow)
    {
        CurFreeComboSkill?.RefreshComboPhase();
        Break(stopNow);
    }

    /// <param name="stopNow">The chain of the slot ends, too.</param>
    public void Break(bool stopNow)
    {
        RunningStay?.MarkOver();
        var skill = m_CurFreeSkill;
        NoticeBreak(stopNow);
        skill?.EndTimedSteps();
        BreakActions();
        Finish();
    }

    /// <summary>A channel has run out.</summary>
    public void ForceFinish()
    {
        StopPlayingElements(ElementStop.End, ElementStop.Quietly);
        Finish();
    }

    /// <summary>A sing or charge is over, and the cast goes on.</summary>
    public void FinishContinueStatus()
    {
        IsComboSkillAction = false;
        BreakActions();
        OnAllSkillActionFramesEnd();
    }

    public void BreakActions()
    {
        StopPlayingElements(ElementStop.Break, ElementStop.Break);
        Highlight();
        m_HurtTargetList.Clear();
        m_SingleBoxHitList.Clear();
        ClearGrabTags();
    }

    /// <summary>The timeline gives way to a follow-up of the same cast.</summary>
    public void ComboPlaySkillJson() => StopPlayingElements(ElementStop.Break, ElementStop.Quietly);

    /// <summary>The actor dies or is reborn.</summary>
    public void ResetState()
    {
        DropTimedStep();
        StopLeftoverElements();
        ClearSoftNextSkillCount();
        m_SlotDisableIconList.Clear();
        SetOtherSlotFreeEnableStatus();
        UpdateSkillSlotsUI();
        DirJoyMask.Clear();
        m_EnemyListRef.Clear();
        m_HurtTargetList.Clear();
        m_PreInputComboSkill = CurFreeComboSkill = null;
        m_CurFreeSkill = null;
        CurFreeAngle = 0;
        IsComboSkillAction = false;
        Step = SKILL_STEP.None;
        CloseInputWindows();
        while (m_DisableList.Count > 0)
            RecoverAbility(m_DisableList[0]);
        Unload();
    }

    public override void Dispose()
    {
        _slotTimeline?.Release();
        Unload();
        ClearPreInputComboSkill();
        m_CurFreeSkill = null;
        CurFreeComboSkill = null;
        m_SkillCallBack = null;
        m_EnemyListRef.Clear();
        m_HurtTargetList.Clear();
        m_SingleBoxHitList.Clear();
        m_DisableList.Clear();
    }

    // Abilities: each is taken at most once, and only what was taken is given back

    public bool GetDisableAbility(UNIT_ABILITY_TYPE ability) => m_DisableList.Contains(ability);

    public void DisableAbility(UNIT_ABILITY_TYPE ability)
    {
        if (GetDisableAbility(ability))
            return;
        m_DisableList.Add(ability);
        m_Actor.StateController.SetAbilityEnable(ability, false);
    }

    public void RecoverAbility(UNIT_ABILITY_TYPE ability)
    {
        if (m_DisableList.Remove(ability))
            m_Actor.StateController.SetAbilityEnable(ability, true);
    }

    /// <summary>The skill whose main timeline, or a follow-up of it, plays.</summary>
    private BattleSkill? FreeingSkill => Step == SKILL_STEP.Free && m_CurSkillActionData != null ? m_CurFreeSkill : null;

    private TimedSkillActionState? RunningStay => m_Actor.ActionStateController.GetCurState() is TimedSkillActionState { IsOver: false } stay ? stay : null;

    /// <summary>Something else takes over from a sing, charge or channel: leaving its state must not break the newcomer.</summary>
    private void DropTimedStep()
    {
        if (RunningStay is not { } stay)
            return;
        stay.MarkOver();
        m_CurFreeSkill?.EndTimedSteps();
        ComboPlaySkillJson();
    }

    private void PlayFreeStep(SkillActionData? data, ACTION_STATE state)
    {
        Step = SKILL_STEP.Free;
        m_SkillActionLoop = state == ACTION_STATE.GuideSpellSkill;
        IsComboSkillAction = true;
        IsResponseDirJoystick = false;
        m_Actor.ActionStateController.EnterState(state, [], true);
        PlayFrameAction(data, 0);
    }

    private void BeginWaitingStep(SKILL_STEP step, ACTION_STATE state, bool canMove, bool isChangeData)
    {
        Step = step;
        m_SkillActionLoop = true;
        if (canMove)
            (IsComboSkillAction, IsResponseDirJoystick) = (true, false);
        if (isChangeData)
            StopPlayingElements(ElementStop.End, ElementStop.End);
        else
            m_Actor.ActionStateController.EnterState(state, [canMove], true);
    }

    private void NoticeBreak(bool stopNow)
    {
        var (slot, skill) = (CurFreeComboSkill, m_CurFreeSkill);
        switch (Step)
        {
            case SKILL_STEP.Sing when slot != null:
                slot.OnBreakSingSkill();
                break;
            case SKILL_STEP.Sing:
                skill?.OnBreakSingSkill();
                break;
            case SKILL_STEP.Charge when slot != null:
                slot.OnBreakChargeSkill();
                break;
            case SKILL_STEP.Charge:
                skill?.OnBreakChargeSkill();
                break;
            case SKILL_STEP.Joystick when slot != null:
                slot.OnBreakJoystickSkill();
                break;
            case SKILL_STEP.Joystick:
                skill?.OnBreakJoystickSkill();
                break;
            case SKILL_STEP.Free when stopNow || slot != null && slot.IsSingle():
                if (slot == null || (stopNow ? slot.IsQteMode() : slot.IsSingleQte()))
                    skill?.OnBreakFreeSkill();
                else
                    slot.OnBreakFreeSkill();
                break;
        }
    }

    /// <summary>Ends the logic part and the timeline at once. A cast that the first sets off is not ended by the second.</summary>
    private void Finish()
    {
        int play = PlayNumber;
        OnFreeSkillLogicFinished();
        if (play == PlayNumber)
            OnAllSkillActionFramesEnd();
    }

    private void OnSkillActionLogicFramesEnd()
    {
        var header = m_CurSkillActionData!.baseData;
        int play = PlayNumber;
        if (Step == SKILL_STEP.Free && m_CurFreeSkill is not { m_IsGuideSpelling: true })
            OnFreeSkillLogicFinished();
        if (play != PlayNumber)
            return;
        (m_Actor.ActionStateController.GetCurState() as SkillActionState)?.SetSkillData(header);
        Highlight();
    }

    private void OnFreeSkillLogicFinished()
    {
        if (m_Actor.IsMainActor())
            BattleView.Camera.ResetEffectLimitOffset();
        IsComboSkillAction = false;
        RecoverAbility(UNIT_ABILITY_TYPE.ChangeDirection);
        m_Actor.ForceSetRotation(true);
        // A listener that casts anew breaks the skill whose end it has just heard of; it must not hear of it again.
        if (_isFinishing)
            return;

        _isFinishing = true;
        var callback = m_SkillCallBack;
        m_SkillCallBack = null;
        m_CurFreeSkill?.OnFinishFreeSkill();
        callback?.Invoke();
        m_Actor.EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnSkillControlFinish);
        m_LastHurtCount = 0;
        _isFinishing = false;
    }

    private void OnAllSkillActionFramesEnd()
    {
        int play = PlayNumber;
        StopLeftoverElements();
        if (play != PlayNumber)
            return;
        if (m_CurSkillActionData is { baseData.isSetAnimatorCullingAlways: true })
            m_Actor.AniController?.SetCullMode(AnimatorCull.PoseWhenSeen);
        Unload();
        var skill = m_CurFreeSkill;
        skill?.OnAllSkillActionFramesEnd();
        if (Step == SKILL_STEP.Free && skill is not { OutlastsTimeline: true })
            (m_CurFreeSkill, CurFreeComboSkill) = (null, null);
        m_Actor.AllSkillActionFramesEnd(skill);
    }

    private void Unload()
    {
        PlayNumber++;
        m_CurLogicFrame = NoFrame;
        m_CurSkillActionTime = m_CurSkillActionMaxTime = 0;
        m_CurSkillActionData = _slotTimeline = null;
        m_CurSkillActionFrameData = null;
        PlayLayer = DefaultLayer;
        ClearGrabTags();
    }
}

public enum SKILL_STEP
{
    None = 0,
    Sing = 1,
    Charge = 2,
    Free = 3,
    Joystick = 4,
}
