using Frameward.Game.Battle.Buffs;
using Frameward.Game.Battle.Skills.Timeline;
using Frameward.Game.Battle.States;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Heroes;

namespace Frameward.Game.Battle.Skills;

/// <summary>Plays the timeline of the skill that an actor casts, and decides what a press does meanwhile.</summary>
/// <remarks>Any hook, event or hit can end or replace the timeline. <see cref="PlaybackId"/> tells whether one has.</remarks>
public sealed partial class SkillControl(BattleActor actor) : ActorControl(actor)
{
    private const int NoFrame = -1;
    private const int DefaultFrameMs = 33;
    private const int DefaultLayer = 1;

    private readonly List<UNIT_ABILITY_TYPE> m_DisableList = [];
    private int m_CurSkillActionTime;
    private int m_CurSkillActionMaxTime;
    private bool m_SkillActionLoop;
    private FBox3 m_FrameHurtBox;

    /// <summary>Who waits for the end of a cast. Somebody who hears of one can begin another in its place, and then two do.</summary>
    private readonly List<Action> m_SkillCallBack = [];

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
    /// <summary>Changes whenever a timeline begins, ends or is broken off, and so with every cast.</summary>
    /// <remarks>
    /// Whoever goes on after something that others hear of, or that elements do, compares it first. They may have stunned
    /// the caster, or cast something else. The current skill would not tell: one that was broken while it was sung stays that.
    /// </remarks>
    internal int PlaybackId { get; private set; }

    /// <summary>The hero sings, charges or aims what its player has begun: no agent waits for the end, and the next order of one could break it off.</summary>
    internal bool IsPlayerPreparingSkill => m_Actor is BattleHero && m_SkillCallBack.Count == 0 && Step != SKILL_STEP.Free
        && m_CurFreeSkill is { IsInTimedStep: true };

    public bool IsFreeGuideSpellSkill() => m_CurFreeSkill != null && m_CurFreeSkill.IsGuideSpellSkill();
    public string GetSkillActionName() => m_CurSkillActionData?.baseData.name ?? "";
    public int GetDeltaFrameTime() => m_CurSkillActionData?.baseData.frameDeltaMs ?? DefaultFrameMs;

    public bool IsInFreeSkillLogicFrame() => ExecutingSkill != null && m_CurLogicFrame < m_CurSkillActionData!.baseData.logicTotalFrames;

    public bool IsInSkillState() => IsSkillState(m_Actor.GetCurActionStateId());

    internal static bool IsSkillState(ACTION_STATE state) => state
        is ACTION_STATE.Skill or ACTION_STATE.SingSkill or ACTION_STATE.GuideSpellSkill or ACTION_STATE.ChargeSkill or ACTION_STATE.JoystickSkill;

    /// <summary>The hurt box of the frame, seen from the actor; not valid when the frame has none.</summary>
    public void GetFrameHurtBox(out FBox3 box) => box = m_FrameHurtBox;

    public void OnHurt() => m_CurFreeSkill?.OnHurt();

    // Playing

    public void SetSkillStep(SKILL_STEP step) => Step = step;

    public void ResetIsComboSkillAction() => IsComboSkillAction = false;

    public void PlaySkillAction(SkillActionData? data)
    {
        CancelTimedStep();
        PlayMainTimeline(data, ACTION_STATE.Skill);
    }

    public void PlayGuideSpellSkillAction(SkillActionData? data) => PlayMainTimeline(data, ACTION_STATE.GuideSpellSkill);

    /// <param name="isChangeData">The step goes on with another timeline.</param>
    public void PlaySingSkillAction(SkillActionData? data, int maxTime, bool canMove, bool isChangeData)
    {
        if (StartTimedStep(SKILL_STEP.Sing, ACTION_STATE.SingSkill, canMove, isChangeData))
            PlayFrameAction(data, maxTime);
    }

