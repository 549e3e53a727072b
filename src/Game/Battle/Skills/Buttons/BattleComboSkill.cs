using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Skills.Elements;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Heroes;

namespace Frameward.Game.Battle.Skills;

/// <summary>A skill slot with a chain of skills.</summary>
/// <remarks>Each button press casts the next skill, and the entire chain shares one cooldown.</remarks>
public sealed partial class BattleComboSkill
{
    private const int NoPhase = -1;

    private readonly List<BattleSkill> m_SkillList = [];

    /// <summary>The length of the combo window in ms.</summary>
    private int m_ComboJudgeTime;
    /// <summary>
    /// How long the button shows the next skill of the chain, in ms. This includes the rest of the current cast and the configured time after it.
    /// </summary>
    private int m_ComboPreInputTime;
    /// <summary>The time that has elapsed in the combo window, in ms.</summary>
    private int m_ComboCheckPastTime;
    /// <summary>Whether a script or the AI has pressed the button, and not the player.</summary>
    private bool _isPressSimulated;

    public BattleComboSkill(BattleActor actor, ComboSkillData data)
    {
        Owner = actor;
        Data = data;
        SlotId = data.SoltId;
        Init(data);
    }

    public BattleComboSkill(BattleActor actor, int slotId, int skillId) : this(actor, new ComboSkillData(slotId, skillId))
    {
    }

    public BattleActor Owner { get; }
    public int SlotId { get; }
    public ComboSkillData? Data { get; private set; }

    /// <summary>The position of the most recently cast skill in the combo chain, or -1 if no chain is active.</summary>
    public int FreePhase { get; private set; } = NoPhase;

    /// <summary>Whether the combo window is open. While it is open, pressing the button casts the next skill in the chain.</summary>
    public bool m_ComboChecking { get; private set; }

    /// <summary>The most recently cast skill, which is either part of the skill chain or a QTE follow-up.</summary>
    public BattleSkill? m_CurFreeSkill { get; private set; }

    /// <summary>Whether the button is held in the simulation, which is slightly behind the local input.</summary>
    public bool IsPressing { get; private set; }

    /// <summary>The last drag angle of the button in degrees.</summary>
    public int DragAngle { get; private set; }

    // These three counterattack flags are unused. The game uses the ones in BattleSkill.
    public bool IsHaloState { get; private set; }
    public bool IsCounterState { get; private set; }
    public bool IsBeCountered { get; private set; }

    private bool HasNextPhase => FreePhase >= 0 && FreePhase < m_SkillList.Count - 1;

    public int GetSkillCount() => m_SkillList.Count;
    public List<BattleSkill> GetAllSkills() => m_SkillList;

    public bool IsSingle() => m_SkillList.Count == 1;
    /// <summary>Returns whether the slot's only skill is a standalone QTE skill, not the follow-up of another skill.</summary>
    public bool IsSingleQte() => m_SkillList is [{ IsQteSkill: true }];
    /// <summary>Returns whether the slot contains a single skill that is the trigger or the follow-up of a QTE.</summary>
    public bool IsQteMode() => m_SkillList is [var only] && (only.IsQteSource() || only.IsQteTarget());
    public bool IsCurPhaseQte() => FreePhase != NoPhase && IsQteMode();

    /// <summary>Returns whether the slot keeps its cooldown when its hero dies.</summary>
    public bool IsDeadNotRefreshCD() => m_CurFreeSkill?.RealSkillConfig is { notRefreshCD: true };

    public int GetNextPhase() => FreePhase + 1;
    public BattleSkill? GetCurPhaseSkill() => FindSkillAtPhase(FreePhase);
    public BattleSkill? GetNextPhaseSkill() => FindSkillAtPhase(FreePhase + 1);
    public int GetNextPhaseId() => GetNextPhaseSkill()?.RealSkillId ?? -1;
    public int GetFirstSkillId() => FindSkillAtPhase(0)?.RealSkillId ?? -1;

    /// <summary>The QTE skill that the button has just cast or can cast next. Null if there is none.</summary>
    public BattleSkill? CurrentQteSkill => m_CurFreeSkill switch
    {
        { IsQteSkill: true } qteSkill => qteSkill,
        { IsInQtePhase: true } source => source.m_QteTargetSkill,
        _ => null,
    };

