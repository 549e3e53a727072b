using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Skills.Elements;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Heroes;

namespace Frameward.Game.Battle.Skills;

/// <summary>One skill button of an actor: a chain of skills that press after press casts, and that cools down as a whole.</summary>
/// <remarks>A slot is idle, runs a phase, holds the window for the next phase open, or cools down.</remarks>
public sealed partial class BattleComboSkill
{
    private const int IdlePhase = -1;

    private readonly List<BattleSkill> m_SkillList = [];

    // The window for the next phase, in ms: its length, the time that the button is told, and how much of it has passed.
    private int m_ComboJudgeTime;
    private int m_ComboPreInputTime;
    private int m_ComboCheckPastTime;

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

    /// <summary>The phase cast last; -1 while the slot is idle or cools down.</summary>
    public int FreePhase { get; private set; } = IdlePhase;

    /// <summary>The window for the next phase is open.</summary>
    public bool m_ComboChecking { get; private set; }

    /// <summary>The skill cast last: that of a phase, or its QTE target.</summary>
    public BattleSkill? m_CurFreeSkill { get; private set; }

    /// <summary>The hero takes the button for held: on every client, and later than its player.</summary>
    public bool IsPressing { get; private set; }

    /// <summary>Where the button was dragged last, in degrees.</summary>
    public int DragAngle { get; private set; }

    // The battle goes by the flags of the same names on the skill.
    public bool IsHaloState { get; private set; }
    public bool IsCounterState { get; private set; }
    public bool IsBeCountered { get; private set; }

    private bool HasNextPhase => FreePhase >= 0 && FreePhase < m_SkillList.Count - 1;

    public int GetSkillCount() => m_SkillList.Count;
    public List<BattleSkill> GetAllSkills() => m_SkillList;

    public bool IsSingle() => m_SkillList.Count == 1;
    public bool IsSingleQte() => m_SkillList is [{ IsQteSkill: true }];
    public bool IsQteMode() => m_SkillList is [var only] && (only.IsQteSource() || only.IsQteTarget());
    public bool IsCurPhaseQte() => FreePhase != IdlePhase && IsQteMode();

    /// <summary>The slot keeps its cooldown through the death of its hero.</summary>
    public bool IsDeadNotRefreshCD() => m_CurFreeSkill?.RealSkillConfig is { notRefreshCD: true };

    public int GetNextPhase() => FreePhase + 1;
    public BattleSkill? GetCurPhaseSkill() => FindSkillAtPhase(FreePhase);
    public BattleSkill? GetNextPhaseSkill() => FindSkillAtPhase(FreePhase + 1);
    public int GetNextPhaseId() => GetNextPhaseSkill()?.RealSkillId ?? -1;
    public int GetFirstSkillId() => FindSkillAtPhase(0)?.RealSkillId ?? -1;

    /// <summary>The follow-up that waits or was cast last. A script decides when it may be cast.</summary>
    public BattleSkill? FollowUp => m_CurFreeSkill switch
    {
        { IsQteSkill: true } followUp => followUp,
        { IsInQtePhase: true } source => source.m_QteTargetSkill,
        _ => null,
    };

    /// <summary>What the button casts in a phase: its skill or, while that shows its QTE, the QTE target.</summary>
    public BattleSkill? GetSkillByPhase(int phase)
    {
        var skill = FindSkillAtPhase(phase);
        return skill is { IsInQtePhase: true, m_QteTargetSkill: { } target } ? target : skill;
    }

    public SkillActionJoystickData? GetJoystickDataByPhase(int phase) => GetSkillByPhase(phase)?.m_JoystickData;

    public BattleSkill? GetSkillByHash(int hash)
    {
        foreach (var skill in m_SkillList)
            if (skill.m_HashCode == hash)
                return skill;
        return null;
    }

    /// <summary>The first skill or QTE target whose base or real row has that id, or that initial id.</summary>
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

