using Frameward.Game.Battle.Skills.Elements;
using Frameward.Game.Battle.Units;

namespace Frameward.Game.Battle.States;

/// <summary>State of an actor that is held and moved by a grab.</summary>
public sealed class BeGrabbedActionState() : ActorActionState(ACTION_STATE.BeGrabbed, ACTION_STATE_TAG.Controlled)
{
    private static readonly UNIT_ABILITY_TYPE[] _disabledAbilities =
    [
        UNIT_ABILITY_TYPE.Gravity, UNIT_ABILITY_TYPE.Move, UNIT_ABILITY_TYPE.ChangeDirection,
        UNIT_ABILITY_TYPE.Attack, UNIT_ABILITY_TYPE.Block, UNIT_ABILITY_TYPE.BePush,
    ];

    /// <summary>The position at which the actor was grabbed. Zero after the actor has been released.</summary>
    public FVector3 StartPos;

    private ClipCycle m_FloatGrabAnis = new(nameof(Global.grabFloatAniNames), Global.grabFloatAniNames);
    private ClipCycle m_GroundGrabAnis = new(nameof(Global.grabGroundAniNames), Global.grabGroundAniNames);
    private bool m_IsAboveY;
    private FVector3 m_GrabMoveDelta;

    /// <summary>The grab that holds the actor.</summary>
    public SkillActionGrab? m_AffectAction { get; private set; }

    public override bool CanRepeated() => true;

    public override void OnEnter(ACTION_STATE fromState, ReadOnlySpan<EventArg> data)
    {
        m_GrabMoveDelta = FVector3.zero;
        SetGrabbed(true);
        if (Owner.SkillController.m_CurFreeSkill != null)
            Owner.SkillController.ForceBreak();
        Owner.StopMove();
        PlayGrabbedAnimation();
    }

    public override void OnUpdate(int delta)
    {
        // Switch to the airborne clip once the actor is lifted off the ground, but do not switch back.
        if (!m_IsAboveY && Owner.IsAboveBirthY())
            PlayGrabbedAnimation();
        Owner.SetPosition(Owner.GetPosition() + m_GrabMoveDelta, false);
        m_GrabMoveDelta = FVector3.zero;
    }

    /// <summary>Moves the actor by an additional offset in the next logic step.</summary>
    public void SetGrabMoveDelta(FVector3 pos) => m_GrabMoveDelta += pos;

    public void SetStartPos(FVector3 pos) => StartPos = pos;

    /// <summary>
    /// Sets the grab that holds the actor, or null when the actor is released. If the previous grab suspended the actor's AI, the AI resumes unless the new
    /// grab also suspends it.
    /// </summary>
    public void SetSkillAction(SkillActionGrab? action)
    {
        bool aiEnable = m_AffectAction?.GetCacheAi(Owner.EntityIndex) ?? true;
        m_AffectAction = action;
        if (action == null)
            return;
        action.SetCacheAi(Owner.EntityIndex, aiEnable);
        Owner.SetGrabLevel(action.GetGrabLevel());
    }

    public void ForceRelease() => m_AffectAction?.ForceReleaseActorGrabed(Owner);

    /// <summary>Does nothing, because a grabbed actor shows no hit reaction.</summary>
    public void PlayHurtAnimation()
    {
    }

    protected override void OnDoExit(ACTION_STATE toState)
    {
        Owner.SetGrabLevel(BattleActor.NoGrabLevel);
        SetGrabbed(false);
        Owner.ClearMoveSpeed();
        Ani.Speed = 1;
        // If the unit is being grabbed again, SetSkillAction still needs the data of the previous grab.
        if (toState != ACTION_STATE.BeGrabbed)
            m_AffectAction = null;
    }

    private void SetGrabbed(bool isGrabbed)
    {
        SetAbilitiesEnabled(!isGrabbed, _disabledAbilities);
        Owner.StateController.SetGrabStat(isGrabbed ? GRAB_STATE.BEING_GRAB : GRAB_STATE.NONE);
    }

    private void PlayGrabbedAnimation()
    {
        m_IsAboveY = Owner.IsAboveBirthY();
        Ani.PlayAnim("action_beGrab", GetClipPath(m_IsAboveY ? m_FloatGrabAnis.Next() : m_GroundGrabAnis.Next()));
    }
}