    /// <summary>Returns the skill that the button casts in the given phase of the chain. During a QTE, this is the follow-up skill.</summary>
    public BattleSkill? GetSkillByPhase(int phase)
    {
        var skill = FindSkillAtPhase(phase);
        return skill is { IsInQtePhase: true, m_QteTargetSkill: { } target } ? target : skill;
    }

    public SkillActionJoystickData? GetJoystickDataByPhase(int phase) => GetSkillByPhase(phase)?.m_JoystickData;

    public BattleSkill? GetSkillByHash(int hash)
    {
        foreach (var first in m_SkillList)
            for (var skill = first; skill != null; skill = skill.m_QteTargetSkill)
                if (skill.m_HashCode == hash)
                    return skill;
        return null;
    }

    /// <summary>Returns the first skill or QTE follow-up skill that matches the given id (see <see cref="BattleSkill.MatchesId"/>).</summary>
    public BattleSkill? GetSkill(int id, bool isCheckInitial, bool isCheckId)
    {
        foreach (var skill in m_SkillList)
        {
            if (skill.MatchesId(id, isCheckInitial, isCheckId))
                return skill;
            if (skill.IsQteSource() && skill.m_QteTargetSkill!.MatchesId(id, isCheckInitial, isCheckId))
                return skill.m_QteTargetSkill;
        }
        return null;
    }

    /// <summary>Unused. Returns whether the slot contains a skill with the given base id, which all levels of a skill share.</summary>
    public bool HasInitialSkill(int skillInitialId)
    {
        foreach (var skill in m_SkillList)
            if (skill.RealSkillConfig?.initialId == skillInitialId)
                return true;
        return false;
    }

    /// <summary>
    /// Returns whether the slot's cooldown and combo timing allow a cast. Does not check whether the hero can act. During a cooldown, only an enabled QTE skill
    /// can be cast.
    /// </summary>
    public bool CanUseSkill(int baseSkillId) =>
        (!m_IsCoolDown || FreePhase != NoPhase && CurrentQteSkill is { IsQteEnableFree: true })
            && (FreePhase < 0 || m_ComboChecking || Owner.SkillController.CanBreakAndEnterCombo(baseSkillId));

    /// <summary>Casts the next skill of the chain, if there is one.</summary>
    public void Free() => FindSkillAtPhase(GoNextPhase())?.Free(FreePhase);

    /// <summary>Casts the QTE skill of the current phase.</summary>
    public void FreeQte()
    {
        if ((m_CurFreeSkill is { IsQteSkill: true } ? m_CurFreeSkill : m_CurFreeSkill?.m_QteTargetSkill) is not { } qte)
            return;
        SetCurrentSkill(qte);
        qte.Free(FreePhase);
    }

    /// <summary>Advances to the next skill of the chain and returns its index. If there is no next skill, returns the length of the chain.</summary>
    public int GoNextPhase()
    {
        int next = FreePhase + 1;
        if (FindSkillAtPhase(next) is not { } skill)
            return next;
        FreePhase = next;
        SetCurrentSkill(skill);
        NotifySkillJoystick(next);
        return next;
    }

    /// <summary>Makes the given skill the current one in the chain. Called when a script starts the skill's QTE.</summary>
    internal void SelectQteSourceSkill(BattleSkill source)
    {
        int phase = m_SkillList.IndexOf(source);
        if (phase < 0)
            return;
        FreePhase = phase;
        SetCurrentSkill(source);
        NotifySkillJoystick(phase);
    }

    /// <summary>Opens the combo window for the next phase.</summary>
    public void RefreshComboPhase()
    {
        if (!HasNextPhase || m_IsCoolDown)
            return;
        m_ComboChecking = true;
        m_ComboCheckPastTime = 0;
        if (m_CurFreeSkill?.IsGuideSpellSkill() == true) // channels have no input windows, which update the button for other skills
            ShowNextSkill(m_ComboJudgeTime, 0);
    }

    /// <summary>Called when a cast from this slot has ended. Opens the combo window, or starts the cooldown after the last skill.</summary>
    internal void OnCastEnded()
    {
        if (FreePhase == NoPhase || m_ComboChecking)
            return;
        if (HasNextPhase)
            RefreshComboPhase();
        else if (m_CurFreeSkill is not { IsPartOfActiveQte: true })
            StartCoolDown(0);
    }