    public bool HasInitialSkill(int skillInitialId)
    {
        foreach (var skill in m_SkillList)
            if (skill.RealSkillConfig?.initialId == skillInitialId)
                return true;
        return false;
    }

    /// <summary>A follow-up that was offered during the cooldown need not wait for its end.</summary>
    public bool CanUseSkill(int baseSkillId) =>
        (!m_IsCoolDown || FreePhase != IdlePhase && FollowUp is { IsQteEnableFree: true })
            && (FreePhase < 0 || m_ComboChecking || Owner.SkillController.CanBreakAndEnterCombo(baseSkillId));

    /// <summary>Casts the next phase; past the last one, nothing.</summary>
    public void Free() => FindSkillAtPhase(GoNextPhase())?.Free(FreePhase);

    /// <summary>Casts the QTE target of the present phase.</summary>
    public void FreeQte()
    {
        if ((m_CurFreeSkill is { IsQteSkill: true } ? m_CurFreeSkill : m_CurFreeSkill?.m_QteTargetSkill) is not { } qte)
            return;
        SetCurrentSkill(qte);
        qte.Free(FreePhase);
    }

    /// <summary>Goes on to the next phase if there is one, and answers its number either way.</summary>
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

    /// <summary>The follow-up of a phase is offered without a cast of that phase, whatever the slot has done last.</summary>
    internal void SetPhaseForFollowUp(BattleSkill source)
    {
        int phase = m_SkillList.IndexOf(source);
        if (phase < 0)
            return;
        FreePhase = phase;
        SetCurrentSkill(source);
        NotifySkillJoystick(phase);
    }

    /// <summary>Opens the window for the next phase.</summary>
    public void RefreshComboPhase()
    {
        if (!HasNextPhase || m_IsCoolDown)
            return;
        m_ComboChecking = true;
        m_ComboCheckPastTime = 0;
    }

    /// <summary>The cast is over, whatever has ended it: a chain that has heard of no end waits for its next phase, or cools down after its last.</summary>
    internal void OnCastEnded()
    {
        if (FreePhase == IdlePhase || m_ComboChecking)
            return;
        if (HasNextPhase)
            RefreshComboPhase();
        else if (m_CurFreeSkill is not { IsWaitingForFollowUp: true })
            StartCoolDown(0);
    }

    /// <summary>
    /// A follow-up that came without a cast has brought the chain to a phase that nobody has cast, and
    /// that would wait for its own. Any other leaves the next phase its time.
    /// </summary>
    internal void OnFollowUpEnded()
    {
        TryEnterCoolDown(FreePhase, 0);
        var player = Owner.SkillController;
        bool isReplaced = player.CurFreeComboSkill != this;
        if (m_IsCoolDown || isReplaced && !m_ComboChecking && GetCurPhaseSkill() is { CanEnterCoolDown: false })
            StartCoolDown(0);
        else if (isReplaced || !player.IsPlaySkillAction() && !player.IsInSkillState())
            OnCastEnded();
    }

    /// <summary>The running phase takes input from now on: the button turns to the next one.</summary>
    public void EnterEnableInput()
    {
        if (!HasNextPhase)
            return;
        int next = FreePhase + 1;
        if (Owner.IsMainActor())
        {
            SendButtonEvent(LOGICEVENT_TYPE.Skill_UpdatePhase, SlotId, next, m_ComboPreInputTime);
            SendButtonEvent(LOGICEVENT_TYPE.Skill_SetForbidTime, SlotId, m_CurFreeSkill?.GetStopInputTime(false) ?? 0);
            NotifySkillJoystick(next);
        }
        RunPhaseQte(next);
    }

    /// <summary>Does nothing: the skill player buffers early presses itself.</summary>
    public void EnterPreInputDetect()
    {
    }

