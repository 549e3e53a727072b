using Frameward.Game.Battle.Units;
using Frameward.Game.Config;

namespace Frameward.Game.Battle.States;

/// <summary>One thing that a unit can be doing. The same object serves every stay in the state.</summary>
public abstract class ActionState(ACTION_STATE stateId, ACTION_STATE_TAG tags)
{
    public const int NoTimeOut = -1;

    public readonly ACTION_STATE StateId = stateId;

    /// <summary>Milliseconds until <see cref="TimeOut"/>; 0 and below never.</summary>
    public int Duration = NoTimeOut;

    /// <summary>Bits of <see cref="ACTION_STATE_TAG"/>. A bit that a state clears stays cleared until something sets it again.</summary>
    public readonly FMask Tages = new((int)tags);

    protected ActionStateControl m_Control = null!;

    public void SetDuration(int time) => Duration = time;

    public virtual void SetControl(ActionStateControl control) => m_Control = control;

    /// <param name="fromState">The state that was left.</param>
    /// <param name="data">What the entry asks for; each state says what it means.</param>
    public virtual void OnEnter(ACTION_STATE fromState, ReadOnlySpan<EventArg> data) { }

    public virtual void OnExit(ACTION_STATE toState) { }

    public virtual void OnUpdate(int delta) { }

    /// <summary>Called in every step from the end of <see cref="Duration"/> on, so a state leaves or sets it anew here.</summary>
    public virtual void TimeOut() { }

    /// <summary>Whether the state can be entered again while the unit is in it.</summary>
    public virtual bool CanRepeated() => false;

    public virtual void Dispose() => m_Control = null!;
}

/// <summary>A state of an actor. What it listens to on the actor's event bus ends with the stay.</summary>
public abstract class ActorActionState(ACTION_STATE stateId, ACTION_STATE_TAG tags = ACTION_STATE_TAG.None) : ActionState(stateId, tags)
{
    protected BattleActor Owner { get; private set; } = null!;

    /// <summary>The machine starts only once its owner has an animation control.</summary>
    protected AnimationControl Ani => Owner.AniController!;

    protected static BattleGlobalConfig Global => DataManager.GetContainer<BattleGlobalsConfig>().Global;

    /// <summary>False once the stay has ended, which whoever hears of an event can bring about.</summary>
    protected bool IsCurrent => m_Control?.GetCurState() == this;

    public sealed override void SetControl(ActionStateControl control)
    {
        m_Control = control;
        Owner = (BattleActor)control.Owner;
        OnInit();
    }

    public sealed override void OnExit(ACTION_STATE toState)
    {
        Owner.EventDispatcher.RemoveListenerByTarget(this);
        OnDoExit(toState);
    }

    public override void Dispose()
    {
        base.Dispose();
        Owner = null!;
    }

    /// <summary>Reads the configuration, once.</summary>
    protected virtual void OnInit() { }

    protected virtual void OnDoExit(ACTION_STATE toState) { }

    /// <summary>The path of one of the actor's own clips.</summary>
    protected string GetClipPath(string? name) => ClipPaths.Combine(Owner.GetBaseAnimClipPath(), name);

    protected void SetAbility(bool enable, UNIT_ABILITY_TYPE ability) => Owner.StateController.SetAbilityEnable(ability, enable);

    protected void SetAbilities(bool enable, UNIT_ABILITY_TYPE[] abilities)
    {
        foreach (var ability in abilities)
            Owner.StateController.SetAbilityEnable(ability, enable);
    }
}

public enum ACTION_STATE
{
    None = 0,
    Idle = 1,
    Walk = 2,
    Run = 3,
    Hurt = 4,
    Dead = 5,
    Skill = 6,
    [NoEffect("never occurs")] Jump = 7,
    Lying = 8,
    [NoEffect("never occurs")] Controlled = 9,
    [NoEffect("never occurs")] Grabed = 10,
    Float = 11,
    [NoEffect("never occurs")] EnterShapeShift = 12,
    [NoEffect("never occurs")] ExitShapeShift = 13,
    SingSkill = 14,
    GuideSpellSkill = 15,
    Birth = 16,
    BeGrabbed = 17,
    Stun = 18,
    Sleep = 19,
    ChargeSkill = 20,
    Air = 21,
    Fall = 22,
    JoystickSkill = 23,
}

[Flags]
public enum ACTION_STATE_TAG
{
    None = 0,
    Controlled = 1,
    Busy = 2,
    LimitJump = 4,
}
