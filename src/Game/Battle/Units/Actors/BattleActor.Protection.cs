using Frameward.Game.Battle.Attributes;
using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.States;
using Frameward.Game.Config.Tables.Units;
using Frameward.Game.Shell.LuaHost;

namespace Frameward.Game.Battle.Units;

// Protection against long combos in the air and on the ground.
public partial class BattleActor
{
    private const string JuggleProtectionEndTimerName = "ExitUpProtectDelayTimer";
    private const int JuggleProtectionEndDelayMs = 3000, MaxStandingHitIntervalMs = 3000;

    private bool m_IsCheckLyingProtect;
    private int m_LyingProtectHpSum;

    private bool m_IsCheckUpProtect;
    private bool m_IsAddDelayExitUpProtect;
    /// <summary>The HP that the actor can still lose before m_UpProtectHpChange starts to count down.</summary>
    private int m_UpProtectHpSum;
    /// <summary>The HP that the actor can still lose before its gravity increases. Only counts down after m_UpProtectHpSum is used up.</summary>
    private int m_UpProtectHpChange;
    private TimerDelegate? _endJuggleProtection;

    private bool m_IsStandProtect;
    private FFactor m_StandHurtLine = FFactor.zero;
    private int m_StandProtectTime;

    private enum ComboProtectionKind { Juggle = 0, Knockdown = 1, Standing = 2 }

    public ProtectType ProtectType { get; set; }
    public LyingProtectData? LyingProtectData { get; set; }
    public UpProtectData? UpProtectData { get; set; }
    public StandProtectData? StandProtectData { get; set; }

    /// <summary>Multiplier for the damage that a hero takes while airborne in PvP battles. A value of 0 disables the multiplier.</summary>
    public FFactor StateProtectValue { get; set; } = FFactor.zero;

    // The actor's attributes. Never null here, because every actor with hit protection has attributes.
    private BattleAttribute Attributes => UnitData.Attr!;

    private FFactor HpRatio => new(Attributes.HP, Attributes.GetMaxHp());

    /// <summary>Initializes the actor's protection against juggling, repeated knockdowns and burst damage. The base implementation does nothing.</summary>
    public virtual void InitProtectCheck()
    {
    }

    public virtual void ProtectCheck(int delta)
    {
        if (ProtectType == ProtectType.Pve)
            UpdateComboProtectionInPve(delta);
        else if (ProtectType == ProtectType.Pvp)
            UpdateComboProtectionInPvp(delta);
    }

    public override void OnHpChange(int value)
    {
        if (value >= 0 || ProtectType == ProtectType.None)
            return;

        bool isPvp = ProtectType == ProtectType.Pvp;
        if (m_IsCheckLyingProtect && !IsFakeDead)
            m_LyingProtectHpSum += value;
        if (m_IsCheckUpProtect && (isPvp || !m_IsCheckLyingProtect))
            ApplyHpChangeToJuggleProtection(value);
        if (!isPvp)
            return;

        if (m_IsStandProtect && IsAboveBirthY())
            ExitStandProtect();
        else
            UpdateHpBasedDamageReduction();
    }