    /// <summary>Tells the button of a combo within one skill; phase counts the follow-up timelines played so far.</summary>
    public void UpdateSingleSkillComboPhase(int phase, int time) => SendButtonEvent(LOGICEVENT_TYPE.UpdateSkillActionComboPhase, SlotId, phase + 1, time);

    public void StopQteCheck()
    {
        foreach (var skill in m_SkillList)
            GetQteSkill(skill)?.StopQteCheck();
    }

    /// <summary>Lets the QTE of one phase, and no other, watch for its chance.</summary>
    public void RunPhaseQte(int phase)
    {
        StopQteCheck();
        GetQteSkill(GetSkillByPhase(phase))?.StartQteCheck();
    }

    public void ShowQteSkill(int skillId)
    {
        SendButtonEvent(LOGICEVENT_TYPE.Skill_ShowQte, SlotId, skillId, 0);
        SendButtonEvent(LOGICEVENT_TYPE.Skill_CDFinish, SlotId);
        SetSingleQteVisible(true);
    }

    public void HideQteSkill(int skillId) => SetSingleQteVisible(false);

    public void OnPressDown() => IsPressing = true;
    public void OnDrag(int angle) => DragAngle = angle;

    public void OnPressUp(int angle)
    {
        DragAngle = angle;
        IsPressing = false;
        HideCursor();
    }

    public void SetHaloState(bool isHalo) => IsHaloState = isHalo;
    public void SetCounterState(bool isCounter) => IsCounterState = isCounter;

    public void SetBeCountered(bool isCountered)
    {
        IsBeCountered = isCountered;
        GameLog.LogError("目标切换反制状态");
    }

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
            StartCoolDown(0);
        else
            EndChain();
    }

    public void OnBreakChargeSkill()
    {
        m_CurFreeSkill?.OnBreakChargeSkill();
        if (m_CurFreeSkill is { IsQteSkill: false })
            StartCoolDown(0);
    }

    public void OnBreakJoystickSkill()
    {
        m_CurFreeSkill?.OnBreakJoystickSkill();
        if (m_CurFreeSkill is { IsQteSkill: false })
            StartCoolDown(0);
    }

    /// <summary>Makes the slot as it was when the battle began.</summary>
    public void Reset()
    {
        m_IsCoolDown = IsPressing = false;
        m_HasCoolTime = m_ComboJudgeTime = m_ComboPreInputTime = m_ComboCheckPastTime = 0;
        EndChain();
        foreach (var skill in m_SkillList)
            skill.ResetSkill(true);
        StopQteCheck();
        if (m_SkillList.Count > 0)
            NotifyButtonOfFirstPhase();
        NotifyButtonReady(true);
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
        _hasCursor = false;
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
            NotifyButtonOfFirstPhase();
    }

    /// <summary>The only way back to idle: a follow-up that nobody offers any more would keep its skill from being cast.</summary>
    private void EndChain()
    {
        FreePhase = IdlePhase;
        m_ComboChecking = false;
        foreach (var skill in m_SkillList)
            skill.LeaveQtePhase();
    }

    private BattleSkill? FindSkillAtPhase(int phase) => (uint)phase < m_SkillList.Count ? m_SkillList[phase] : null;

    /// <summary>Makes a skill the one that runs, and measures the window that will follow it.</summary>
    private void SetCurrentSkill(BattleSkill skill)
    {
        m_ComboChecking = false;
        m_CurFreeSkill = skill;
        CastTargetPosition = m_CursorPosition;
        m_ComboJudgeTime = (int)(skill.AftCombDetectTime.nom + skill.GetPreCombDetectTime().nom);
        m_ComboPreInputTime = skill.GetComboDetectTime();
    }

    // A slot that holds nothing but a QTE has a button only while the QTE shows.
    private void SetSingleQteVisible(bool isShow)
    {
        if (IsSingleQte())
            (Owner as BattleHero)?.SetSlotVisibleWithSlotId(SlotId, isShow, -1);
    }
}
