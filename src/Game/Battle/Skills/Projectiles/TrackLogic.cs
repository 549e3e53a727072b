using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Skills.Elements;
using Frameward.Game.Battle.States;
using Frameward.Game.Battle.Units;

namespace Frameward.Game.Battle.Skills.Projectiles;

/// <summary>Steers a dashing unit towards a target, and stops the unit when it is close enough.</summary>
public sealed class TrackLogic(BattleUnit owner)
{
    private readonly BattleUnit m_Owner = owner;
    private SkillActionTrackData? m_Data;
    private BattleUnit? m_Target;
    /// <summary>The maximum turn rate in radians per millisecond. 0 means no limit.</summary>
    private FFactor m_MsRadianAdjust;
    private bool m_IsDisableMove;
    private FVector3 m_Direction;

    /// <summary>
    /// The direction in which the owner moves on the ground. Replaces the direction of its movement command, which remains unchanged and applies again after the
    /// tracking.
    /// </summary>
    public FVector3 MoveDirection => (m_Direction with { y = 0 }).Normalized;

    /// <summary>Whether the owner already follows its movement command again. This can happen before the timeline element ends.</summary>
    public bool IsOwnerRunning => m_Owner is BattleActor actor && actor.GetCurActionStateId() is ACTION_STATE.Run or ACTION_STATE.Walk;

    public SkillActionTrackData? GetData() => m_Data;

    public void Start(SkillActionTrackData data, BattleUnit target)
    {
        m_Data = data;
        m_Target = target;
        m_MsRadianAdjust = BattleHelper.AngleToRadian(data.adjustAnglePerS_H);
        m_Direction = (target.GetPosition() - m_Owner.GetPosition()).Normalized with { y = 0 };
        if (!IsOwnerRunning)
            TurnOwner();
    }

    public void UpdateLogic(int delta)
    {
        if (m_Data is not { } data || m_Target is not { } target || target.IsDead() || m_IsDisableMove || m_Owner.IsDead() || IsOwnerRunning)
            return;
        var toTarget = target.GetPosition() - m_Owner.GetPosition();
        m_Direction = m_MsRadianAdjust.IsZero ? toTarget.Normalized : HomingUtility.TurnTowards(m_Direction, toTarget, m_MsRadianAdjust * delta);
        TurnOwner();
        if (toTarget.magnitude <= data.stopTrackDis)
            DisableOwnerMovement();
    }

    /// <summary>Returns the position at the given distance from the owner in the tracking direction.</summary>
    public FVector3 CalcPositionByDist(FFactor dist) => m_Owner.GetPosition() + m_Direction * dist;

    /// <summary>Clamps the movement to the distance to the target if it would overshoot on both the x and z axes.</summary>
    public void JudgeIsTrckOutOfRang(ref FVector3 deltaPos)
    {
        if (m_IsDisableMove || m_Target == null)
            return;
        var before = m_Owner.GetPosition() - m_Target.GetPosition();
        var after = before + deltaPos;
        if ((long)before.x * after.x < 0 && (long)before.z * after.z < 0)
            deltaPos = new FVector3(deltaPos.vector3.Normalized * new Vec3(before.fx, 0, before.fz).Length);
    }

    /// <summary>Ends tracking and enables movement again, even for dead units, because they may be revived.</summary>
    public void Dispose()
    {
        m_Data = null;
        m_Target = null;
        if (m_IsDisableMove && m_Owner.IsExist())
            m_Owner.StateController.SetAbilityEnable(UNIT_ABILITY_TYPE.Move, true);
        m_IsDisableMove = false;
    }

    /// <summary>Turns the model left or right, towards the tracking direction.</summary>
    private void TurnOwner()
    {
        if (m_Direction.x == 0 || m_Direction.x > 0 == m_Owner.GetFaceDirection() > 0)
            return;
        var moveCommandAngle = m_Owner.Angle;
        m_Owner.ChangeFaceDirection();
        if (m_Owner.IsWillMove())
            m_Owner.Angle = moveCommandAngle;
    }

    private void DisableOwnerMovement()
    {
        m_IsDisableMove = true;
        m_Owner.StateController.SetAbilityEnable(UNIT_ABILITY_TYPE.Move, false);
        var rising = m_Owner.GetJumpSpeed();
        m_Owner.ClearMoveSpeed();
        m_Owner.SetSpeedY(rising);
    }
}
