using Frameward.Game.Battle.Attributes;
using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.States;
using Frameward.Game.Config.Tables.Units;
using Frameward.Game.Shell.LuaHost;

namespace Frameward.Game.Battle.Units;

// Protections against juggling, repeated knockdowns and burst damage. A protection without data is disabled.
public partial class BattleActor
{
    private const string ExitUpProtectTimerName = "ExitUpProtectDelayTimer";
    private const int ExitUpProtectDelayMs = 3000, MaxStandHitGapMs = 3000;

    private bool m_IsCheckLyingProtect;
    private int m_LyingProtectHpSum;

    private bool m_IsCheckUpProtect;
    private bool m_IsAddDelayExitUpProtect;
    private int m_UpProtectHpSum;
    private int m_UpProtectHpChange;
    private TimerDelegate? _delayExitUpProtect;

    private bool m_IsStandProtect;
    private FFactor m_StandHurtLine = FFactor.zero;
    private int m_StandProtectTime;

    private enum ProtectMarker { Up = 0, Lying = 1, Stand = 2 }

    public ProtectType ProtectType { get; set; }
    public LyingProtectData? LyingProtectData { get; set; }
    public UpProtectData? UpProtectData { get; set; }
    public StandProtectData? StandProtectData { get; set; }

    /// <summary>Damage multiplier for hits on the airborne actor. 0 disables it, so that hits deal full damage.</summary>
    public FFactor StateProtectValue { get; set; } = FFactor.zero;

    // Attributes of the actor. Never null here, because all actors with protections have attributes.
    private BattleAttribute Attributes => UnitData.Attr!;

    private FFactor HpRatio => new(Attributes.HP, Attributes.GetMaxHp());

    /// <summary>Reads the actor's protections against juggling, repeated knockdowns and burst damage. By default, an actor has none.</summary>
    public virtual void InitProtectCheck()
    {
    }

    public virtual void ProtectCheck(int delta)
    {
        if (ProtectType == ProtectType.Pve)
            CheckPveProtect(delta);
        else if (ProtectType == ProtectType.Pvp)
            CheckPvpProtect(delta);
    }

    public override void OnHpChange(int value)
    {
        if (value >= 0 || ProtectType == ProtectType.None)
            return;

        bool isPvp = ProtectType == ProtectType.Pvp;
        if (m_IsCheckLyingProtect)
            m_LyingProtectHpSum += value;
        if (m_IsCheckUpProtect && (isPvp || !m_IsCheckLyingProtect))
            ReduceUpProtectBudget(value);
        if (!isPvp)
            return;

        if (m_IsStandProtect && IsAboveBirthY())
        {
            ExitStandProtect();
            return;
        }
        if (m_IsStandProtect && HpRatio <= m_StandHurtLine)
        {
            EscapeCombo(interruptSkill: true);
            ExitStandProtect();
        }
        UpdateHpRangeProtection();
    }

    /// <summary>Updates the protections when a bounce starts or ends. With the PvE rules, a bounce also resets the gravity rate.</summary>
    public override void OnBounce(bool isBounce)
    {
        if (ProtectType == ProtectType.None)
            return;
        if (ProtectType == ProtectType.Pve)
            base.OnBounce(isBounce);
        if (!isBounce)
        {
            SetIsCheckLyingProtect(false);
            return;
        }
        StartLyingProtect();
        if (ProtectType == ProtectType.Pve && m_IsCheckUpProtect)
            EndUpProtect();
    }

    /// <summary>Called after every hit on the actor. Starts, extends or ends the protection against long combos on a standing actor.</summary>
    public void OnActorHitCheck(int berforeHp)
    {
        if (ProtectType != ProtectType.Pvp)
            return;
        if (IsAboveBirthY())
            ExitStandProtect();
        else if (m_IsStandProtect)
            m_StandProtectTime = MaxStandHitGapMs;
        else if (StandProtectData != null && GetCurActionStateId() != ACTION_STATE.Lying)
            StartStandProtect(berforeHp, new FFactor(StandProtectData.hpPercent));
    }

    /// <summary>Returns the damage of a hit after the reduction for airborne actors.</summary>
    public long GetProtectDamageValue(long damage) =>
        ProtectType == ProtectType.Pvp && !StateProtectValue.IsZero && IsAboveBirthY() ? (StateProtectValue * damage).longValue : damage;

