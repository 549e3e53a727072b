using Frameward.Game.Battle.Buffs;
using Frameward.Game.Battle.Skills.Timeline;
using Frameward.Game.Battle.States;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Heroes;

namespace Frameward.Game.Battle.Skills;

/// <summary>Plays the skill timelines of an actor and handles skill input during a cast.</summary>
/// <remarks>Hooks, events and hits can end or replace the timeline at any time. To detect this, check whether <see cref="PlaybackId"/> has changed.</remarks>
public sealed partial class SkillControl(BattleActor actor) : ActorControl(actor)
{
    private const int NoFrame = -1;
    private const int DefaultFrameDurationMs = 33;
    private const int DefaultTimelineLayerMask = 1;

    private readonly List<UNIT_ABILITY_TYPE> m_DisableList = [];
    /// <summary>The elapsed time of the timeline in ms, including all loops. Scaled by the playback speed.</summary>
    private int m_CurSkillActionTime;
    private int m_CurSkillActionMaxTime;
    /// <summary>Whether to loop the timeline even if its own isLoop setting is false.</summary>
    private bool m_SkillActionLoop;
    private FBox3 m_FrameHurtBox;

    /// <summary>
    /// The callbacks to invoke when a cast ends. There can be several, because an event listener may start another cast before the first one has ended.
    /// </summary>
    private readonly List<Action> m_SkillCallBack = [];

    /// <summary>The current timeline, or null.</summary>
    public SkillActionData? m_CurSkillActionData { get; private set; }
    /// <summary>The data of the current frame. If the timeline is replaced, this remains the frame of the old timeline until the next update.</summary>
    public SkillActionFrameData? m_CurSkillActionFrameData { get; private set; }
    /// <summary>The current frame of the timeline, or -1 if no timeline is playing or its first frame has not been reached.</summary>
    public int m_CurLogicFrame { get; private set; } = NoFrame;
    /// <summary>The current step of the cast. It keeps its value after the cast has ended.</summary>
    public SKILL_STEP Step { get; private set; }
    /// <summary>The skill being cast, or null if the current timeline does not belong to a skill.</summary>
    public BattleSkill? m_CurFreeSkill { get; private set; }
    /// <summary>The slot that the current cast was started from.</summary>
    public BattleComboSkill? CurFreeComboSkill { get; private set; }
    /// <summary>The angle of the skill joystick in degrees at the start of the cast. Timelines can use it to select their active layers.</summary>
    public int CurFreeAngle { get; private set; }
    /// <summary>Whether a skill currently controls the actor's movement. While it does, move commands do not change the action state.</summary>
    public bool IsComboSkillAction { get; private set; }
    public int PlayLayer { get; private set; } = DefaultTimelineLayerMask;

    public bool IsPlaySkillAction() => m_CurSkillActionData != null;
    public bool IsInSkillAction() => m_CurLogicFrame >= 0;
    /// <summary>Changes whenever a timeline starts or ends.</summary>
    /// <remarks>
    /// Compare it before and after calling event listeners or timeline elements, because they can interrupt the cast. Do not compare
    /// <see cref="m_CurFreeSkill"/>, because the same skill may have been cast again.
    /// </remarks>
    internal int PlaybackId { get; private set; }

    /// <summary>Whether a player is charging a skill, aiming it, or waiting for its cast time to elapse. The AI must not interrupt this.</summary>
    internal bool IsPlayerPreparingSkill => m_Actor is BattleHero && m_SkillCallBack.Count == 0 && Step != SKILL_STEP.Free
        && m_CurFreeSkill is { IsInTimedCastPhase: true };

    /// <summary>Returns whether a press of the slot's button is buffered until an input window of the current skill opens.</summary>
    internal bool IsPressBuffered(BattleComboSkill slot) => m_PreInputComboSkill == slot || m_PreInputComboSkillSoft == slot;

    public bool IsFreeGuideSpellSkill() => m_CurFreeSkill != null && m_CurFreeSkill.IsGuideSpellSkill();
    public string GetSkillActionName() => m_CurSkillActionData?.baseData.name ?? "";
    public int GetDeltaFrameTime() => m_CurSkillActionData?.baseData.frameDeltaMs ?? DefaultFrameDurationMs;

