namespace Frameward.Presentation.Gallery;

/// <summary>Places the main camera at the position of this object. Used in scenes without a battle.</summary>
public sealed class FixedCamera : Component
{
    /// <summary>The field of view in degrees: vertical on landscape screens, and horizontal on portrait screens.</summary>
    private const float FieldOfView = 28;

    protected override void OnStart()
    {
        if (World.MainCamera is { } camera)
            (camera.SceneObject.Position, camera.SceneObject.Rotation) = (SceneObject.WorldPosition, SceneObject.WorldRotation);
    }

    protected override void OnLateUpdate()
    {
        float aspect = MathF.Min(Screen.Width / (float)Screen.Height, 1);
        World.MainCamera?.FieldOfView = float.RadiansToDegrees(2 * MathF.Atan(MathF.Tan(float.DegreesToRadians(FieldOfView / 2)) / aspect));
    }
}