    /// <summary>Called when a QTE has ended. Continues the skill chain, or starts the cooldown if the chain cannot continue.</summary>
    internal void OnQteEnded()
    {
        TryEnterCoolDown(FreePhase, 0);
        var skillController = Owner.SkillController;
        bool isReplaced = skillController.CurFreeComboSkill != this;
        if (m_IsCoolDown || isReplaced && !m_ComboChecking && GetCurPhaseSkill() is { CanEnterCoolDown: false })
            StartCoolDown(0);
        else if (isReplaced || !skillController.IsPlaySkillAction() && !skillController.IsInSkillState())
            OnCastEnded();
    }

    /// <summary>Shows the next skill of the chain on the button while the current skill is still running.</summary>
    public void EnterEnableInput()
    {
        if (HasNextPhase)
            ShowNextSkill(m_ComboPreInputTime, Owner.SkillController.GetMsUntil(m_CurFreeSkill?.GetStopInputTime(false) ?? 0));
    }

    /// <summary>Does nothing, because <see cref="SkillControl"/> buffers early button presses.</summary>
    public void EnterPreInputDetect()
    {
    }

    /// <summary>
    /// Shows the combo progress on the skill button. <c>phase</c> is the number of follow-up timelines played by the current cast. <c>time</c> is the length of
    /// the combo window in ms, or 0 if the window is closed.
    /// </summary>
    public void UpdateSingleSkillComboPhase(int phase, int time) => SendButtonEvent(LOGICEVENT_TYPE.UpdateSkillActionComboPhase, SlotId, phase + 1, time);

    public void StopQteCheck()
    {
        foreach (var skill in m_SkillList)
            GetQteSkill(skill)?.StopQteCheck();
    }

    /// <summary>Starts the QTE script for the given phase of the skill chain and stops all other QTE scripts of this slot.</summary>
    public void RunPhaseQte(int phase)
    {
        StopQteCheck();
        GetQteSkill(GetSkillByPhase(phase))?.StartQteCheck();
    }

    public void ShowQteSkill(int skillId)
    {
        SendButtonEvent(LOGICEVENT_TYPE.Skill_ShowQte, SlotId, skillId, 0);
        SendButtonEvent(LOGICEVENT_TYPE.Skill_CDFinish, SlotId);
        SetQteOnlySlotVisible(true);
    }

    public void HideQteSkill(int skillId) => SetQteOnlySlotVisible(false);

    public void OnPressDown() => (IsPressing, _isPressSimulated) = (true, false);
    public void OnDrag(int angle) => DragAngle = angle;

    public void OnPressUp(int angle)
    {
        DragAngle = angle;
        IsPressing = _isPressSimulated = false;
        HideCursor();
    }

    /// <summary>Marks the current press as simulated, so that it ends together with the cast.</summary>
    internal void MarkPressAsSimulated() => _isPressSimulated = true;

    internal void ReleaseSimulatedPress()
    {
        if (_isPressSimulated)
            OnPressUp(DragAngle);
    }

    public void SetHaloState(bool isHalo) => IsHaloState = isHalo;
    public void SetCounterState(bool isCounter) => IsCounterState = isCounter;

    public void SetBeCountered(bool isCountered)
    {
        IsBeCountered = isCountered;
        GameLog.LogError("目标切换反制状态");
    }

    /// <summary>
    /// Called when a cast is interrupted, or when a skill in another slot ends this skill chain. Starts the cooldown, unless the current skill belongs to a
    /// QTE.
    /// </summary>
    public void OnBreakFreeSkill()
    {
        m_CurFreeSkill?.OnBreakFreeSkill();
        if (m_CurFreeSkill is { IsQteSkill: false } skill && !skill.IsQteSource())
            StartCoolDown(0);
    }

    public void OnBreakSingSkill()
    {
        m_CurFreeSkill?.OnBreakSingSkill();
        if (m_CurFreeSkill?.RealSkillConfig is { isBreakSingCd: true })
        {
            StartCoolDown(0);
            return;
        }
        EndSkillChain();
        NotifySkillJoystick(0);
    }

