using Frameward.Game.Battle.Levels;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.View;
using Frameward.Game.Config;
using Frameward.Game.Shell.Resources;

namespace Frameward.Presentation.Cameras;

/// <summary>The battle camera: looks into the room from the front and follows one actor along it.</summary>
public sealed partial class BattleCameraControl : IBattleCameraControl
{
    /// <summary>How strongly the picture is pulled after the actor, and how gently round to its other side.</summary>
    private const float Chase = 16, Turn = 3.5f;

    /// <summary>The shape of the screen that the limits of rooms are made for.</summary>
    private const float UsualAspect = 16 / 9f;

    private readonly CameraShakes _shakes = new();
    private readonly CameraClip _animation = new();
    private float m_Height, _distance, m_Angle, _fov;
    private LevelSceneData? m_SceneData;
    private BattleActor? m_Actor;
    private Camera? _camera;

    // Along the room: the place around which the actor may step without moving the picture, the side to which it is on its
    // way, how far the picture is ahead of it there, and the picture's middle. Then the middle into the room.
    private float _held;
    private int _side = 1;
    private Spring _ahead, _centre, _depth;

    /// <summary>Where the camera stands before animation and shake.</summary>
    private Vec3 _place;

    // The type that the room or an element for everybody has set, and above it what skills borrow the camera for, the newest
    // last. Nobody keeps the type from before: looks overlap and end in any order.
    private CameraFollowType _ownType = CameraFollowType.Limit;
    private readonly List<CameraFollowType> _borrowed = [];
    private Vec3 _effectOffset;
    private Vec3? _followedPoint;
    private int _freeReferences;

    /// <summary>The scene's main camera at first use; it stays ours while a cut scene shows its own.</summary>
    public Camera? MainCamera => _camera.Exists() ? _camera : _camera = World.MainCamera;

    public SceneObject? CameraTransform => MainCamera?.Object;
    public CameraFollowType Type => _borrowed is [.., var newest] ? newest : _ownType;
    public BattleUnit? m_FollowMatter { get; private set; }

    private static BattleGlobalConfig Global => Showing.Global;
    private static float Lead => Slack * 3;

    /// <summary>On a narrow screen whoever is followed stays nearer to its middle, or he would leave it.</summary>
    private static float Slack => Global.cameraMoveLimitX / 2 * MathF.Min(1, Screen.Width / (float)Screen.Height / UsualAspect);

    public void InitData(LevelSceneData sceneData, CameraFollowType type, bool isApply)
    {
        m_SceneData = sceneData;
        ForgetLooks();
        _ownType = type;
        ResetConfigData();
        ApplyLayers();
        ApplyProfile(sceneData.PostProcessResPath);
        if (isApply)
            SnapTo(m_Actor);
    }

    public void ResetConfigData()
    {
        if (m_SceneData?.m_Database is { IsCustomCameraParam: true } room)
            (m_Height, _distance, m_Angle, _fov) = (room.CustomCameraHeight, room.CustomCameraDistance, room.CustomCameraAngle, room.CustomCameraFOV);
        else
            (m_Height, _distance, m_Angle, _fov) = (Global.cameraHeight, Global.cameraDistance, Global.cameraAngle, Global.cameraFOV);
        Place();
    }

    public void SetHeight(float height) => Change(ref m_Height, height);
    public void SetDistance(float distance) => Change(ref _distance, distance);
    public void SetAngle(float angle) => Change(ref m_Angle, angle);
    public void SetFOV(float fov) => Change(ref _fov, fov);

    public void SetActor(BattleActor? actor, bool isApplyTo)
    {
        m_Actor = actor;
        if (isApplyTo)
            SnapTo(actor);
    }

    public void ChangeFollowTarget(BattleActor? actor) => SetActor(actor, false);

    public void DirectSetToActor() => SnapTo(m_Actor?.IsExist() == true ? m_Actor : Showing.Scene?.MainActor);

    public void LateUpdate(int delta)
    {
        float seconds = delta / 1000f;
        if (Type == CameraFollowType.Matter && (m_FollowMatter?.Avatar.m_RootTransform?.WorldPosition ?? _followedPoint) is { } matter)
            PullTo(matter, seconds);
        else if (Type != CameraFollowType.Free && m_Actor?.Avatar.m_RootTransform is { } actor)
            Follow(actor.WorldPosition, seconds);
        _animation.Advance(seconds);
        _shakes.Advance(seconds);
        Place();
    }

    public void PlayCameraAnimation(string clip, bool once)
    {
        if (ResourcesManager.Instance.LoadBattleCameraAnimation(clip) is { } found)
            _animation.Play(found, once);
    }

    public void AddShakeData(BattleCameraShakeData data) => _shakes.Add(data);
    public void RemoveShakeData(string key) => _shakes.Remove(key);
    public void PauseShakeData(string key) => _shakes.Pause(key, true);
    public void ResumeShakeData(string key) => _shakes.Pause(key, false);

    public void SetType(CameraFollowType type) => _ownType = type;

    public void AddFreeReference(CameraFollowType type)
    {
        if (_freeReferences++ == 0)
            _borrowed.Add(type);
    }

    public void MinusFreeReference()
    {
        if (_freeReferences > 0 && --_freeReferences == 0)
            _borrowed.RemoveAll(static type => type != CameraFollowType.Matter);
    }

