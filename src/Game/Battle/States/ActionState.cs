using Frameward.Game.Battle.Buffs.Kinds;
using Frameward.Game.Battle.Units;
using Frameward.Game.Config;

namespace Frameward.Game.Battle.States;

/// <summary>Base class of a unit's action states. Each unit creates one object per state and reuses it.</summary>
public abstract class ActionState(ACTION_STATE stateId, ACTION_STATE_TAG tags)
{
    public const int NoTimeout = -1;

    public readonly ACTION_STATE StateId = stateId;

    /// <summary>
    /// Time in ms until <see cref="TimeOut"/> is called. Zero or a negative value disables the timeout. Each time the state is entered, the value is first
    /// reset to NoTimeout.
    /// </summary>
    public int Duration = NoTimeout;

    /// <summary>Tags of the state, as a mask of <see cref="ACTION_STATE_TAG"/>. Changes to the tags are kept when the state is entered again.</summary>
    public readonly FMask Tages = new((int)tags);

    protected ActionStateControl m_Control = null!;

    public void SetDuration(int time) => Duration = time;

    public virtual void SetControl(ActionStateControl control) => m_Control = control;

    /// <param name="fromState">The previous state.</param>
    /// <param name="data">Arguments for the state. Each state defines its own.</param>
    public virtual void OnEnter(ACTION_STATE fromState, ReadOnlySpan<EventArg> data) { }

    public virtual void OnExit(ACTION_STATE toState) { }

    /// <summary>Called after the next state has been entered. Unlike OnExit, it may raise events whose listeners change the state again.</summary>
    public virtual void AfterExit() { }

    public virtual void OnUpdate(int delta) { }

    /// <summary>Called in every logic step after <see cref="Duration"/> has elapsed. The state must end itself or set a new duration.</summary>
    public virtual void TimeOut() { }

    /// <summary>Returns whether the state can be re-entered while it is active. Not used for the idle, walk and run states.</summary>
    public virtual bool CanRepeated() => false;

    public virtual void Dispose() => m_Control = null!;
}

/// <summary>Base class of an actor's action states. When a state ends, its event listeners are removed.</summary>
public abstract class ActorActionState(ACTION_STATE stateId, ACTION_STATE_TAG tags = ACTION_STATE_TAG.None) : ActionState(stateId, tags)
{
    protected BattleActor Owner { get; private set; } = null!;

    /// <summary>The animation controller of the actor. Never null here, because it is created before the state machine starts.</summary>
    protected AnimationControl Ani => Owner.AniController!;

    protected static BattleGlobalConfig Global => DataManager.GetContainer<BattleGlobalsConfig>().Global;

    /// <summary>Whether the actor is still in this state. Check this after raising an event, because a listener may have changed the state.</summary>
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

    /// <summary>Called once, when the state is added to its actor. Override it to read the configuration.</summary>
    protected virtual void OnInit() { }

    protected virtual void OnDoExit(ACTION_STATE toState) { }

    /// <summary>Returns the path of a clip in the actor's animation folder.</summary>
    protected string GetClipPath(string? name) => ClipPaths.GetPath(Owner.GetBaseAnimClipPath(), name);

    /// <summary>Restores the normal animation speed when another state starts. A frozen actor stays frozen.</summary>
    protected void ResetAnimationSpeed(ACTION_STATE toState)
    {
        if (toState != StateId && !Owner.BuffController.HasActiveBuffWithTraits(BuffTraits.FreezesAnimation))
            Ani.SetPlaybackSpeed(1);
    }

    protected void SetAbilityEnabled(bool enable, UNIT_ABILITY_TYPE ability) => Owner.StateController.SetAbilityEnable(ability, enable);

    protected void SetAbilitiesEnabled(bool enable, UNIT_ABILITY_TYPE[] abilities)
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
    /// <summary>Falling over from a standing position, not from a height.</summary>
    Fall = 22,
    /// <summary>Unused. No skill has a separate aiming phase.</summary>
    [NoEffect("never occurs")] JoystickSkill = 23,
}

[Flags]
public enum ACTION_STATE_TAG
{
    None = 0,
    /// <summary>Hits cause hitstop only while the target's action state has this tag.</summary>
    Controlled = 1,
    /// <summary>Movement commands do not interrupt a state with this tag, unless they are forced.</summary>
    Busy = 2,
    /// <summary>Unused. No state has this tag.</summary>
    LimitJump = 4,
}
