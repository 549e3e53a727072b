using System.Numerics;

namespace Frameward.Desktop.Rendering;

/// <summary>The position, orientation and matrices of a camera in render space.</summary>
internal readonly struct Viewpoint
{
    public Matrix4x4 View { get; }
    public Matrix4x4 Projection { get; }
    public Matrix4x4 ViewProjection { get; }
    public Vector3 Position { get; }
    public Vector3 Forward { get; }
    public Vector3 Right { get; }
    public Vector3 Up { get; }

    public Viewpoint(Vector3 position, Vector3 forward, Vector3 up, Matrix4x4 projection)
    {
        (Position, Forward, Projection) = (position, Vector3.Normalize(forward), projection);
        Right = Vector3.Normalize(Vector3.Cross(Forward, up));
        Up = Vector3.Cross(Right, Forward);
        View = Matrix4x4.CreateLookAt(position, position + Forward, Up);
        ViewProjection = View * projection;
    }

    public static Viewpoint FromCamera(Camera camera, float aspect)
    {
        SceneObject cameraObject = camera.SceneObject;
        float near = camera.OrthographicSize > 0 ? camera.Near : MathF.Max(camera.Near, 0.01f), far = MathF.Max(camera.Far, near + 1);
        Matrix4x4 projection = camera.OrthographicSize > 0
            ? Matrix4x4.CreateOrthographic(camera.OrthographicSize * 2 * aspect, camera.OrthographicSize * 2, near, far)
            : Matrix4x4.CreatePerspectiveFieldOfView(Math.Clamp(camera.FieldOfView, 1, 170) * MathF.PI / 180, aspect, near, far);
        return new Viewpoint(CoordinateSystems.ToRenderSpace(cameraObject.WorldPosition), CoordinateSystems.ToRenderSpace(cameraObject.Forward),
            CoordinateSystems.ToRenderSpace(cameraObject.Up), projection);
    }

    /// <summary>Converts a position to viewport coordinates, from (0, 0) at the top left to (1, 1) at the bottom right.</summary>
    public Vector2 ToViewport(Vector3 position)
    {
        Vector4 clipPosition = Vector4.Transform(new Vector4(position, 1), ViewProjection);
        return new Vector2(clipPosition.X / clipPosition.W + 1, 1 - clipPosition.Y / clipPosition.W) / 2;
    }

    /// <summary>Returns half the width of the view in metres at the distance of the given position.</summary>
    public float GetHalfWidthAt(Vector3 position) => Vector4.Transform(new Vector4(position, 1), ViewProjection).W / Projection.M11;

    /// <summary>Returns whether any part of a sphere may be in view.</summary>
    public bool IsSphereVisible(Vector3 position, float radius)
    {
        Vector4 clipPosition = Vector4.Transform(new Vector4(position, 1), ViewProjection);
        float maxX = clipPosition.W + radius * Projection.M11, maxY = clipPosition.W + radius * Projection.M22;
        return clipPosition.W > -radius && MathF.Abs(clipPosition.X) < maxX && MathF.Abs(clipPosition.Y) < maxY;
    }
}
