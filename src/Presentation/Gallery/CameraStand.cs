namespace Frameward.Presentation.Gallery;

/// <summary>Puts the main camera where its own object is: for scenes in which nobody plays.</summary>
public sealed class CameraStand : Component
{
    protected override void BeforeFirstFrame()
    {
        if (World.MainCamera is { } camera)
            (camera.Object.At, camera.Object.Turn) = (Object.WorldAt, Object.WorldTurn);
    }
}
