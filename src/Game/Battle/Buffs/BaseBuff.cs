using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Scene.Snapshot;
using Frameward.Game.Battle.Units;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Battle.Buffs;

/// <summary>A buff or debuff on an actor.</summary>
/// <remarks>
/// Its timer keeps running while a conflicting buff disables it. Buffs are pooled, so <see cref="Create"/> and <see cref="OnCreate"/> must set every field. Do
/// not keep a reference to a buff across logic steps. Store its hash instead.
/// </remarks>
public partial class BaseBuff
{
    private BUFF_STATE_TYPE m_State;
    private bool _isRemoved;
    private BaseBuff? _sourceAura;
    private int _sourceAuraHash;

    /// <summary>The unique id of the buff. Newer buffs have higher values.</summary>
    public int m_HashCode { get; private set; }

    public BuffControl control { get; private set; } = null!;
    public BuffConfig config { get; private set; } = null!;
    public BattleActor caster { get; private set; } = null!;

    /// <summary>The actor that has the buff.</summary>
    public BattleActor victim { get; private set; } = null!;

    public BuffModifiers ExtraArgs { get; private set; }
    public BUFF_TYPE buffType { get; private set; }
    public int subType => config.subType;
    public int configId => config.id;
    /// <summary>The only skill that adds buffs with this configuration, or 0 if the configuration is not specific to a skill.</summary>
    public int skillId => config.skillId;
    /// <summary>Whether the buff is beneficial or harmful.</summary>
    public BUFF_CATEGORY Category => (BUFF_CATEGORY)config.category;
    /// <summary>The actors that an aura affects. Other buffs ignore this value.</summary>
    public BUFF_TARGET_TYPE targetType => (BUFF_TARGET_TYPE)config.target;
    /// <summary>Unused. This setting has no effect.</summary>
    public bool IsSingle => config.isSingle;
    /// <summary>Unused. The configured shape of an aura. All auras are circular.</summary>
    public BUFF_RANGE rangeType => (BUFF_RANGE)config.range;
    /// <summary>Unused. Auras affect all valid targets in range.</summary>
    public BUFF_SELECTTARGET selectMode => (BUFF_SELECTTARGET)config.selection;
    /// <summary>Unused. The radius of the buff's area in tenths of a metre.</summary>
    public float radius => config.radius / 1000f;
    /// <summary>Unused, because all auras are circular.</summary>
    public Vec2 size => config.size is { } configSize ? new Vec2(configSize.x / 1000f, configSize.y / 1000f) : Vec2.Zero;
    public bool IsDeadWithCaster => config.isDeadWithCaster;
    public bool IsHalo => this is HaloBuff;

    /// <summary>The skill that added the buff.</summary>
    public int AddSkillId { get; set; }
    /// <summary>The base id of the skill that added the buff. All levels of a skill have the same base id.</summary>
    public int AddSkillInitId { get; set; }

    /// <summary>The total duration in ms.</summary>
    public int duration { get; set; }
    /// <summary>The elapsed time in ms.</summary>
    public int runTime { get; set; }
    /// <summary>The time until the next heartbeat in ms.</summary>
    public int heartInterval { get; private set; }
    public bool isHeartbeat { get; private set; }
    public int TimeLeft => duration - runTime;

    /// <summary>The number of stacks beyond the first, or 0 if the buff has a single stack.</summary>
    public int overlayNum { get; private set; }

    /// <summary>A value whose meaning depends on the buff type. For some buff types, each stack adds to it.</summary>
    public int IntValue { get; protected set; }

    public BUFF_STATE_TYPE State => m_State;
    public bool IsReady => m_State == BUFF_STATE_TYPE.READY;
    public bool IsRunning => m_State == BUFF_STATE_TYPE.RUNNING;
    public bool IsDead => m_State == BUFF_STATE_TYPE.DEAD;

    /// <summary>Whether the buff is enabled. May remain true after the buff has ended, until the buff is removed.</summary>
    public bool IsEnable { get; private set; }

    public bool IsActive => IsEnable && IsRunning;
    public bool IsPandoraOpen { get; private set; }

    /// <summary>Handles of the battle scripts that the buff has started. ClosePandoraByUid releases a handle.</summary>
    public List<int> PandoraUidList { get; } = [];

    /// <summary>The aura that added the buff, or null if there is none or it has been removed.</summary>
    public BaseBuff? HaloBase
    {
        get => _sourceAura is { _isRemoved: false } && _sourceAura.m_HashCode == _sourceAuraHash ? _sourceAura : null;
        set => (_sourceAura, _sourceAuraHash) = (value, value?.m_HashCode ?? 0);
    }