    /// <summary>Returns whether a skill's main timeline is playing and has not yet reached the frame from which the caster can act again.</summary>
    public bool IsInFreeSkillLogicFrame() => SkillWithRunningTimeline != null && m_CurLogicFrame < m_CurSkillActionData!.baseData.logicTotalFrames;

    public bool IsInSkillState() => IsSkillState(m_Actor.GetCurActionStateId());

    internal static bool IsSkillState(ACTION_STATE state) => state
        is ACTION_STATE.Skill or ACTION_STATE.SingSkill or ACTION_STATE.GuideSpellSkill or ACTION_STATE.ChargeSkill or ACTION_STATE.JoystickSkill;

    /// <summary>Returns the hurtbox of the current frame relative to the actor. The box is invalid if the frame does not define one.</summary>
    public void GetFrameHurtBox(out FBox3 box) => box = m_FrameHurtBox;

    /// <summary>Extends the cast time of the current skill, or shortens its channel, when the caster is hit.</summary>
    public void OnHurt() => m_CurFreeSkill?.OnHurt();

    // Playback

    public void SetSkillStep(SKILL_STEP step) => Step = step;

    public void ResetIsComboSkillAction() => IsComboSkillAction = false;

    public void PlaySkillAction(SkillActionData? data)
    {
        CancelTimedCastPhase();
        PlayMainTimeline(data, ACTION_STATE.Skill);
    }

    public void PlayGuideSpellSkillAction(SkillActionData? data) => PlayMainTimeline(data, ACTION_STATE.GuideSpellSkill);

    /// <param name="isChangeData">True if the actor is already casting and only the timeline should be replaced.</param>
    public void PlaySingSkillAction(SkillActionData? data, int maxTime, bool canMove, bool isChangeData)
    {
        if (TryStartCastingOrChargingPhase(SKILL_STEP.Sing, ACTION_STATE.SingSkill, canMove, isChangeData))
            PlayFrameAction(data, maxTime);
    }

    public void PlayChargeSkillAction(SkillActionData? data, bool canMove, bool isChangeData)
    {
        if (TryStartCastingOrChargingPhase(SKILL_STEP.Charge, ACTION_STATE.ChargeSkill, canMove, isChangeData))
            PlayFrameAction(data, 0);
    }

    /// <summary>Unused. Starts a separate phase for aiming the skill.</summary>
    public void PlayJoystickSkillAction()
    {
        Step = SKILL_STEP.Joystick;
        m_SkillActionLoop = false;
        if (TryEnterActionState(ACTION_STATE.JoystickSkill))
            PlayFrameAction(null, 0);
    }

