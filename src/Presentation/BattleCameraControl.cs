namespace Frameward.Presentation;

/// <summary>The battle camera: looks into the room from the front and follows one actor along it.</summary>
public partial class BattleCameraControl : IBattleCameraControl
{
    /// <summary>How strongly the picture is pulled after the actor, and how gently round to its other side.</summary>
    private const float Chase = 16, Turn = 3.5f;

    private float m_Height, _distance, m_Angle, _fov;
    private LevelSceneData? m_SceneData;
    private BattleActor? m_Actor;

    // Along the room: the place around which the actor may step without moving the picture, the side to which it is on its
    // way, how far the picture is ahead of it there, and the picture's middle.
    private float _held;
    private int _side = 1;
    private Spring _ahead, _centre;

    public Camera? MainCamera => World.MainCamera;
    public SceneObject? CameraTransform => MainCamera?.Object;
    public CameraFollowType Type { get; private set; } = CameraFollowType.Limit;

    private static BattleGlobalConfig Global => DataManager.GetContainer<BattleGlobalsConfig>().Global;

    public void InitData(LevelSceneData sceneData, CameraFollowType type, bool isApply)
    {
        m_SceneData = sceneData;
        Type = type;
        ResetConfigData();
        if (isApply)
            DirectSetToActor();
    }

    public void ResetConfigData()
    {
        if (m_SceneData?.m_Database is { IsCustomCameraParam: true } room)
            (m_Height, _distance, m_Angle, _fov) = (room.CustomCameraHeight, room.CustomCameraDistance, room.CustomCameraAngle, room.CustomCameraFOV);
        else
            (m_Height, _distance, m_Angle, _fov) = (Global.cameraHeight, Global.cameraDistance, Global.cameraAngle, Global.cameraFOV);
    }

    public void SetHeight(float height) => m_Height = height;
    public void SetDistance(float distance) => _distance = distance;
    public void SetAngle(float angle) => m_Angle = angle;
    public void SetFOV(float fov) => _fov = fov;

    public void SetActor(BattleActor? actor, bool isApplyTo)
    {
        m_Actor = actor;
        if (isApplyTo)
            DirectSetToActor();
    }

    public void ChangeFollowTarget(BattleActor? actor) => SetActor(actor, false);

    public void DirectSetToActor()
    {
        if (Followed() is { } at)
        {
            _side = m_Actor!.GetFaceDirection();
            _held = at.X;
            _ahead = new Spring(_side * Lead);
            _centre = new Spring(Limited(_held + _ahead.At));
        }
        Place();
    }

    public void LateUpdate(int delta)
    {
        if (Followed() is { } at)
            Follow(at.X, delta / 1000f);
        Place();
    }

    public void Dispose() => (m_Actor, m_SceneData) = (null, null);

    private Vec3? Followed() => m_Actor?.Avatar.m_RootTransform?.WorldAt;

    private static float Lead => Global.cameraMoveLimitX * 1.5f;

    /// <summary>Keeps the picture ahead of an actor on its way. One that steps to and fro, as in a fight, does not move it.</summary>
    private void Follow(float x, float seconds)
    {
        float slack = Global.cameraMoveLimitX / 2, held = Math.Clamp(_held, x - slack, x + slack);
        if (held != _held)
            _side = held > _held ? 1 : -1;
        _held = held;
        _ahead.Pull(_side * Lead, Turn, seconds);
        _centre.Pull(Limited(_held + _ahead.At), Chase, seconds);
    }

    private float Limited(float x) =>
        m_SceneData?.CameraLimit is { } limit ? Math.Clamp(x, limit.Centre.X - limit.Size.X / 2, limit.Centre.X + limit.Size.X / 2) : x;

    private void Place()
    {
        if (MainCamera is not { } camera)
            return;
        var room = m_SceneData?.Own.Position ?? Vec3.Zero;
        float z = m_SceneData?.CameraLimit.Centre.Z ?? 0, height = m_Height;
        if (m_SceneData?.m_Database is { IsLimitCameraHeight: true } limits)
            height = Math.Min(height, limits.CameraHeightLimit);
        camera.Object.WorldAt = new Vec3(_centre.At, room.Y + height, z - _distance);
        camera.Object.Euler = new Vec3(m_Angle, 0, 0);
        (camera.FieldOfView, camera.Near, camera.Far) = (_fov, Global.cameraNearClip, Global.cameraFarClip);
        camera.Flat = Global.cameraPersp ? 0 : Global.cameraLOSSize;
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