    public void OnBreakChargeSkill()
    {
        m_CurFreeSkill?.OnBreakChargeSkill();
        if (m_CurFreeSkill is { IsQteSkill: false })
            StartCoolDown(0);
    }

    /// <summary>Unused, because no skill has a separate aiming phase.</summary>
    public void OnBreakJoystickSkill()
    {
        m_CurFreeSkill?.OnBreakJoystickSkill();
        if (m_CurFreeSkill is { IsQteSkill: false })
            StartCoolDown(0);
    }

    /// <summary>Resets the slot to its state at the start of the battle.</summary>
    public void Reset()
    {
        m_IsCoolDown = IsPressing = _isPressSimulated = false;
        m_HasCoolTime = m_ComboJudgeTime = m_ComboPreInputTime = m_ComboCheckPastTime = 0;
        EndSkillChain();
        foreach (var skill in m_SkillList)
            skill.ResetSkill(true);
        StopQteCheck();
        ResetButtonState(true);
        m_CurFreeSkill = null;
        HideCursorObject(0);
    }

    public void CollectRes(Dictionary<PRELOAD_RES_TYPE, List<string>> resDic, BattleActor actor)
    {
        foreach (var skill in m_SkillList)
            skill.CollectRes(resDic, actor);
    }

    public void Dispose()
    {
        Data = null;
        foreach (var skill in m_SkillList)
            skill.Dispose();
        m_SkillList.Clear();
        _wasCursorCreated = false;
        ReleaseCursorObject();
    }

    private static BattleSkill? GetQteSkill(BattleSkill? skill) => skill is { IsQteSkill: true } ? skill : skill?.m_QteTargetSkill;

    private void Init(ComboSkillData data)
    {
        if (data.Skills == null)
        {
            GameLog.LogErrorFormat("{0} is Invalid. skill list has not skill", SlotId);
            return;
        }
        foreach (var entry in data.Skills)
            if (entry.ConfigId != 0)
                m_SkillList.Add(new BattleSkill(Owner, this, entry.ConfigId, entry));
        if (m_SkillList.Count > 0)
            ResetButtonToFirstSkill();
    }

    /// <summary>Ends the skill chain and cancels all pending QTEs. The button then shows the first skill again.</summary>
    private void EndSkillChain()
    {
        FreePhase = NoPhase;
        m_ComboChecking = false;
        foreach (var skill in m_SkillList)
            skill.EndQtePhase();
        if (m_SkillList.Count > 0)
            ResetButtonToFirstSkill();
    }

    /// <summary>Shows the next skill of the chain on the button. The times are in ms.</summary>
    /// <param name="time">How long the button shows the skill.</param>
    /// <param name="disabledTime">How long the button stays greyed out.</param>
    private void ShowNextSkill(int time, int disabledTime)
    {
        int next = FreePhase + 1;
        if (Owner.IsMainActor() && GetNextPhaseSkill()!.CanUseSkill(false))
        {
            SendButtonEvent(LOGICEVENT_TYPE.Skill_UpdatePhase, SlotId, next, time);
            SendButtonEvent(LOGICEVENT_TYPE.Skill_SetForbidTime, SlotId, disabledTime);
            NotifySkillJoystick(next);
        }
        RunPhaseQte(next);
    }

    private BattleSkill? FindSkillAtPhase(int phase) => (uint)phase < m_SkillList.Count ? m_SkillList[phase] : null;

    /// <summary>Sets the current skill and calculates the length of the combo window after it.</summary>
    private void SetCurrentSkill(BattleSkill skill)
    {
        m_ComboChecking = false;
        m_CurFreeSkill = skill;
        CastTargetPosition = m_CursorPosition;
        m_ComboJudgeTime = (int)(skill.AftCombDetectTime.nom + skill.GetPreCombDetectTime().nom);
        m_ComboPreInputTime = skill.GetComboDetectTime();
    }

    // Shows or hides a slot that contains only a QTE skill. Does nothing for other slots.
    private void SetQteOnlySlotVisible(bool isShow)
    {
        if (IsSingleQte())
            (Owner as BattleHero)?.SetSlotVisibleWithSlotId(SlotId, isShow, -1);
    }
}