    /// <summary>Sets the current timeline. Its first frame is played in the next update.</summary>
    /// <param name="maxTime">The time in ms after which a looping timeline stops at its current frame, or 0 for no limit.</param>
    public void PlayFrameAction(SkillActionData? data, int maxTime)
    {
        EndActiveTimelineElements();
        PlaybackId++;
        m_CurSkillActionData = data;
        DisableAbility(UNIT_ABILITY_TYPE.ChangeDirection);
        if (data is { baseData.isEnterDirection: true })
            m_Actor.ForceSetRotation(true);
        if (data is { baseData.isSetAnimatorCullingAlways: true })
            m_Actor.AniController?.SetCullMode(AnimatorCullingMode.None);
        CloseInputWindows();
        m_CurSkillActionTime = 0;
        m_CurSkillActionMaxTime = maxTime;
        m_CurLogicFrame = NoFrame;
        IsHighlight = m_IsSingChargeMoving = _hasRaisedFinishEvents = false;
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

    /// <summary>
    /// Returns a bit mask of the layers that are active when the timeline starts. The mask can depend on the position of the closest enemy in front of the
    /// actor.
    /// </summary>
    public int GetLayerData(SkillActionData data)
    {
        int layer = DefaultTimelineLayerMask;
        if (data.baseData.layerSetDatas.Length == 0)
            return layer;
        int x = int.MaxValue, y = int.MaxValue, z = int.MaxValue;
        if (m_Actor.CurScene.GetClosestEnemy(m_Actor, true, int.MaxValue, false) is { } enemy)
        {
            var offset = (enemy.GetPosition() - m_Actor.GetPosition()).abs;
            (x, y, z) = (offset.x, enemy.GetPosition().y, offset.z);
        }
        foreach (var rule in data.baseData.layerSetDatas)
            if (rule.x >= x && rule.y >= y && rule.z >= z)
                layer = rule.layerMask;
        return layer;
    }

    /// <summary>Resets all cast data. Called when the actor dies or is revived.</summary>
    public void ResetState()
    {
        CancelTimedCastPhase();
        EndActiveTimelineElements();
        ClearSoftNextSkillCount();
        m_SlotDisableIconList.Clear();
        SetOtherSlotFreeEnableStatus();
        UpdateSkillSlotsUI();
        DirJoyMask.Clear();
        m_EnemyListRef.Clear();
        m_HurtTargetList.Clear();
        EndCast();
        m_Actor.TrajectLockTargetList.Clear();
        ClearPreInputComboSkill();
        CurFreeAngle = 0;
        IsComboSkillAction = false;
        Step = SKILL_STEP.None;
        CloseInputWindows();
        while (m_DisableList.Count > 0)
            RecoverAbility(m_DisableList[0]);
        ClearTimeline();
    }

    public override void Dispose()
    {
        _currentFrameTimeline?.Release();
        ClearTimeline();
        ClearPreInputComboSkill();
        m_CurFreeSkill?.ReleaseFullScreenEffectLock();
        m_CurFreeSkill = null;
        CurFreeComboSkill = null;
        m_SkillCallBack.Clear();
        m_EnemyListRef.Clear();
        m_HurtTargetList.Clear();
        m_SingleBoxHitList.Clear();
        _unitsHitByHitbox.Clear();
        m_DisableList.Clear();
    }

    /// <summary>Returns whether the current skill has disabled the given ability, such as turning.</summary>
    public bool GetDisableAbility(UNIT_ABILITY_TYPE ability) => m_DisableList.Contains(ability);

    /// <summary>
    /// Disables an ability of the actor until RecoverAbility is called. Only ChangeDirection is enabled again automatically when the cast ends.
    /// </summary>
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

    /// <summary>The skill whose main timeline or follow-up timeline is playing, or null.</summary>
    private BattleSkill? SkillWithRunningTimeline => Step == SKILL_STEP.Free && m_CurSkillActionData != null ? m_CurFreeSkill : null;

    private void PlayMainTimeline(SkillActionData? data, ACTION_STATE state)
    {
        Step = SKILL_STEP.Free;
        m_SkillActionLoop = state == ACTION_STATE.GuideSpellSkill;
        IsComboSkillAction = true;
        IsResponseDirJoystick = false;
        if (TryEnterActionState(state))
            PlayFrameAction(data, 0);
    }

    /// <summary>Starts the casting or charging phase of a skill. Returns false if an event listener interrupted the cast.</summary>
    /// <param name="isChangeData">True if the phase has already started and only its timeline should be replaced.</param>
    private bool TryStartCastingOrChargingPhase(SKILL_STEP step, ACTION_STATE state, bool canMove, bool isChangeData)
    {
        Step = step;
        m_SkillActionLoop = true;
        if (canMove)
            (IsComboSkillAction, IsResponseDirJoystick) = (true, false);
        if (!isChangeData)
            return TryEnterActionState(state, canMove);
        return StopTimelineElements(TimelineElementStopMode.End, TimelineElementStopMode.End);
    }

    /// <summary>Enters the given action state. Returns false if an event listener interrupted the cast.</summary>
    private bool TryEnterActionState(ACTION_STATE state, params ReadOnlySpan<EventArg> data)
    {
        int playbackId = PlaybackId;
        // End the previous timeline first. Otherwise, its movement elements could replace the new action state when they end.
        EndActiveTimelineElements();
        m_Actor.ActionStateController.EnterState(state, data, true);
        return playbackId == PlaybackId;
    }
}

public enum SKILL_STEP
{
    None = 0,
    Sing = 1,
    Charge = 2,
    Free = 3,
    /// <summary>Unused. A separate phase for aiming the skill.</summary>
    Joystick = 4,
}
