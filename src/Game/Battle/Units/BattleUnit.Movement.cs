using Frameward.Game.Battle.Skills.Elements;
using Frameward.Game.Battle.Skills.Projectiles;
using Frameward.Game.Battle.States;
using Frameward.Game.Config;

namespace Frameward.Game.Battle.Units;

// Movement of a unit: speed, gravity, walls and facing direction. Speeds are in world units per second.
public partial class BattleUnit
{
    private const string GravityIncreaseTimerName = "RepeatGravityAdd";

    protected FVector3 m_TempRotation;
    protected FFactor m_Angle = FFactor.zero;
    protected bool m_MoveStateDirty;
    protected bool m_IsMove;
    protected bool m_IsRun = true;
    protected bool m_IsEscape;
    /// <summary>False while the unit is confused. Confusion reverses the player's movement input.</summary>
    protected bool m_MovePosivite = true;

    /// <summary>Speed in the movement direction while walking, running, dashing or jumping, before the walking or running factor is applied.</summary>
    protected FFactor m_MoveSpeed;
    protected FFactor m_MoveSpeedX;
    protected FFactor m_MoveSpeedY;
    /// <summary>Acceleration of m_MoveSpeed. Always 0.</summary>
    protected FFactor m_MoveSpeedAcc;
    /// <summary>Vertical acceleration in addition to gravity. Always 0.</summary>
    protected FFactor m_MoveSpeedYAcc;
    /// <summary>Speed that is added to m_MoveSpeed. Always 0.</summary>
    protected FFactor m_MoveSpeedExtra;
    /// <summary>Multiplier for the walking and running speed. Always 1.</summary>
    protected FFactor m_MoveSpeedRate;
    protected int m_OriginHeight;

    private FFactor m_WalkSpeedFactor;
    private FFactor m_RunSpeedFactor;
    private FFactor m_ZMoveSpeedFactor;
    private FFactor m_NowelX;
    private FFactor m_GravityFactor;
    /// <summary>Normal gravity multiplier. It also applies when the unit bounces off the ground.</summary>
    private FFactor m_FallGravityRate;
    /// <summary>Gravity multiplier for a unit that is launched again after it has touched the ground.</summary>
    private FFactor m_BounceGravityRate;
    private FFactor m_CurrentGravityRate;
    private FFactor m_GravityRateAdd;
    private FFactor m_RealGravity = FFactor.zero;
    private TimerDelegate? _onGravityTimer;
    private TrackLogic? _reusableTrackLogic;

    /// <summary>Caches the result of <see cref="GetMoveDirection"/>, because a unit rarely changes its angle.</summary>
    private ((long Nom, long Den)? Angle, FVector3 Direction) _cachedMoveDirection;

    /// <summary>Position at the start of the current logic step. Rendering interpolates from this position to the current one.</summary>
    public FVector3 m_LastFramePosition { get; private set; }

    /// <summary>Interpolated position for rendering.</summary>
    public FVector3 m_GraphicPostion { get; private set; }

    /// <summary>
    /// Movement direction in degrees. It can be any angle, although the model only faces left or right. While the unit tracks a target, it moves towards the
    /// target instead.
    /// </summary>
    public FFactor Angle { get => m_Angle; set => m_Angle = value; }

    /// <summary>Whether the unit hovers at FloatHeight while it is idle. Never set, so always false.</summary>
    public bool IsFloating { get; set; }

    public FInt FloatHeight { get; set; }

    /// <summary>Steers the unit towards the target that it is tracking. Null if it is not tracking a target.</summary>
    public TrackLogic? TrackLogic { get; private set; }

    /// <summary>Whether a launched unit has already bounced off the ground. If true, the unit lies down when it lands again.</summary>
    public bool IsHitGround
    {
        get => StateController.HasState(UNIT_S_STATE.Bounce);
        set
        {
            if (value == IsHitGround)
                return;
            OnBounce(value);
            StateController.SetState(UNIT_S_STATE.Bounce, !value);
        }
    }