    public void PlayChargeSkillAction(SkillActionData? data, bool canMove, bool isChangeData)
    {
        if (StartTimedStep(SKILL_STEP.Charge, ACTION_STATE.ChargeSkill, canMove, isChangeData))
            PlayFrameAction(data, 0);
    }

    public void PlayJoystickSkillAction()
    {
        Step = SKILL_STEP.Joystick;
        m_SkillActionLoop = false;
        if (TryEnterActionState(ACTION_STATE.JoystickSkill))
            PlayFrameAction(null, 0);
    }

    /// <summary>Loads a timeline; the next update enters its first frame.</summary>
    /// <param name="maxTime">When a looping timeline stands still; 0 for never.</param>
    public void PlayFrameAction(SkillActionData? data, int maxTime)
    {
        EndElements();
        PlaybackId++;
        m_CurSkillActionData = data;
        DisableAbility(UNIT_ABILITY_TYPE.ChangeDirection);
        if (data is { baseData.isEnterDirection: true })
            m_Actor.ForceSetRotation(true);
        if (data is { baseData.isSetAnimatorCullingAlways: true })
            m_Actor.AniController?.SetCullMode(AnimatorCulling.None);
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
            var offset = (enemy.GetPosition() - m_Actor.GetPosition()).abs;
            (x, y, z) = (offset.x, enemy.GetPosition().y, offset.z);
        }
        foreach (var rule in data.baseData.layerSetDatas)
            if (rule.x >= x && rule.y >= y && rule.z >= z)
                layer = rule.layerMask;
        return layer;
    }

    /// <summary>The actor dies or is reborn.</summary>
    public void ResetState()
    {
        CancelTimedStep();
        EndElements();
        ClearSoftNextSkillCount();
        m_SlotDisableIconList.Clear();
        SetOtherSlotFreeEnableStatus();
        UpdateSkillSlotsUI();
        DirJoyMask.Clear();
        m_EnemyListRef.Clear();
        m_HurtTargetList.Clear();
        EndCast();
        m_PreInputComboSkill = null;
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
        _frameDataTimeline?.Release();
        ClearTimeline();
        ClearPreInputComboSkill();
        m_CurFreeSkill?.ReleaseAwakeningScreen();
        m_CurFreeSkill = null;
        CurFreeComboSkill = null;
        m_SkillCallBack.Clear();
        m_EnemyListRef.Clear();
        m_HurtTargetList.Clear();
        m_SingleBoxHitList.Clear();
        _unitsHitByBox.Clear();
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
    private BattleSkill? ExecutingSkill => Step == SKILL_STEP.Free && m_CurSkillActionData != null ? m_CurFreeSkill : null;

    private void PlayMainTimeline(SkillActionData? data, ACTION_STATE state)
    {
        Step = SKILL_STEP.Free;
        m_SkillActionLoop = state == ACTION_STATE.GuideSpellSkill;
        IsComboSkillAction = true;
        IsResponseDirJoystick = false;
        if (TryEnterActionState(state))
            PlayFrameAction(data, 0);
    }

    /// <returns>As <see cref="TryEnterActionState"/>.</returns>
    private bool StartTimedStep(SKILL_STEP step, ACTION_STATE state, bool canMove, bool isChangeData)
    {
        Step = step;
        m_SkillActionLoop = true;
        if (canMove)
            (IsComboSkillAction, IsResponseDirJoystick) = (true, false);
        if (!isChangeData)
            return TryEnterActionState(state, canMove);
        return StopPlayingElements(ElementStopMode.End, ElementStopMode.End);
    }

    /// <summary>The elements of the timeline before end first: one that steers the actor would take it out of the new state.</summary>
    /// <returns>False when somebody who has heard of the change has ended the cast: no timeline may play on without it.</returns>
    private bool TryEnterActionState(ACTION_STATE state, params ReadOnlySpan<EventArg> data)
    {
        int playbackId = PlaybackId;
        EndElements();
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
    Joystick = 4,
}