    public void SetIsCheckLyingProtect(bool enable) => SetProtectEnabled(ref m_IsCheckLyingProtect, enable, ProtectMarker.Lying);
    public void SetIsCheckUpProtect(bool enable) => SetProtectEnabled(ref m_IsCheckUpProtect, enable, ProtectMarker.Up);
    public void SetIsStandProtect(bool enable) => SetProtectEnabled(ref m_IsStandProtect, enable, ProtectMarker.Stand);

    public virtual void ClearLyingProtect()
    {
        SetIsCheckLyingProtect(false);
        m_LyingProtectHpSum = 0;
    }

    public virtual void ClearUpProtect()
    {
        DelayExitUpProtect([]);
        m_UpProtectHpSum = 0;
    }

    public void DelayExitUpProtect(ReadOnlySpan<EventArg> args)
    {
        EndUpProtect();
        CancelUpProtectExit();
    }

    public void ClearStandProtect() => SetIsStandProtect(false);
    public void ExitStandProtect() => SetIsStandProtect(false);

    /// <summary>Makes a monster stand up if it is playing dead.</summary>
    public void ExitLyingFakeDead()
    {
        if (ActionStateController.GetCurState() is LyingActionState lying && lying.GetCurLyingStatus() == LyingStatus.FakeDead)
            lying.EnterStatus(LyingStatus.Standup);
    }

    private void CheckPveProtect(int delta)
    {
        if (m_IsCheckLyingProtect)
        {
            CheckLyingProtect();
        }
        else if (!m_IsCheckUpProtect)
        {
            StartUpProtect();
            UpdateHardProtect(delta);
        }
        else if (IsAboveBirthY())
        {
            IncreaseGravity();
        }
        else
        {
            EndUpProtect();
        }
    }

    private void CheckPvpProtect(int delta)
    {
        if (m_IsCheckLyingProtect)
            CheckLyingProtect();

        // In PvP, the juggle protection only ends after the actor has been on the ground for some time.
        if (!m_IsCheckUpProtect)
        {
            StartUpProtect();
        }
        else if (IsAboveBirthY())
        {
            IncreaseGravity();
            CancelUpProtectExit();
        }
        else if (!m_IsAddDelayExitUpProtect)
        {
            m_IsAddDelayExitUpProtect = true;
            TimerController.AddTimer(ExitUpProtectTimerName, ExitUpProtectDelayMs, _delayExitUpProtect ??= DelayExitUpProtect);
        }

        UpdateHardProtect(delta);
        if (m_IsStandProtect && (IsAboveBirthY() || (m_StandProtectTime -= delta) <= 0))
            ExitStandProtect();
    }

    private void StartLyingProtect()
    {
        if (m_IsCheckLyingProtect || LyingProtectData == null)
            return;
        SetIsCheckLyingProtect(true);
        m_LyingProtectHpSum = GetMaxHpFraction(LyingProtectData.hpPercent);
        ShowProtectThreshold(ProtectMarker.Lying, m_LyingProtectHpSum);
    }

    private void CheckLyingProtect()
    {
        if (m_LyingProtectHpSum >= 1 || LyingProtectData is not { } data)
            return;
        SetIsCheckLyingProtect(false);
        AddSelfBuff(data.buffId);
        SetAgentCustomField(data.aiKey);
        switch (ActionStateController.GetCurState())
        {
            case FloatActionState:
                RecoverToBirthHeight(false);
                m_MoveSpeedX = m_MoveSpeedY = FFactor.zero;
                ActionStateController.EnterState(ACTION_STATE.Lying, [(int)LyingStateParam.GoToLyingPhase, (int)LyingStatus.Standup], true);
                break;
            case BeGrabbedActionState grabbed:
                grabbed.ForceRelease();
                break;
            case LyingActionState lying:
                lying.EnterStatus(LyingStatus.Standup);
                break;
        }
    }

    private void StartUpProtect()
    {
        if (UpProtectData is not { } data || !IsAboveBirthY() || IsHitGround || GetCurActionStateId() == ACTION_STATE.Air)
            return;
        SetIsCheckUpProtect(true);
        m_UpProtectHpSum = GetMaxHpFraction(data.hpPercent);
        m_UpProtectHpChange = GetMaxHpFraction(data.changePercent);
        CancelUpProtectExit();
        ShowProtectThreshold(ProtectMarker.Up, m_UpProtectHpSum);
    }