    public void AddPosition(Vec3 offset)
    {
        _place += offset;
        CameraTransform?.WorldPosition += offset;
    }

    public void AddEffectLimitOffset(Vec3 offset)
    {
        if (m_Actor != null)
            _effectOffset += offset;
    }

    public void ResetEffectLimitOffset() => _effectOffset = Vec3.Zero;

    public void SetFollowPosition(Vec3 position, bool first) => LookAt(position, null);
    public void SetFollowMatter(BattleUnit unit, bool first) => LookAt(null, unit);
    public void ReleaseFollowPosition() => ReleaseFollowMatter();

    public void ReleaseFollowMatter()
    {
        _borrowed.Remove(CameraFollowType.Matter);
        (_followedPoint, m_FollowMatter) = (null, null);
    }

    public void Dispose()
    {
        _shakes.Clear();
        _animation.Clear();
        RestorePicture();
        ForgetLooks();
        (m_Actor, m_SceneData, _camera) = (null, null, null);
        (_ownType, _effectOffset) = (CameraFollowType.Limit, Vec3.Zero);
    }

    private void ForgetLooks()
    {
        ReleaseFollowMatter();
        _borrowed.Clear();
        _freeReferences = 0;
    }

    private void LookAt(Vec3? point, BattleUnit? unit)
    {
        _borrowed.Remove(CameraFollowType.Matter);
        _borrowed.Add(CameraFollowType.Matter);
        (_followedPoint, m_FollowMatter) = (point, unit);
    }

    private void Change(ref float setting, float value)
    {
        if (setting == value)
            return;
        setting = value;
        Place();
    }

    /// <summary>By the logic position: a figure that has just changed rooms is not there yet.</summary>
    private void SnapTo(BattleActor? actor)
    {
        if (actor != null && actor.IsExist())
        {
            var at = actor.GetPosition().vector3;
            (_side, _held) = (actor.GetFaceDirection(), at.X);
            _ahead = new Spring(_side * Lead);
            var centre = Limited(new Vec3(_held + _ahead.At, 0, at.Z));
            (_centre, _depth) = (new Spring(centre.X), new Spring(centre.Z));
        }
        Place();
    }

    /// <summary>Keeps the picture ahead of an actor on its way. One that steps to and fro, as in a fight, does not move it.</summary>
    private void Follow(Vec3 at, float seconds)
    {
        float slack = Slack, held = Math.Clamp(_held, at.X - slack, at.X + slack);
        if (held != _held)
            _side = held > _held ? 1 : -1;
        _held = held;
        _ahead.Pull(_side * Lead, Turn, seconds);
        PullTo(Limited(new Vec3(_held + _ahead.At, 0, at.Z)), seconds);
    }

    private void PullTo(Vec3 centre, float seconds)
    {
        _centre.Pull(centre.X, Chase, seconds);
        _depth.Pull(centre.Z, Chase, seconds);
    }

    /// <summary>On a narrow screen the camera goes farther, so that the ends of the room are still seen.</summary>
    private Vec3 Limited(Vec3 centre)
    {
        if (m_SceneData?.CameraLimit is not { } limit)
            return centre;
        float unseen = MathF.Max(0, UsualAspect - Screen.Width / (float)Screen.Height) * _distance * MathF.Tan(float.DegreesToRadians(_fov / 2));
        float along = limit.Size.X / 2 + MathF.Abs(unseen), into = limit.Size.Z / 2;
        Vec3 away = centre - limit.Center;
        return limit.Center + new Vec3(Math.Clamp(away.X, -along, along), away.Y, Math.Clamp(away.Z, -into, into));
    }

    private void Place()
    {
        if (m_SceneData == null || MainCamera is not { } camera)
            return;
        if (Type != CameraFollowType.Free)
        {
            float height = m_SceneData.Own.Position.Y + m_Height;
            if (m_SceneData.m_Database is { IsLimitCameraHeight: true } limits)
                height = Math.Min(height, limits.CameraHeightLimit);
            var centre = new Vec3(_centre.At, height, _depth.At);
            _place = (Type == CameraFollowType.EffectLimit ? Limited(centre + _effectOffset) : centre) - new Vec3(0, 0, _distance);
        }
        camera.Object.WorldPosition = _place + _animation.Offset + _shakes.Offset;
        camera.Object.EulerAngles = new Vec3(m_Angle, 0, 0) + _animation.Tilt + _shakes.Tilt;
        (camera.FieldOfView, camera.Near, camera.Far) = (_fov, Global.cameraNearClip, Global.cameraFarClip);
        camera.OrthographicSize = Global.cameraPersp ? 0 : Global.cameraLOSSize;
    }

    /// <summary>A value that is pulled to another one without jumps or overshoot, the same for any length of frame.</summary>
    private struct Spring(float at)
    {
        private float _speed;

        public float At { get; private set; } = at;

        public void Pull(float to, float strength, float seconds)
        {
            float away = At - to, pulled = _speed + strength * away, fading = MathF.Exp(-strength * seconds);
            At = to + (away + pulled * seconds) * fading;
            _speed = (_speed - strength * pulled * seconds) * fading;
        }
    }
}
