namespace Frameward.Presentation;

/// <summary>The battle camera: looks into the room from the front and follows one actor along it.</summary>
public partial class BattleCameraControl : IBattleCameraControl
{
    /// <summary>How fast the picture catches up, and the fastest that it swings round to the other side, in metres a second.</summary>
    private const float Pull = 9, Swing = 8;

    private float m_Height, m_Distance, m_Angle, m_Fov;
    private LevelSceneData? m_SceneData;
    private BattleActor? m_Actor;

    // The middle of the picture along the room, its speed, where it is going, and the side to which the actor is on its way.
    private float m_Centre, m_Speed, m_Aim;
    private int m_Side = 1;

    public Camera? MainCamera => World.MainCamera;
    public SceneObject? CameraTransform => MainCamera?.Object;
    public CameraFollowType Type { get; private set; } = CameraFollowType.Limit;

    private static BattleGlobalConfig Global => DataManager.GetContainer<BattleGlobalsConfig>().Global;

    public void InitData(LevelSceneData sceneData, CameraFollowType type, bool isApply)
    {
        m_SceneData = sceneData;
        Type = type;
        ResetConfigData();
        if (isApply) DirectSetToActor();
    }

    public void ResetConfigData()
    {
        if (m_SceneData?.m_Database is { IsCustomCameraParam: true } room)
            (m_Height, m_Distance, m_Angle, m_Fov) = (room.CustomCameraHeight, room.CustomCameraDistance, room.CustomCameraAngle, room.CustomCameraFOV);
        else
            (m_Height, m_Distance, m_Angle, m_Fov) = (Global.cameraHeight, Global.cameraDistance, Global.cameraAngle, Global.cameraFOV);
    }

    public void SetHeight(float height) => m_Height = height;
    public void SetDistance(float distance) => m_Distance = distance;
    public void SetAngle(float angle) => m_Angle = angle;
    public void SetFOV(float fov) => m_Fov = fov;

    public void SetActor(BattleActor? actor, bool isApplyTo)
    {
        m_Actor = actor;
        if (isApplyTo) DirectSetToActor();
    }

    public void ChangeFollowTarget(BattleActor? actor) => SetActor(actor, false);

    public void DirectSetToActor()
    {
        if (Followed() is { } at)
        {
            m_Side = m_Actor!.GetFaceDirection();
            m_Aim = m_Centre = Limited(at.X + m_Side * Global.cameraMoveLimitX);
            m_Speed = 0;
        }
        Place();
    }

    public void LateUpdate(int delta)
    {
        if (Followed() is { } at) Follow(at.X, delta / 1000f);
        Place();
    }

    public void Dispose() => (m_Actor, m_SceneData) = (null, null);

    private Vec3? Followed() => m_Actor?.Avatar.m_RootTransform?.WorldAt;

    /// <summary>Keeps the picture ahead of an actor on its way. One that only turns, as in a fight, does not move it.</summary>
    private void Follow(float x, float seconds)
    {
        float ahead = Global.cameraMoveLimitX, front = x + m_Side * ahead;
        if ((m_Aim - front) * m_Side > ahead)
        {
            m_Side = -m_Side;
            front = x + m_Side * ahead;
        }
        if ((front - m_Aim) * m_Side > 0) m_Aim += Math.Clamp(front - m_Aim, -Swing * seconds, Swing * seconds);

        // A spring without overshoot, exact for any length of frame.
        float away = m_Centre - Limited(m_Aim), pulled = m_Speed + Pull * away, fading = MathF.Exp(-Pull * seconds);
        m_Centre += (away + pulled * seconds) * fading - away;
        m_Speed = (m_Speed - Pull * pulled * seconds) * fading;
    }

    private float Limited(float x) =>
        m_SceneData?.CameraLimit is { } limit ? Math.Clamp(x, limit.Centre.X - limit.Size.X / 2, limit.Centre.X + limit.Size.X / 2) : x;

    private void Place()
    {
        if (MainCamera is not { } camera) return;
        var room = m_SceneData?.Own.Position ?? Vec3.Zero;
        float z = m_SceneData?.CameraLimit.Centre.Z ?? 0, height = m_Height;
        if (m_SceneData?.m_Database is { IsLimitCameraHeight: true } limits) height = Math.Min(height, limits.CameraHeightLimit);
        camera.Object.WorldAt = new Vec3(m_Centre, room.Y + height, z - m_Distance);
        camera.Object.Euler = new Vec3(m_Angle, 0, 0);
        (camera.FieldOfView, camera.Near, camera.Far) = (m_Fov, Global.cameraNearClip, Global.cameraFarClip);
        camera.Flat = Global.cameraPersp ? 0 : Global.cameraLOSSize;
    }
}
