namespace Frameward.Presentation.Gallery;

/// <summary>Puts the main camera where its own object is: for scenes in which nobody plays.</summary>
public sealed class CameraStand : Component
{
    /// <summary>Degrees from the bottom to the top of the picture, or across one that is higher than wide: else it would show little.</summary>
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
