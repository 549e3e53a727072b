using Frameward.Game.Battle.Levels;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.View;
using Frameward.Game.Config;
using Frameward.Game.Shell.Resources;

namespace Frameward.Presentation.Cameras;

/// <summary>Controls the battle camera, which follows an actor and looks at the room from the front.</summary>
public sealed partial class BattleCameraControl : IBattleCameraControl
{
    /// <summary>The stiffness of the camera springs, in 1/s. Higher values make the camera respond faster.</summary>
    private const float FollowStiffness = 16, LookAheadStiffness = 3.5f;

    /// <summary>The screen aspect ratio for which each room's camera limits are designed.</summary>
    private const float ReferenceAspectRatio = 16 / 9f;

    private readonly CameraShakePlayer _shakePlayer = new();
    private readonly CameraAnimationPlayer _animationPlayer = new();
    private float m_Height, _distance, m_Angle, _fov;
    private LevelSceneData? m_SceneData;
    private BattleActor? m_Actor;
    private Camera? _camera;

    // The x coordinate of the dead zone's centre. The camera ignores movement along the x axis inside this zone.
    private float _deadZoneCenter;
    private int _lookAheadDirection = 1;
    private Spring _lookAheadOffset, _centerX, _centerZ;

    /// <summary>The camera position before animation and shake offsets are added.</summary>
    private Vec3 _basePosition;

    // The default follow type. The newest temporary follow type overrides it.
    private CameraFollowType _baseFollowType = CameraFollowType.Limit;
    private readonly List<CameraFollowType> _temporaryFollowTypes = [];
    private Vec3 _skillCameraOffset;
    private Vec3? _followedPoint;
    private int _freeCameraReferenceCount;

    /// <summary>The camera that the battle uses. Cached, because <see cref="World.MainCamera"/> may change during a cutscene.</summary>
    public Camera? MainCamera => _camera.Exists() ? _camera : _camera = World.MainCamera;

    public SceneObject? CameraTransform => MainCamera?.SceneObject;
    public CameraFollowType Type => _temporaryFollowTypes is [.., var newest] ? newest : _baseFollowType;
    public BattleUnit? m_FollowMatter { get; private set; }

    private static BattleGlobalConfig Global => BattleUiHelper.Global;
    private static float LookAheadDistance => DeadZoneHalfWidth * 3;

    /// <summary>Half the width of the dead zone. It is smaller on narrow screens, so that the actor stays visible.</summary>
    private static float DeadZoneHalfWidth => Global.cameraMoveLimitX / 2 * MathF.Min(1, Screen.Width / (float)Screen.Height / ReferenceAspectRatio);

    public void InitData(LevelSceneData sceneData, CameraFollowType type, bool isApply)
    {
        m_SceneData = sceneData;
        ClearTemporaryFollowTypes();
        _baseFollowType = type;
        ResetConfigData();
        ApplyCullingMask();
        ApplyPostProcessing(sceneData.PostProcessResPath);
        if (isApply)
            SnapTo(m_Actor);
    }

    public void ResetConfigData()
    {
        if (m_SceneData?.m_Database is { IsCustomCameraParam: true } room)
            (m_Height, _distance, m_Angle, _fov) = (room.CustomCameraHeight, room.CustomCameraDistance, room.CustomCameraAngle, room.CustomCameraFOV);
        else
            (m_Height, _distance, m_Angle, _fov) = (Global.cameraHeight, Global.cameraDistance, Global.cameraAngle, Global.cameraFOV);
        UpdateCamera();
    }

    public void SetHeight(float height) => SetCameraParameter(ref m_Height, height);
    public void SetDistance(float distance) => SetCameraParameter(ref _distance, distance);
    public void SetAngle(float angle) => SetCameraParameter(ref m_Angle, angle);
    public void SetFOV(float fov) => SetCameraParameter(ref _fov, fov);

    public void SetActor(BattleActor? actor, bool isApplyTo)
    {
        m_Actor = actor;
        if (isApplyTo)
            SnapTo(actor);
    }

