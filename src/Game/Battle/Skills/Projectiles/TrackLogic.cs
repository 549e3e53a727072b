using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Skills.Elements;
using Frameward.Game.Battle.Units;

namespace Frameward.Game.Battle.Skills.Projectiles;

/// <summary>Steers a dashing unit towards a target, and stops the unit when it is close enough.</summary>
public sealed class TrackLogic(BattleUnit owner)
{
    private readonly BattleUnit m_Owner = owner;
    private SkillActionTrackData? m_Data;
    private BattleUnit? m_Target;
    /// <summary>The maximum turn rate in radians per millisecond. See SkillActionTrackData.adjustAnglePerS_H for the meaning of 0.</summary>
    private FFactor m_MsRadianAdjust;
    private bool m_IsDisableMove;
    /// <summary>The movement direction of fixed-distance dashes.</summary>
    private FVector3 m_Direction;

    public SkillActionTrackData? GetData() => m_Data;

    public void Start(SkillActionTrackData data, BattleUnit target)
    {
        m_Data = data;
        m_Target = target;
        m_MsRadianAdjust = BattleHelper.AngleToRadian(data.adjustAnglePerS_H);
        m_Direction = (target.GetPosition() - m_Owner.GetPosition()).Normalized;
        RotateOwner(GetSignedAngle(m_Owner.GetFoward(), m_Direction));
        m_Direction.y = 0;
    }

    public void UpdateLogic(int delta)
    {
        if (m_Data is not { } data || m_Target is not { } target || target.IsDead() || m_IsDisableMove || m_Owner.IsDead())
            return;
        var toTarget = target.GetPosition() - m_Owner.GetPosition();
        if (m_MsRadianAdjust.IsZero)
            m_Direction = toTarget.Normalized;
        else
            LimitXZAngle(toTarget, m_MsRadianAdjust * delta, data.adjustAnglePerS_H * delta);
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

    /// <summary>Returns the signed angle in degrees between two directions on the ground plane. Positive angles turn from +x towards +z.</summary>
    private static FFactor GetSignedAngle(FVector3 from, FVector3 to)
    {
        float degrees = Angles.GetAngleBetween(new Vec2(from.x, from.z), new Vec2(to.x, to.z));
        return FFactor.NewVFactorF1000(FVector2.DetLong(from.xz, to.xz) < 0 ? -degrees : degrees);
    }

    /// <summary>
    /// Turns m_Direction and the owner towards the target, by at most the given angle. Known issue: m_Direction can turn the wrong way, which makes the owner
    /// turn too far.
    /// </summary>
    private void LimitXZAngle(FVector3 toTarget, FFactor limitRadian, FFactor limitDegrees)
    {
        var turn = GetSignedAngle(m_Direction, toTarget);
        if (HomingUtility.TryTurnByMaxAngle(ref m_Direction, toTarget, limitRadian))
            turn = turn > 0 ? limitDegrees : -limitDegrees;
        else
            m_Direction = toTarget.Normalized;
        m_Direction.y = 0;
        RotateOwner(turn);
    }

    /// <summary>Rotates the owner's movement direction. The model itself only faces left or right.</summary>
    private void RotateOwner(FFactor degrees)
    {
        // Unit angles increase from +z towards +x, but the given angle increases from +x towards +z.
        m_Owner.Angle -= degrees;
        m_Owner.ForceSetRotation(true);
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