    /// <summary>
    /// The id of the aura that originally caused this buff, possibly through other auras. If no aura caused the buff, this is the buff's own id.
    /// </summary>
    internal int RootAuraHash { get; set; }

    public override int GetHashCode() => m_HashCode;

    internal void Create(BuffControl control, BuffConfig config, int time, BattleActor caster, BattleActor victim, in BuffModifiers args)
    {
        BattleHelper.GenerateGameHash(ref BattleHashDefine.BuffHash);
        m_HashCode = RootAuraHash = BattleHashDefine.BuffHash;
        _isRemoved = false;
        this.control = control;
        this.config = config;
        this.caster = caster;
        this.victim = victim;
        ExtraArgs = args;
        buffType = (BUFF_TYPE)config.buffType;
        AddSkillId = AddSkillInitId = overlayNum = 0;
        duration = time;
        IntValue = config.intValue;
        heartInterval = BuffsConfig.GetHeartInterval(config);
        isHeartbeat = heartInterval > 0;
        InitAttributeChanges();
        InitDamage();
        Init();
        OnCreate();
    }

    /// <summary>Resets the elapsed time and the state of a newly created buff.</summary>
    public void Init()
    {
        runTime = 0;
        m_State = BUFF_STATE_TYPE.READY;
        OnInit();
    }

    public void SetRunning() => m_State = BUFF_STATE_TYPE.RUNNING;

    public void Start(bool isEnable)
    {
        if (victim.IsDead())
            return;
        SetRunning();
        InitEffect();
        BuffEnable(isEnable);
        if (config.isStartHeart && IsActive)
            HeartbeatLogic(0);
    }

    public virtual void Update(int delta)
    {
        if (!IsRunning)
            return;
        OnUpdate(delta);
        if (config.cycleType == (int)BUFFCYCLE_TYPE.Time)
        {
            runTime += delta;
            if (runTime > duration)
            {
                Timeout();
                return;
            }
            StartIconBlinkingIfExpiring(TimeLeft + delta, TimeLeft);
        }
        if (isHeartbeat)
            CheckHeartbeat(delta);
    }

    public void BuffEnable(bool isEnable)
    {
        if (isEnable == IsEnable || _isRemoved)
            return;
        IsEnable = isEnable;
        OnEnableChange();
    }

    public void SetEnable(bool isEnable) => BuffEnable(isEnable);

    public bool HasAbilityConstraint(UNIT_ABILITY_TYPE ability) => BattleHelper.GetArrayIndex(config.limitAbilitiys, (int)ability) >= 0;

    public void ClearRuntime() => runTime = 0;

    /// <summary>Sets a new duration, reduced by the owner's resistance.</summary>
    public void SetBuffTime(int time)
    {
        int previousDuration = duration;
        duration = victim.UnitData.Attr!.GetBuffDefTime(buffType, time);
        StopIconBlinkingIfExtended(previousDuration, duration);
        if (IsEnable)
            ShowViewBuff(config, duration);
    }

    public bool IsMaxOverlay() => config.overlayLimit >= 1 && overlayNum >= config.overlayLimit - 1;

    public void OverlayOnce()
    {
        overlayNum++;
        if (BuffControl.IsEquipBuff(buffType))
            AddIcon(1);
        AddViewBuffCount();
    }

    public virtual void AddBuffIntValue(int value) => IntValue += value;

    /// <summary>Called when the owner survives a hit, which may also have healed it.</summary>
    public virtual void OnBehit(BattleUnit? caster, bool isDamage)
    {
    }

    /// <summary>Ends the buff and plays its end effect. Also called when the skill that added the buff removes it early.</summary>
    public void Timeout()
    {
        OnTimeout();
        PlayEndEffect(true);
        SetDead(false);
    }

    public void ForceFinish() => SetDead(false);

    /// <summary>
    /// Ends the buff. If immedDisable is true, the effects of the buff are removed immediately. Otherwise, they are removed in the owner's next logic step.
    /// </summary>
    public void SetDead(bool immedDisable)
    {
        if (IsDead && !immedDisable)
            return;
        m_State = BUFF_STATE_TYPE.DEAD;
        OnDead(immedDisable);
    }

    /// <summary>Called after the buff has been removed from its owner's list, before it is returned to the pool.</summary>
    public virtual void OnRemoved()
    {
        BuffEnable(false);
        _isRemoved = true;
        HaloBase = null;
        ReleaseEffects();
        ClearAttributeChangeLists();
        BuffPool.Release(this);
    }