    public bool IsWillMove() => m_IsMove;
    public void SetIsMove(bool isMove) => m_IsMove = isMove;
    public void SetMoveDirty(bool isDirty) => m_MoveStateDirty = isDirty;

    public FFactor GetMoveSpeed() => m_MoveSpeed;
    public void SetMoveSpeed(FFactor speed) => m_MoveSpeed = speed;
    public void SetSpeedX(FFactor speed) => m_MoveSpeedX = speed;
    public void SetSpeedY(FFactor speed) => m_MoveSpeedY = speed;
    public FFactor GetJumpSpeed() => m_MoveSpeedY;
    public FFactor GetRunSpeedPerSecond() => m_RunSpeedFactor * m_MoveSpeedRate * (GetMoveSpeedAttribute() + m_MoveSpeedExtra);

    /// <summary>Returns the speed attribute, or 0 for a unit without attributes.</summary>
    protected FFactor GetMoveSpeedAttribute() => UnitData.Attr?.GetMoveSpeed() ?? FFactor.zero;

    /// <summary>Sets the speed of a scripted movement. The unit moves in its facing direction, unless it is tracking a target.</summary>
    public void SetMotionMoveSpeed(FFactor speed)
    {
        if (!StateController.CanMove())
            return;
        if (TrackLogic == null)
            m_Angle = ToDegrees(m_Rotation.y);
        m_MoveSpeed = speed;
    }

    public virtual void ClearMoveSpeed() => m_MoveSpeed = m_MoveSpeedAcc = m_MoveSpeedX = m_MoveSpeedY = FFactor.zero;

    /// <summary>Sets whether the player's movement input is applied normally (true) or reversed (false).</summary>
    public void SetMovePositive(bool isPositive) => m_MovePosivite = isPositive;

    /// <summary>Returns the angle to add to the player's movement input: 180 degrees if the unit is confused, otherwise 0.</summary>
    public int GetMovePositiveAngle() => m_MovePosivite ? 0 : 180;

    public FFactor GetRealGravity() => m_RealGravity;
    public void SetRealGravity(FFactor gravity) => m_RealGravity = gravity;
    /// <summary>Selects the gravity multiplier: the normal one, or the one for units that are launched again after touching the ground.</summary>
    public void SetGraviteRate(bool isNormal) => m_CurrentGravityRate = isNormal ? m_FallGravityRate : m_BounceGravityRate;
    public void MultipyCurGraviteRate(FFactor factor) => m_CurrentGravityRate *= factor;
    public bool IsNormalGravityRate() => m_CurrentGravityRate == m_FallGravityRate;

    /// <summary>Starts increasing the unit's gravity at regular intervals, so that hits cannot keep it in the air forever.</summary>
    public void StartRepeatAddGravityRate(FFactor factor)
    {
        var global = DataManager.GetContainer<BattleGlobalsConfig>().Global;
        m_GravityRateAdd = new FFactor(GetFirstOrZero(global.groundingfloatUpGravityRatePerPulses)) * factor;
        int period = GetFirstOrZero(global.groundingfloatUpGravityPerPulses);
        if (period > 0)
            TimerController.AddLoopTimer(GravityIncreaseTimerName, period, _onGravityTimer ??= _ => m_CurrentGravityRate += m_GravityRateAdd);
    }

    public void StopRepeatAddGravityRate() => TimerController.Destroy(GravityIncreaseTimerName);

    /// <summary>Sets the unit's ground level to the height of the given position.</summary>
    public void CacheBirthPos(FVector3 pos) => m_OriginHeight = pos.y;
    public int GetCacheBirthHeight() => m_OriginHeight;
    /// <summary>The position on the ground below the unit.</summary>
    public FVector3 GroundPosition => m_Position with { y = m_OriginHeight };
    public bool IsAboveBirthY() => m_Position.y > m_OriginHeight;
    /// <summary>Whether the unit is on the ground and has no vertical speed. This can become true without an OnHitGround event.</summary>
    public bool IsGrounded => !IsAboveBirthY() && m_MoveSpeedY.IsZero;
    public void RecoverToBirthHeight(bool immediate) => ForceSetPosition(new FVector3(m_Position.x, m_OriginHeight, m_Position.z), immediate);

