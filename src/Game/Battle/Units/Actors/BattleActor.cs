using Frameward.Game.Battle.Ai;
using Frameward.Game.Battle.Buffs;
using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Scene.Snapshot;
using Frameward.Game.Battle.Skills;
using Frameward.Game.Battle.States;
using Frameward.Game.Battle.View;

namespace Frameward.Game.Battle.Units;

/// <summary>Base class of heroes, pets, monsters and summons.</summary>
public abstract partial class BattleActor : BattleUnit
{
    protected bool m_IsMainActor;
    protected bool m_StateStart;

    private readonly Dictionary<string, FVector3> m_TagPosDic = new(StringComparer.OrdinalIgnoreCase);

    protected BattleActor()
    {
        SkillController = new SkillControl(this);
        BuffController = new BuffControl(this);
        ActionStateController = new ActorActionStateControl(this);
        RandEffectControl = new RandEffectControl(this);
        MarkControl = new MarkControl(this);
        ShieldCreatorController = new ShieldCreatorControl(this);
        ShieldController = new ShieldControl(this);
        ProtectControl = new ProtectControl(this);
        SkillExtraData = new SkillExtraData(this);
        AbnormalControl = new AbnormalControl(this);
    }

    public SkillControl SkillController { get; }
    public BuffControl BuffController { get; }
    public ActorActionStateControl ActionStateController { get; }
    /// <summary>Converts healing into shields while the actor's HP is above a threshold.</summary>
    public ShieldCreatorControl ShieldCreatorController { get; }
    public ShieldControl ShieldController { get; }
    /// <summary>Limits the damage that the actor takes from a single hit.</summary>
    public ProtectControl ProtectControl { get; }
    /// <summary>Manages the damage over time that hits have applied to the actor, such as bleeding and burning. Does not include buffs.</summary>
    public AbnormalControl AbnormalControl { get; }
    /// <summary>Collects and applies the actor's bonus effects, for example from its equipment.</summary>
    public RandEffectControl RandEffectControl { get; }
    public MarkControl MarkControl { get; }
    /// <summary>Modifiers for the actor's skills, such as additional damage or shorter cooldowns.</summary>
    public SkillExtraData SkillExtraData { get; }

    /// <summary>The actor's initial action state.</summary>
    public ACTION_STATE StartStateId { get; set; }

    /// <summary>Whether the player has enabled auto-battle.</summary>
    public bool AIToggle { get; set; }

    /// <summary>Whether the AI agent may control the actor.</summary>
    public virtual bool AIEnable { get; set; }

    public MainAgent? Agent { get; set; }

    /// <summary>Buffer for pathfinding.</summary>
    public List<int> steps { get; } = [];

    /// <summary>Returns whether this is the hero of the local player.</summary>
    public override bool IsMainActor() => m_IsMainActor;

    public ACTION_STATE GetCurActionStateId() => ActionStateController.GetCurStateId();
    /// <summary>Unused. Always returns false, because a grabbed actor is in the state BeGrabbed, not Grabed.</summary>
    public bool IsGrabed() => GetCurActionStateId() == ACTION_STATE.Grabed;

    public virtual void SetAiEnable(bool isEnable) => AIEnable = isEnable;
    /// <summary>Switches auto-battle on or off. For heroes, also sets AIEnable.</summary>
    public virtual void SetAIToggle(bool isToggle) => AIToggle = isToggle;

    public override void Init()
    {
        base.Init();
        StartStateId = ACTION_STATE.None;
        m_StateStart = false;
    }

    /// <summary>The first initialization step for a new hero or monster. Also applies the bonuses from the party's mystery key item.</summary>
    public virtual void OnCreate()
    {
        foreach (var mystery in BattleMain.Instance.LevelData?.MysteryRandList ?? [])
            RandEffectControl.AddVariableRandEffect(mystery, RandSource.None);
    }

