/*
 * Holds a camera's matrices and axes for one picture, and tells where a point falls in it and
 * whether a ball may touch it. Of builds it from an engine camera, taking place and directions
 * into drawing axes first.
 */
using System.Numerics;

namespace Frameward.Desktop.Drawing;

/// <summary>Where a picture is taken from, in the axes of drawing.</summary>
internal readonly struct Eye
{
    public Matrix4x4 View { get; }
    public Matrix4x4 Lens { get; }
    public Matrix4x4 Both { get; }
    public Vector3 At { get; }
    public Vector3 Ahead { get; }
    public Vector3 Right { get; }
    public Vector3 Up { get; }

    public Eye(Vector3 at, Vector3 ahead, Vector3 up, Matrix4x4 lens)
    {
        (At, Ahead, Lens) = (at, Vector3.Normalize(ahead), lens);
        Right = Vector3.Normalize(Vector3.Cross(Ahead, up));
        // Right and Ahead are perpendicular units, so this needs no normalizing. The up handed in
        // may lean, but must not run along ahead.
        Up = Vector3.Cross(Right, Ahead);
        View = Matrix4x4.CreateLookAt(at, at + Ahead, Up);
        Both = View * lens;
    }

    public static Eye Of(Camera camera, float aspect)
    {
        SceneObject place = camera.Object;
        // A perspective lens needs near above 0 and far beyond near; an orthographic one may keep
        // a near of 0.
        float near = camera.OrthographicSize > 0 ? camera.Near : MathF.Max(camera.Near, 0.01f), far = MathF.Max(camera.Far, near + 1);
        Matrix4x4 lens = camera.OrthographicSize > 0
            ? Matrix4x4.CreateOrthographic(camera.OrthographicSize * 2 * aspect, camera.OrthographicSize * 2, near, far)
            : Matrix4x4.CreatePerspectiveFieldOfView(Math.Clamp(camera.FieldOfView, 1, 170) * MathF.PI / 180, aspect, near, far);
        return new Eye(CoordinateSystems.ToRenderSpace(place.WorldPosition), CoordinateSystems.ToRenderSpace(place.Forward), CoordinateSystems.ToRenderSpace(place.Up), lens);
    }

    /// <summary>Where a point is in the picture: shares of its width and height, from the top left.</summary>
    public Vector2 InPicture(Vector3 at)
    {
        Vector4 on = Vector4.Transform(new Vector4(at, 1), Both);
        // Dividing by W gives -1 to 1 with Y upwards; the middle, 0 and 0, becomes 0.5 and 0.5.
        return new Vector2(on.X / on.W + 1, 1 - on.Y / on.W) / 2;
    }

    /// <summary>Whether a ball may be in the picture.</summary>
    public bool Sees(Vector3 at, float radius)
    {
        Vector4 on = Vector4.Transform(new Vector4(at, 1), Both);
        // The lens's scales turn the radius into clip units and widen the bounds by it.
        float across = on.W + radius * Lens.M11, down = on.W + radius * Lens.M22;
        return on.W > -radius && MathF.Abs(on.X) < across && MathF.Abs(on.Y) < down;
    }
}