    /// <summary>Moves a hovering unit back to its hover height and disables its gravity.</summary>
    public void ResetFloating(bool force)
    {
        if (!force && StateController.IgnoreGravity())
            return;
        StateController.SetAbilityEnable(UNIT_ABILITY_TYPE.Gravity, false);
        SetPosition(new FVector3(m_Position.x, FloatHeight.i, m_Position.z), false);
    }

    public void SetTrackData(SkillActionTrackData data, BattleUnit target)
    {
        ClearTrack();
        TrackLogic = _reusableTrackLogic ??= new TrackLogic(this);
        TrackLogic.Start(data, target);
    }

    public void ClearTrack()
    {
        TrackLogic?.Dispose();
        TrackLogic = null;
    }

    public bool IsFace(BattleUnit target) => FVector3.DotXZLong(GetFoward(), target.m_Position - m_Position) > 0;
    public FVector3 CalcPositionByDist(FFactor dist) => m_Position + GetFoward() * dist;
    internal FVector3 CalcPositionInMoveDirection(FFactor dist) => m_Position + GetMoveDirection() * dist;
    public FVector3 CalcPositionByHeight(FFactor dist) => m_Position + new FVector3(0, dist.vint.i, 0);
    public FVector3 CalcPositionByZ(FFactor dist) => m_Position + new FVector3(0, 0, dist.vint.i);

    public virtual void UpdateMoveCmd(bool force)
    {
    }

    public virtual bool IsMoveforbidden() => false;

    public virtual void StopMove()
    {
        if (!m_IsMove)
            return;
        m_IsEscape = false;
        m_IsMove = false;
        m_MoveStateDirty = true;
        m_Angle = ToDegrees(m_Rotation.y);
    }

    public virtual void ResetState() => m_CurrentGravityRate = m_FallGravityRate;

    /// <summary>Unused. Resets the acceleration and reapplies the movement command in the next logic step.</summary>
    public virtual void ClearState()
    {
        m_MoveSpeedAcc = FFactor.zero;
        m_MoveStateDirty = true;
    }

    /// <summary>Called when IsHitGround changes. Resets the gravity multiplier when the unit touches the ground.</summary>
    public virtual void OnBounce(bool isBounce)
    {
        if (isBounce)
            m_CurrentGravityRate = m_FallGravityRate;
    }

    /// <summary>Moves the unit. It slides along walls and cannot fall through the floor.</summary>
    public override void SetPosition(FVector3 pos, bool immediate)
    {
        if (pos == m_Position)
            return;

        var blocks = CurScene.BlockData;
        // A unit can always move inside its own cell, even if a crate has appeared there.
        if (!CanMoveTo(pos) && blocks.CalGridByPosition(pos) != blocks.CalGridByPosition(m_Position))
        {
            if (CanMoveTo(pos with { x = m_Position.x }))
                pos.x = m_Position.x;
            else if (CanMoveTo(pos with { z = m_Position.z }))
                pos.z = m_Position.z;
            else
                return;
        }
        SetPositionClampedToGround(pos, immediate);
    }

    /// <summary>Moves the unit regardless of walls.</summary>
    public void ForceSetPosition(FVector3 pos, bool immediate)
    {
        if (pos != m_Position)
            SetPositionClampedToGround(pos, immediate);
    }

    /// <summary>Turns the unit. If immediate is false, the unit turns in its next logic step.</summary>
    public override void SetRotation(FVector3 rot, bool immediate)
    {
        int heading = rot.y;
        rot.y = SnapHeadingToLeftOrRight(heading);
        if (rot == m_TempRotation && m_TempRotation == m_Rotation)
            return;

        m_TempRotation = rot;
        m_MoveStateDirty = true;
        if (!immediate)
            return;
        m_Angle = ToDegrees(heading);
        Face(rot);
    }

    public void ForceSetRotation(bool immediate) => SetRotation(new FVector3(m_Rotation.x, m_Angle.vint.i, m_Rotation.z), immediate);