    /// <summary>Starts the knockdown protection when a launched actor first lands. Ends it when the actor is idle again or is slammed to the ground.</summary>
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
        StartKnockdownProtection();
        if (ProtectType == ProtectType.Pve && m_IsCheckUpProtect)
            EndJuggleProtection();
    }

    /// <summary>Updates the protection against long ground combos after a hit on the actor.</summary>
    public void OnActorHitCheck(int berforeHp)
    {
        if (ProtectType != ProtectType.Pvp)
            return;
        if (IsAboveBirthY())
            ExitStandProtect();
        else if (m_IsStandProtect && HpRatio <= m_StandHurtLine)
            TriggerStandingComboProtection();
        else if (m_IsStandProtect)
            m_StandProtectTime = MaxStandingHitIntervalMs;
        else if (StandProtectData != null && GetCurActionStateId() != ACTION_STATE.Lying)
            StartOrTriggerStandingComboProtection(berforeHp, new FFactor(StandProtectData.hpPercent));
    }

    /// <summary>Returns the damage of a hit after applying the damage reduction for airborne actors.</summary>
    public long GetProtectDamageValue(long damage) =>
        ProtectType == ProtectType.Pvp && !StateProtectValue.IsZero && IsAboveBirthY() ? (StateProtectValue * damage).longValue : damage;

    public void SetIsCheckLyingProtect(bool enable) => SetProtectionEnabled(ref m_IsCheckLyingProtect, enable, ComboProtectionKind.Knockdown);
    public void SetIsCheckUpProtect(bool enable) => SetProtectionEnabled(ref m_IsCheckUpProtect, enable, ComboProtectionKind.Juggle);
    public void SetIsStandProtect(bool enable) => SetProtectionEnabled(ref m_IsStandProtect, enable, ComboProtectionKind.Standing);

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
        EndJuggleProtection();
        CancelJuggleProtectionEndTimer();
    }

    public void ClearStandProtect() => SetIsStandProtect(false);
    public void ExitStandProtect() => SetIsStandProtect(false);

    /// <summary>Makes a monster stand up if it is playing dead. Call SetFakeDead(false) first, or the monster lies down again.</summary>
    public void ExitLyingFakeDead()
    {
        if (ActionStateController.GetCurState() is LyingActionState lying && lying.GetCurLyingStatus() == LyingStatus.FakeDead)
            lying.EnterStatus(LyingStatus.Standup);
    }

    private void UpdateComboProtectionInPve(int delta)
    {
        if (m_IsCheckLyingProtect)
        {
            TriggerKnockdownProtectionIfThresholdReached();
        }
        else if (!m_IsCheckUpProtect)
        {
            StartJuggleProtectionIfAirborne();
            UpdateHitStunProtection(delta);
        }
        else if (IsAboveBirthY())
        {
            IncreaseGravityIfJuggleDamageLimitReached();
        }
        else
        {
            EndJuggleProtection();
        }
    }

    private void UpdateComboProtectionInPvp(int delta)
    {
        if (m_IsCheckLyingProtect)
            TriggerKnockdownProtectionIfThresholdReached();

        // In PvP, the juggle protection only ends after the actor has been on the ground for some time.
        if (!m_IsCheckUpProtect)
        {
            StartJuggleProtectionIfAirborne();
        }
        else if (IsAboveBirthY())
        {
            IncreaseGravityIfJuggleDamageLimitReached();
            CancelJuggleProtectionEndTimer();
        }
        else if (!m_IsAddDelayExitUpProtect)
        {
            m_IsAddDelayExitUpProtect = true;
            TimerController.AddTimer(JuggleProtectionEndTimerName, JuggleProtectionEndDelayMs, _endJuggleProtection ??= DelayExitUpProtect);
        }

        UpdateHitStunProtection(delta);
        if (m_IsStandProtect && (IsAboveBirthY() || (m_StandProtectTime -= delta) <= 0))
            ExitStandProtect();
    }

    private void StartKnockdownProtection()
    {
        if (m_IsCheckLyingProtect || LyingProtectData == null)
            return;
        SetIsCheckLyingProtect(true);
        m_LyingProtectHpSum = GetFractionOfMaxHp(LyingProtectData.hpPercent);
        ShowProtectionThreshold(ComboProtectionKind.Knockdown, m_LyingProtectHpSum);
    }

    private void TriggerKnockdownProtectionIfThresholdReached()
    {
        // A battle script decides when a monster that plays dead gets up.
        if (m_LyingProtectHpSum >= 1 || IsFakeDead || LyingProtectData is not { } data)
            return;
        SetIsCheckLyingProtect(false);
        AddSelfBuff(data.buffId);
        SetAgentFlag(data.aiKey);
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

    private void StartJuggleProtectionIfAirborne()
    {
        if (UpProtectData is not { } data || !IsAboveBirthY() || IsHitGround || GetCurActionStateId() == ACTION_STATE.Air)
            return;
        SetIsCheckUpProtect(true);
        m_UpProtectHpSum = GetFractionOfMaxHp(data.hpPercent);
        m_UpProtectHpChange = GetFractionOfMaxHp(data.changePercent);
        CancelJuggleProtectionEndTimer();
        ShowProtectionThreshold(ComboProtectionKind.Juggle, m_UpProtectHpSum);
    }

    private void ApplyHpChangeToJuggleProtection(int value)
    {
        if (m_UpProtectHpSum >= 1)
        {
            m_UpProtectHpSum += value;
            if (m_UpProtectHpSum < 1)
                SetAgentFlag(UpProtectData?.aiKey);
        }
        else if (m_UpProtectHpChange > 0)
        {
            m_UpProtectHpChange += value;
        }
    }

    private void IncreaseGravityIfJuggleDamageLimitReached()
    {
        if (m_UpProtectHpChange > 0 || UpProtectData is not { } data)
            return;
        m_UpProtectHpChange = GetFractionOfMaxHp(data.changePercent);
        MultipyCurGraviteRate(new FFactor(1000 + data.addPercent));
    }

    private void EndJuggleProtection()
    {
        SetIsCheckUpProtect(false);
        SetGraviteRate(true);
    }

    private void CancelJuggleProtectionEndTimer()
    {
        if (m_IsAddDelayExitUpProtect)
            TimerController.Destroy(JuggleProtectionEndTimerName);
        m_IsAddDelayExitUpProtect = false;
    }

    private void StartOrTriggerStandingComboProtection(int previousHp, FFactor fraction)
    {
        var hpRatio = HpRatio;
        if (hpRatio < fraction)
            return;
        m_StandHurtLine = new FFactor(previousHp, Attributes.GetMaxHp()) - fraction;
        if (hpRatio <= m_StandHurtLine && Attributes.HP >= 1)
        {
            TriggerStandingComboProtection();
            return;
        }
        SetIsStandProtect(true);
        m_StandProtectTime = MaxStandingHitIntervalMs;
        if (m_StandHurtLine.single > 0)
            GameLuaBridge.SetBattleViewProtectSign(EntityIndex, (int)ComboProtectionKind.Standing, true, m_StandHurtLine.single);
    }

    /// <summary>Lets the actor break out of a combo: it gets a buff, falls backwards and immediately stands up again.</summary>
    private void TriggerStandingComboProtection()
    {
        ExitStandProtect();
        AddSelfBuff(StandProtectData?.buffId ?? 0);
        SkillController.ForceBreak();
        ClearMoveSpeed(); // the hit may have launched the actor
        if (IsAlive())
            ActionStateController.EnterState(ACTION_STATE.Fall, [(int)FallStateParam.EnterLyingStand], true);
    }

    private int GetFractionOfMaxHp(int thousandths) => (new FFactor(thousandths) * Attributes.GetMaxHp()).integer;

    private void SetAgentFlag(string? aiKey)
    {
        if (!string.IsNullOrEmpty(aiKey))
            Agent?.Action_SetCustomField(aiKey, 1);
    }

    /// <summary>Marks the HP threshold of a protection effect on the hero's HP bar.</summary>
    private void ShowProtectionThreshold(ComboProtectionKind marker, int hpBudget)
    {
        if (ProtectType == ProtectType.Pvp && Attributes.HP > hpBudget)
            GameLuaBridge.SetBattleViewProtectSign(EntityIndex, (int)marker, true, (Attributes.HP - hpBudget) / (float)Attributes.GetMaxHp());
    }

    private void SetProtectionEnabled(ref bool isProtectEnabled, bool enable, ComboProtectionKind marker)
    {
        isProtectEnabled = enable;
        if (!enable && ClientPlayer.IsPvp)
            GameLuaBridge.SetBattleViewProtectSign(EntityIndex, (int)marker, false, 0);
    }

    /// <summary>Reads the hit protection settings from the configuration of a character class (job) or monster.</summary>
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
