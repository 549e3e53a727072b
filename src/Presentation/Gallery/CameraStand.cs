namespace Frameward.Presentation.Gallery;

/// <summary>Moves the main camera to its own object's position, for scenes without a battle.</summary>
public sealed class CameraStand : Component
{
    /// <summary>Vertical field of view in degrees, or horizontal if the screen is higher than wide.</summary>
    private const float FieldOfView = 28;

    protected override void OnStart()
    {
        if (World.MainCamera is { } camera)
            (camera.Object.Position, camera.Object.Rotation) = (Object.WorldPosition, Object.WorldRotation);
    }

    protected override void OnLateUpdate()
    {
        float aspect = MathF.Min(Screen.Width / (float)Screen.Height, 1);
        World.MainCamera?.FieldOfView = float.RadiansToDegrees(2 * MathF.Atan(MathF.Tan(float.DegreesToRadians(FieldOfView / 2)) / aspect));
    }
}