    public void ChangeFollowTarget(BattleActor? actor) => SetActor(actor, false);

    public void DirectSetToActor() => SnapTo(m_Actor?.IsExist() == true ? m_Actor : BattleUiHelper.Scene?.MainActor);

    public void LateUpdate(int delta)
    {
        float seconds = delta / 1000f;
        if (Type == CameraFollowType.Matter && (m_FollowMatter?.Avatar.m_RootTransform?.WorldPosition ?? _followedPoint) is { } target)
            MoveTowards(target, seconds);
        else if (Type != CameraFollowType.Free && m_Actor?.Avatar.m_RootTransform is { } actor)
            FollowActor(actor.WorldPosition, seconds);
        _animationPlayer.Update(seconds);
        _shakePlayer.Update(seconds);
        UpdateCamera();
    }

    public void PlayCameraAnimation(string clip, bool once)
    {
        if (ResourcesManager.Instance.LoadBattleCameraAnimation(clip) is { } found)
            _animationPlayer.Play(found, once);
    }

    public void AddShakeData(BattleCameraShakeData data) => _shakePlayer.Add(data);
    public void RemoveShakeData(string key) => _shakePlayer.Remove(key);
    public void PauseShakeData(string key) => _shakePlayer.Pause(key, true);
    public void ResumeShakeData(string key) => _shakePlayer.Pause(key, false);

    public void SetType(CameraFollowType type) => _baseFollowType = type;

    public void AddFreeReference(CameraFollowType type)
    {
        if (_freeCameraReferenceCount++ == 0)
            _temporaryFollowTypes.Add(type);
    }

    public void MinusFreeReference()
    {
        if (_freeCameraReferenceCount > 0 && --_freeCameraReferenceCount == 0)
            _temporaryFollowTypes.RemoveAll(static type => type != CameraFollowType.Matter);
    }

    public void AddPosition(Vec3 offset)
    {
        _basePosition += offset;
        CameraTransform?.WorldPosition += offset;
    }

    public void AddEffectLimitOffset(Vec3 offset)
    {
        if (m_Actor != null)
            _skillCameraOffset += offset;
    }

    public void ResetEffectLimitOffset() => _skillCameraOffset = Vec3.Zero;

    public void SetFollowPosition(Vec3 position, bool first) => FollowTemporarily(position, null);
    public void SetFollowMatter(BattleUnit unit, bool first) => FollowTemporarily(null, unit);
    public void ReleaseFollowPosition() => ReleaseFollowMatter();

    public void ReleaseFollowMatter()
    {
        _temporaryFollowTypes.Remove(CameraFollowType.Matter);
        (_followedPoint, m_FollowMatter) = (null, null);
    }

    public void Dispose()
    {
        _shakePlayer.Clear();
        _animationPlayer.Clear();
        RestoreCameraState();
        ClearTemporaryFollowTypes();
        (m_Actor, m_SceneData, _camera) = (null, null, null);
        (_baseFollowType, _skillCameraOffset) = (CameraFollowType.Limit, Vec3.Zero);
    }

    private void ClearTemporaryFollowTypes()
    {
        ReleaseFollowMatter();
        _temporaryFollowTypes.Clear();
        _freeCameraReferenceCount = 0;
    }

    private void FollowTemporarily(Vec3? point, BattleUnit? unit)
    {
        _temporaryFollowTypes.Remove(CameraFollowType.Matter);
        _temporaryFollowTypes.Add(CameraFollowType.Matter);
        (_followedPoint, m_FollowMatter) = (point, unit);
    }

    private void SetCameraParameter(ref float setting, float value)
    {
        if (setting == value)
            return;
        setting = value;
        UpdateCamera();
    }