    public override void EndCreate()
    {
        AddLogicEvent(LOGICEVENT_TYPE.ActorBreakFreer);
        AddLogicEvent(LOGICEVENT_TYPE.ActorEndCreate);
        AddLogicEvent(LOGICEVENT_TYPE.UnitDead);
        LogicEventDispatcher.Instance.SendLogicEvent(LOGICEVENT_TYPE.ActorEndCreate, EntityIndex);
    }

    public void AddLogicEvent(LOGICEVENT_TYPE eventType) => LogicEventDispatcher.Instance.AddListener(eventType, OnReceiveLogicEvent);

    /// <summary>Handles battle events and forwards them to the actor's own event listeners.</summary>
    public override void OnReceiveLogicEvent(int eventType, ReadOnlySpan<EventArg> args)
    {
        base.OnReceiveLogicEvent(eventType, args);
        switch ((LOGICEVENT_TYPE)eventType)
        {
            case LOGICEVENT_TYPE.HeroDead:
                EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnSceneHeroDeadFinish, args[1]);
                break;
            case LOGICEVENT_TYPE.ActorBreakFreer:
                if (WasCreatedBySkill(args[0].Int, args[1].Int, args[2].Int) && SkillController.IsInSkillAction())
                    SkillController.ForceBreak();
                break;
            case LOGICEVENT_TYPE.UnitDead:
                BuffController.SceneUnitDead(args[0].Int);
                EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnSceneUnitDead, args[0]);
                break;
            case LOGICEVENT_TYPE.ActorEndCreate:
                EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnSceneUnitEndCreate, args[0]);
                break;
            case LOGICEVENT_TYPE.FinishFreeSkill:
                EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnFinishFreeSkill, args);
                break;
            case LOGICEVENT_TYPE.StartFreeSkill:
                EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnUnitStartFreeSkill, args);
                break;
            case LOGICEVENT_TYPE.UnitAddBuff when args[0].Int != EntityIndex:
                EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnUnitAddBuff, args);
                break;
            case LOGICEVENT_TYPE.UnitRemoveBuff when args[0].Int != EntityIndex:
                EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnUnitRemoveBuff, args);
                break;
        }
    }

    public override bool UpdateLogic(int delta)
    {
        bool isActive = base.UpdateLogic(delta);
        if (isActive)
        {
            UpdateActionState(delta);
            SkillController.UpdateLogic(delta);
            BuffController.UpdateLogic(delta);
            ShieldController.UpdateLogic(delta);
            AbnormalControl.UpdateLogic(delta);
            ProtectCheck(delta);
            UpdateLifetime(delta);
            CheckTriggers();
        }
        // Cooldowns continue during hitstop. For heroes, some also continue after death.
        if (Type == ENTITY_TYPE.Hero || IsAlive())
        {
            UpdateItem(delta);
            UpdateSkill(delta);
        }
        return isActive;
    }

    public override void PauseFrame(int frame)
    {
        if (frame <= 0 || m_IsPauseFrame)
            return;
        m_IsPauseFrame = true;
        m_PauseFrameTime = frame * SkillController.GetDeltaFrameTime();
        AniController?.Pause();
        SkillController.PauseActions();
    }

    public override void ResumeFrame()
    {
        if (!m_IsPauseFrame)
            return;
        m_IsPauseFrame = false;
        m_PauseFrameTime = 0;
        AniController?.Resume();
        SkillController.ResumeActions();
    }

    /// <summary>Removes all buffs when the actor's HP reaches 0. The actor can stay alive for up to 10 seconds after that.</summary>
    public override void OnPreDead()
    {
        base.OnPreDead();
        BuffController.DeadRemoveAllBuffs();
    }

    public override bool CanBeDeadHurt() => GetCurActionStateId() is ACTION_STATE.Float or ACTION_STATE.BeGrabbed or ACTION_STATE.Lying;

    /// <summary>Gets the position stored under a tag. If there is none, returns false and outputs the actor's position.</summary>
    public bool GetTagPos(string tag, out FVector3 pos)
    {
        if (m_TagPosDic.TryGetValue(tag, out pos))
            return true;
        pos = m_Position;
        return false;
    }

    public void SetTagPos(string tag, FVector3 pos) => m_TagPosDic[tag] = pos;
    public void ClearTagPositions() => m_TagPosDic.Clear();

    /// <summary>Restarts the current animation after the actor's clips have been replaced.</summary>
    public void CheckAnimationSourceCheck()
    {
        switch (ActionStateController.GetCurState())
        {
            case IdleActionState idle:
                idle.PlayIdleAni();
                break;
            case RunActionState run:
                run.PlayRunAnimation();
                break;
        }
    }

    /// <summary>Returns whether the actor has a buff of one of the given types.</summary>
    public bool HasSceneVisibleBuffType(List<int> buffTypes)
    {
        foreach (int type in buffTypes)
            if (BuffController.HasBuff(type))
                return true;
        return false;
    }

    /// <summary>
    /// Returns the living attacker with the given threat rank, where 1 is the lowest threat. Always returns null for actors other than monsters.
    /// </summary>
    public virtual BattleActor? GetHatredBySortIndex(int index) => null;

    public virtual void AddHatred(BattleActor hatred, FFactor value)
    {
    }

    public virtual void CheckTriggers()
    {
    }

    public override void Dispose()
    {
        SetMaxHpChangeEnable(false);
        ClearWeaponAvatarTimerKey();
        LogicEventDispatcher.Instance.RemoveListenerByTarget(this);
        BattleView.ClearFollowedActor(this);
        SkillExtraData.Dispose();
        AbnormalControl.Dispose();
        ActionStateController.Dispose();
        Agent?.Dispose();
        Agent = null;
        ClearGuiXi();
        DisposeEquipmentAndTitle();
        DisposePassiveSkills();
        RandEffectControl.Dispose();
        SkillController.Dispose();
        BuffController.ForceRemoveAllBuffs();
        DisposeSkills();
        MarkControl.Dispose();
        ShieldCreatorController.Dispose();
        ShieldController.Dispose();
        base.Dispose();
    }

    /// <summary>Updates and returns the hurtbox in world space. Skills can override the default hurtbox.</summary>
    protected FBox3 UpdateWorldHurtBox()
    {
        SkillController.GetFrameHurtBox(out var frameHurtBox);
        return m_WorldHurtBox = ToWorldBox(frameHurtBox.IsValid ? frameHurtBox : m_StaticHurtBox);
    }

    /// <summary>Creates the checksum data that all types of actors have in common.</summary>
    protected BattleActorSyncCheckData CreateCommonSyncData() => new()
    {
        uid = GetUid(),
        eIdx = EntityIndex,
        pos = m_Position,
        rot = m_Rotation,
        scl = m_Scale,
        _as = GetCurActionStateId(),
        msX = m_MoveSpeedX,
        msY = m_MoveSpeedY,
        ch = UnitData?.Attr?.HP ?? 0,
        bcd = BuffController.GetSyncData(),
        ad = UnitData?.Attr?.GetSyncData(),
        sceneTag = (int)GetSceneTag(),
    };

    private bool WasCreatedBySkill(int masterId, int skillId, int uniHash) =>
        MasterId != 0 && CasterSkillId != 0 && CasterSkillUniHash != 0
        && (MasterId, CasterSkillId, CasterSkillUniHash) == (masterId, skillId, uniHash);

    private protected void UpdateActionState(int delta)
    {
        if (!m_StateStart)
        {
            m_StateStart = true;
            // If a command in this logic step has already started a movement, do not replace it with the idle state.
            bool isAlreadyMoving = StartStateId == ACTION_STATE.Idle && GetCurActionStateId() is ACTION_STATE.Walk or ACTION_STATE.Run;
            ActionStateController.Start(isAlreadyMoving ? ACTION_STATE.None : StartStateId);
        }
        ActionStateController.UpdateLogic(delta);
    }

    private void UpdateLifetime(int delta)
    {
        if (!UseLifetime)
            return;
        BirthPastTime += delta;
        if (BirthPastTime >= Lifetime)
            Dead(false);
    }
}