    public void ChangeFaceDirection()
    {
        var rotation = m_Rotation;
        rotation.y = SnapHeadingToLeftOrRight(rotation.y + 180 * HeadingUnitsPerDegree);
        m_TempRotation = rotation;
        m_Angle = ToDegrees(rotation.y);
        Face(rotation);
    }

    public virtual void UpdatePosition(int delta)
    {
        var start = m_Position;
        if (IsAboveBirthY() || !m_MoveSpeed.IsZero || !m_MoveSpeedX.IsZero || !m_MoveSpeedY.IsZero || !m_MoveSpeedExtra.IsZero)
        {
            var time = new FFactor(delta, 1000);
            m_MoveSpeed = Accelerate(m_MoveSpeed, m_MoveSpeedAcc, time);
            m_MoveSpeedY = Accelerate(m_MoveSpeedY, m_MoveSpeedYAcc, time);
            Walk(time);
            if (!StateController.IgnoreGravity())
                Fall(time);
        }
        if (!m_Position.IsEqualXZ(start))
            EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnLuaUnitPosChange, m_Position.x, m_Position.y, m_Position.z);
    }

    public override void UpdatePositionGraphic(float lerpValue)
    {
        if (Avatar.m_RootTransform is not { } root)
            return;

        if (lerpValue >= 1)
            m_GraphicPostion = m_Position;
        else if (m_GraphicPostion != m_Position)
            m_GraphicPostion = FVector3.Lerp(m_LastFramePosition, m_Position, lerpValue);
        root.WorldPosition = m_GraphicPostion.vector3 + Vec3.Up * GetModelHeight();
        MoveEffectToFloor(m_Shadow);
    }

    public override void UpdateRotationGraphic() => Avatar.UpdateRotation(m_Rotation.fx, m_Rotation.fy, m_Rotation.fz);

    public override void UpdateScaleGraphic()
    {
        if (Avatar.m_RootTransform is { } root)
            root.Scale = m_Scale.vector3;
    }

    /// <summary>Sets the rotation of the unit. Raises an event if the unit switches between facing left and facing right.</summary>
    protected void Face(FVector3 rotation)
    {
        int side = GetFaceDirection();
        m_Rotation = rotation;
        UpdateRotationGraphic();
        if (GetFaceDirection() != side)
            EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.AfterChangeDirection);
    }

    private void InitMovement(BattleGlobalConfig global)
    {
        m_MovePosivite = m_IsRun = true;
        m_IsMove = false;
        m_MoveSpeed = m_MoveSpeedX = m_MoveSpeedY = m_MoveSpeedAcc = m_MoveSpeedYAcc = m_MoveSpeedExtra = FFactor.zero;
        m_MoveSpeedRate = FFactor.one;
        m_NowelX = new FFactor(global.nowelX);
        m_RunSpeedFactor = new FFactor(global.runSpeedFactor);
        m_WalkSpeedFactor = new FFactor(global.walkSpeedFactor);
        m_ZMoveSpeedFactor = new FFactor(global.zSpeedFactor);
        m_GravityFactor = new FFactor(global.gravityFactor);
        m_FallGravityRate = m_CurrentGravityRate = new FFactor(global.floatUpGravityRate);
        m_BounceGravityRate = new FFactor(GetFirstOrZero(global.groundingfloatUpGravityRates));
    }

    /// <summary>
    /// Returns whether the unit can move to a position. A blocked position is only allowed if the unit is already in a blocked area, for example because a large
    /// object has appeared there, and if the movement leads out of this area.
    /// </summary>
    private bool CanMoveTo(FVector3 pos)
    {
        var blocks = CurScene.BlockData;
        if (!blocks.IsInBlock(pos))
            return true;
        // A unit that leaves a crate must not walk through a wall next to it.
        return !pos.IsEqualXZ(m_Position) && blocks.IsInBlock(m_Position) && (blocks.IsWall(m_Position) || !blocks.IsWall(pos))
            && blocks.FindFreePositionBehind(pos, (pos - m_Position) with { y = 0 }) is { } exit && !CurScene.IsCutOffFrom(m_Position, exit);
    }

    private static int GetFirstOrZero(int[]? values) => values is [var first, ..] ? first : 0;

    private void SetPositionClampedToGround(FVector3 pos, bool immediate)
    {
        pos.y = Math.Max(pos.y, m_OriginHeight);
        m_Position = pos;
        if (immediate)
            UpdatePositionGraphic(1);
    }

    // Returns the speed after accelerating or braking for the given time. Braking stops at 0 and never reverses the direction.
    private static FFactor Accelerate(FFactor speed, FFactor acceleration, FFactor time)
    {
        if (speed.IsZero || acceleration.IsZero)
            return speed;

        bool forward = speed > 0;
        speed += (forward ? 1 : -1) * acceleration * time;
        return forward ? FFactor.Max(speed, FFactor.zero) : FFactor.Min(speed, FFactor.zero);
    }

    private void Walk(FFactor time)
    {
        var speed = m_MoveSpeed + m_MoveSpeedExtra;
        if (speed.IsZero || StateController.HasState(UNIT_S_STATE.FloatUp | UNIT_S_STATE.Lying))
            return;

        var factor = m_IsRun ? m_RunSpeedFactor : m_WalkSpeedFactor;
        if (m_IsEscape)
            factor = -factor;
        var distance = factor * time * m_MoveSpeedRate * speed;
        SetPosition(m_Position + GetMoveDirection() * distance.single, false);
    }

    private FVector3 GetMoveDirection()
    {
        if (TrackLogic is { IsOwnerRunning: false, MoveDirection: var tracked })
            return tracked with { z = tracked.z * m_ZMoveSpeedFactor };
        if (_cachedMoveDirection.Angle != (m_Angle.nom, m_Angle.den))
        {
            FMath.sincos(out var sin, out var cos, m_Angle / 180 * FFactor.pi);
            _cachedMoveDirection = ((m_Angle.nom, m_Angle.den), new FVector3(sin.single, 0, (cos * m_ZMoveSpeedFactor).single));
        }
        return _cachedMoveDirection.Direction;
    }

    private void Fall(FFactor time)
    {
        if (!IsAboveBirthY() && m_MoveSpeedY.IsZero)
        {
            m_Position.y = m_OriginHeight;
            m_MoveSpeedY = m_MoveSpeedX = FFactor.zero;
            return;
        }

        bool ignoresWeight = StateController.HasState(UNIT_S_STATE.FloatUp | UNIT_S_STATE.Lying) && m_MoveSpeedY <= 0;
        m_RealGravity = ignoresWeight ? m_GravityFactor * m_CurrentGravityRate : m_GravityFactor * UnitData.Weight * m_CurrentGravityRate;
        bool wasRising = m_MoveSpeedY > 0;
        m_MoveSpeedY += m_RealGravity * time;
        m_Position.y += (m_MoveSpeedY * time).vint.i;
        MoveHorizontallyInAir(time);

        if (wasRising && m_MoveSpeedY <= 0)
            EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnMoveTop);
        if (IsAboveBirthY() || StateController.HasState(UNIT_S_STATE.DropScene))
            return;

        m_Position.y = m_OriginHeight;
        m_MoveSpeedY = m_MoveSpeedX = FFactor.zero;
        EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnHitGround);
    }

    /// <summary>Moves an airborne unit along the x axis and reduces its horizontal speed.</summary>
    private void MoveHorizontallyInAir(FFactor time)
    {
        if (!m_MoveSpeedX.IsZero && !m_NowelX.IsZero)
        {
            bool forward = m_MoveSpeedX > 0;
            m_MoveSpeedX += m_NowelX * (forward ? -1 : 1);
            m_MoveSpeedX = forward ? FFactor.Max(m_MoveSpeedX, FFactor.zero) : FFactor.Min(m_MoveSpeedX, FFactor.zero);
        }
        var target = m_Position;
        target.x += (m_MoveSpeedX * time).vint.i;
        if (target.x != m_Position.x && !CurScene.BlockData.IsInBlock(target))
            m_Position = target;
    }
}
