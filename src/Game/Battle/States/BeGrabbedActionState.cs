using Frameward.Game.Battle.Skills.Elements;
using Frameward.Game.Battle.Units;

namespace Frameward.Game.Battle.States;

/// <summary>Somebody holds the actor: it has no weight and no will, and goes where the grab takes it.</summary>
public sealed class BeGrabbedActionState() : ActorActionState(ACTION_STATE.BeGrabbed, ACTION_STATE_TAG.Controlled)
{
    private static readonly UNIT_ABILITY_TYPE[] _disabledAbilities =
    [
        UNIT_ABILITY_TYPE.Gravity, UNIT_ABILITY_TYPE.Move, UNIT_ABILITY_TYPE.ChangeDirection,
        UNIT_ABILITY_TYPE.Attack, UNIT_ABILITY_TYPE.Block, UNIT_ABILITY_TYPE.BePush,
    ];

    /// <summary>Where the grab took the actor from. It holds until the grab lets go: sleep or death ends the state, but not the way.</summary>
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
        // An actor that is put down again keeps hanging.
        if (!m_IsAboveY && Owner.IsAboveBirthY())
            PlayGrabbedAnimation();
        Owner.SetPosition(Owner.GetPosition() + m_GrabMoveDelta, false);
        m_GrabMoveDelta = FVector3.zero;
    }

    /// <summary>Adds to the way that the actor goes in its next step.</summary>
    public void SetGrabMoveDelta(FVector3 pos) => m_GrabMoveDelta += pos;

    public void SetStartPos(FVector3 pos) => StartPos = pos;

    /// <summary>Hands the actor to a grab. A monster that another has held until now thinks again, unless its own switch is off.</summary>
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

    /// <summary>A held actor shows no reaction to hits.</summary>
    public void PlayHurtAnimation()
    {
    }

    protected override void OnDoExit(ACTION_STATE toState)
    {
        Owner.SetGrabLevel(BattleActor.NoGrabLevel);
        SetGrabbed(false);
        Owner.ClearMoveSpeed();
        Ani.Speed = 1;
        // A grab that takes the actor over still has to ask the last one.
        if (toState != ACTION_STATE.BeGrabbed)
            m_AffectAction = null;
    }

    private void SetGrabbed(bool isGrabbed)
    {
        SetAbilities(!isGrabbed, _disabledAbilities);
        Owner.StateController.SetGrabStat(isGrabbed ? GRAB_STATE.BEING_GRAB : GRAB_STATE.NONE);
    }

    private void PlayGrabbedAnimation()
    {
        m_IsAboveY = Owner.IsAboveBirthY();
        Ani.PlayAnim("action_beGrab", GetClipPath(m_IsAboveY ? m_FloatGrabAnis.Next() : m_GroundGrabAnis.Next()));
    }
}