    private void ReduceUpProtectBudget(int value)
    {
        if (m_UpProtectHpSum >= 1)
        {
            m_UpProtectHpSum += value;
            if (m_UpProtectHpSum < 1)
                SetAgentCustomField(UpProtectData?.aiKey);
        }
        else if (m_UpProtectHpChange > 0)
        {
            m_UpProtectHpChange += value;
        }
    }

    private void IncreaseGravity()
    {
        if (m_UpProtectHpChange > 0 || UpProtectData is not { } data)
            return;
        m_UpProtectHpChange = GetMaxHpFraction(data.changePercent);
        MultipyCurGraviteRate(new FFactor(1000 + data.addPercent));
    }

    private void EndUpProtect()
    {
        SetIsCheckUpProtect(false);
        SetGraviteRate(true);
    }

    private void CancelUpProtectExit()
    {
        if (m_IsAddDelayExitUpProtect)
            TimerController.Destroy(ExitUpProtectTimerName);
        m_IsAddDelayExitUpProtect = false;
    }

    private void StartStandProtect(int previousHp, FFactor fraction)
    {
        var hpRatio = HpRatio;
        if (hpRatio < fraction)
            return;
        m_StandHurtLine = new FFactor(previousHp, Attributes.GetMaxHp()) - fraction;
        if (hpRatio <= m_StandHurtLine && Attributes.HP >= 1)
        {
            EscapeCombo(interruptSkill: false);
            return;
        }
        SetIsStandProtect(true);
        m_StandProtectTime = MaxStandHitGapMs;
        if (m_StandHurtLine.single > 0)
            GameLuaBridge.SetBattleViewProtectSign(EntityIndex, (int)ProtectMarker.Stand, true, m_StandHurtLine.single);
    }

    private void EscapeCombo(bool interruptSkill)
    {
        AddSelfBuff(StandProtectData?.buffId ?? 0);
        if (interruptSkill)
            SkillController.ForceBreak();
        if (IsAlive())
            ActionStateController.EnterState(ACTION_STATE.Fall, [(int)FallStateParam.EnterLyingStand], true);
    }

    private int GetMaxHpFraction(int thousandths) => (new FFactor(thousandths) * Attributes.GetMaxHp()).integer;

    private void SetAgentCustomField(string? aiKey)
    {
        if (!string.IsNullOrEmpty(aiKey))
            Agent?.Action_SetCustomField(aiKey, 1);
    }

    /// <summary>Marks the HP threshold of a protection on the hero's HP bar.</summary>
    private void ShowProtectThreshold(ProtectMarker marker, int hpBudget)
    {
        if (ProtectType == ProtectType.Pvp && Attributes.HP > hpBudget)
            GameLuaBridge.SetBattleViewProtectSign(EntityIndex, (int)marker, true, (Attributes.HP - hpBudget) / (float)Attributes.GetMaxHp());
    }

    private void SetProtectEnabled(ref bool isProtectEnabled, bool enable, ProtectMarker marker)
    {
        isProtectEnabled = enable;
        if (!enable && ClientPlayer.IsPvp)
            GameLuaBridge.SetBattleViewProtectSign(EntityIndex, (int)marker, false, 0);
    }

    /// <summary>Reads the protections from the configuration of a job or monster.</summary>
    protected void ReadProtectionConfigs(LyingProtect? lying, UpProtect? up, HardProtect? hard, StandProtect? stand, HpProtect[]? bands)
    {
        if (lying != null)
            LyingProtectData = new(lying.hpPercent, lying.buffId, lying.aiKey);
        if (up != null)
            UpProtectData = new(up.hpPercent, up.changePercent, up.addPercent, up.aiKey);
        if (hard != null)
            HardProtectData = new(hard.enterTime, hard.exitTime, hard.changeTime, hard.hardValue, hard.aiKey);
        if (stand != null)
            StandProtectData = new(stand.hpPercent, stand.buffId, stand.aiKey);
        if (bands != null)
            HpProtectDatas = Array.ConvertAll(bands, band => new HpProtectData(band.hpPercent, band.damageReduction));
    }
}