    /// <summary>Centres the view on an actor immediately. Uses the simulated position, because the model may still be in the previous room.</summary>
    private void SnapTo(BattleActor? actor)
    {
        if (actor != null && actor.IsExist())
        {
            var position = actor.GetPosition().vector3;
            (_lookAheadDirection, _deadZoneCenter) = (actor.GetFaceDirection(), position.X);
            _lookAheadOffset = new Spring(_lookAheadDirection * LookAheadDistance);
            var center = ClampToCameraLimit(new Vec3(_deadZoneCenter + _lookAheadOffset.Value, 0, position.Z));
            (_centerX, _centerZ) = (new Spring(center.X), new Spring(center.Z));
        }
        UpdateCamera();
    }

    /// <summary>Follows the actor and shifts the view in its direction of movement.</summary>
    private void FollowActor(Vec3 position, float seconds)
    {
        float deadZoneHalfWidth = DeadZoneHalfWidth, deadZoneCenter =
            Math.Clamp(_deadZoneCenter, position.X - deadZoneHalfWidth, position.X + deadZoneHalfWidth);
        if (deadZoneCenter != _deadZoneCenter)
            _lookAheadDirection = deadZoneCenter > _deadZoneCenter ? 1 : -1;
        _deadZoneCenter = deadZoneCenter;
        _lookAheadOffset.MoveTowards(_lookAheadDirection * LookAheadDistance, LookAheadStiffness, seconds);
        MoveTowards(ClampToCameraLimit(new Vec3(_deadZoneCenter + _lookAheadOffset.Value, 0, position.Z)), seconds);
    }

    private void MoveTowards(Vec3 center, float seconds)
    {
        _centerX.MoveTowards(center.X, FollowStiffness, seconds);
        _centerZ.MoveTowards(center.Z, FollowStiffness, seconds);
    }

    /// <summary>Clamps the view centre to the room's camera limits. Narrow screens use wider limits, so that the edges of the room can still be seen.</summary>
    private Vec3 ClampToCameraLimit(Vec3 center)
    {
        if (m_SceneData?.CameraLimit is not { } limit)
            return center;
        float hiddenWidth = MathF.Max(0, ReferenceAspectRatio - Screen.Width / (float)Screen.Height) * _distance * MathF.Tan(float.DegreesToRadians(_fov / 2));
        float maxX = limit.Size.X / 2 + MathF.Abs(hiddenWidth), maxZ = limit.Size.Z / 2;
        Vec3 offset = center - limit.Center;
        return limit.Center + new Vec3(Math.Clamp(offset.X, -maxX, maxX), offset.Y, Math.Clamp(offset.Z, -maxZ, maxZ));
    }

    private void UpdateCamera()
    {
        if (m_SceneData == null || MainCamera is not { } camera)
            return;
        if (Type != CameraFollowType.Free)
        {
            float height = m_SceneData.Own.Position.Y + m_Height;
            if (m_SceneData.m_Database is { IsLimitCameraHeight: true } limits)
                height = Math.Min(height, limits.CameraHeightLimit);
            var center = new Vec3(_centerX.Value, height, _centerZ.Value);
            _basePosition = (Type == CameraFollowType.EffectLimit ? ClampToCameraLimit(center + _skillCameraOffset) : center) - new Vec3(0, 0, _distance);
        }
        camera.SceneObject.WorldPosition = _basePosition + _animationPlayer.Offset + _shakePlayer.Offset;
        camera.SceneObject.EulerAngles = new Vec3(m_Angle, 0, 0) + _animationPlayer.Rotation + _shakePlayer.Rotation;
        (camera.FieldOfView, camera.Near, camera.Far) = (_fov, Global.cameraNearClip, Global.cameraFarClip);
        camera.OrthographicSize = Global.cameraPersp ? 0 : Global.cameraLOSSize;
    }

    /// <summary>A critically damped spring that moves a value smoothly to a target. The result does not depend on the frame rate.</summary>
    private struct Spring(float value)
    {
        private float _speed;

        public float Value { get; private set; } = value;

        public void MoveTowards(float target, float strength, float seconds)
        {
            float distance = Value - target, momentum = _speed + strength * distance, decay = MathF.Exp(-strength * seconds);
            Value = target + (distance + momentum * seconds) * decay;
            _speed = (_speed - strength * momentum * seconds) * decay;
        }
    }
}