    /// <summary>Returns the state of the buff for the checksum that detects differences between clients.</summary>
    public BuffSyncData GetSyncData() => new()
    {
        cbs = m_State,
        bt = buffType,
        st = subType,
        cId = configId,
        dur = duration,
        rt = runTime,
        hi = heartInterval,
        ih = isHeartbeat,
        tl = TimeLeft,
        sId = skillId,
    };

    /// <summary>Override this to initialize the fields of a derived class.</summary>
    protected virtual void OnCreate()
    {
    }

    protected virtual void OnInit() => AddMechanicIcon();

    protected virtual void OnUpdate(int delta)
    {
    }

    /// <summary>Runs the periodic logic once for each elapsed interval. Excess time counts towards the next interval.</summary>
    protected virtual void CheckHeartbeat(int delta)
    {
        heartInterval -= delta;
        while (heartInterval < 1)
        {
            int interval = BuffsConfig.GetHeartInterval(config);
            heartInterval += interval;
            HeartbeatLogic(interval);
        }
    }

    protected virtual void HeartbeatLogic(int delta)
    {
        if (IsEnable)
            PlayTickEffect();
    }

    /// <summary>Called when the duration has elapsed, or when the skill that added the buff removes it early.</summary>
    protected virtual void OnTimeout()
    {
    }

    protected virtual void OnDead(bool immedDisable)
    {
        HideMechanicIcon();
        if (immedDisable)
            BuffEnable(false);
    }

    protected virtual void OnEnable()
    {
        control.OnBuffEnable(this);
        PlayEffect();
        SetAffectedAbilitiesEnabled(false);
        PlayShaderEffect(true);
        OpenPandora();
        if (!IsEnable) // a script has disabled the buff
            return;
        EnableProps();
        AddIcon(IconStackCount);
        ShowBuffTipFont();
        ShowViewBuff(config, duration);
        ShowViewBuffCount(config);
        SendBuffEvent(BATTLE_UNIT_EVENT.OnBuffEnable);
        control.HandleBuffHaloBaseLogic(this, true);
        SetMechanicIconEnabled(true);
    }

    protected virtual void OnDisable()
    {
        SetAffectedAbilitiesEnabled(true);
        HideEffect();
        PlayShaderEffect(false);
        ClosePandora();
        RecoverProps();
        RemoveIcons();
        RemoveBattleViewBuff(configId);
        SendBuffEvent(BATTLE_UNIT_EVENT.OnBuffDisable);
        control.OnBuffDisable(this);
        SetMechanicIconEnabled(false);
        RemoveViewBuffCount();
    }

    /// <summary>
    /// Interrupts the owner's skill if this type of buff can interrupt skills. Called by buffs that prevent the owner from acting, such as a stun.
    /// </summary>
    protected void InterruptSkillIfAllowed()
    {
        if (victim.CheckSkillBreakOnBuffControlled(buffType))
            victim.SkillController.ForceBreak();
    }

    private void OnEnableChange()
    {
        if (IsEnable)
            OnEnable();
        else
            OnDisable();
    }

    private void SendBuffEvent(BATTLE_UNIT_EVENT eventType) =>
        victim.EventDispatcher.SendLogicEvent(eventType, configId, (int)buffType, caster.EntityIndex, skillId);

    private void SetAffectedAbilitiesEnabled(bool enable)
    {
        foreach (int ability in config.limitAbilitiys ?? [])
            victim.StateController.SetAbilityEnable((UNIT_ABILITY_TYPE)ability, enable);
    }

    private void OpenPandora()
    {
        if (IsPandoraOpen || config.pandoraIds is not { Length: > 0 } ids)
            return;
        foreach (int id in ids)
        {
            if (id == 0 || !IsEnable)
                continue;
            int runner = victim.PandoraController.OpenPandora(victim, id, configId, m_HashCode, caster.EntityIndex, TimeLeft, skillId);
            if (runner != 0)
                PandoraUidList.Add(runner);
        }
        IsPandoraOpen = true;

        // One of the scripts may have disabled the buff.
        if (!IsEnable)
            ClosePandora();
    }

    /// <summary>Releases the buff's references to its battle scripts. A script ends when it has no references left.</summary>
    internal void ClosePandora()
    {
        if (!IsPandoraOpen)
            return;
        for (int i = 0; i < PandoraUidList.Count; i++)
            victim.PandoraController.ClosePandoraByUid(PandoraUidList[i]);
        PandoraUidList.Clear();
        IsPandoraOpen = false;
        victim.PandoraController.UpdateDispose();
    }
}

public enum BUFF_STATE_TYPE
{
    READY = 0,
    RUNNING = 1,
    DEAD = 2,
}
