using System.Numerics;

namespace Frameward.Engine;

/// <summary>
/// Converts between coordinate systems. The y axis always points up. World space: x right, z into the screen. Render space: x right, z out of the screen. Model
/// space: x forward, z right. Object space: x right, z forward.
/// </summary>
public static class CoordinateSystems
{
    /// <summary>Converts between model space (x forward, z right) and object space (x right, z forward) by swapping x and z.</summary>
    internal static readonly Matrix4x4 ModelToObjectMatrix = new(0, 0, 1, 0, 0, 1, 0, 0, 1, 0, 0, 0, 0, 0, 0, 1);

    internal static readonly Matrix4x4 FlipZ = Matrix4x4.CreateScale(1, 1, -1);

    public static Vector3 ToRenderSpace(Vec3 world) => new(world.X, world.Y, -world.Z);

    public static Vec3 ToWorldSpace(Vector3 renderPosition) => new(renderPosition.X, renderPosition.Y, -renderPosition.Z);

    /// <summary>
    /// Returns the matrix that transforms points from object space to render space. If the object is attached to a model, updates the pose of the model first.
    /// </summary>
    public static Matrix4x4 GetRenderMatrix(SceneObject o)
    {
        UpdateAncestorModelPose(o);
        return CreateTransformMatrix(o.WorldPosition, o.WorldRotation, o.WorldScale) * FlipZ;
    }

    /// <summary>Updates the pose of the object's nearest ancestor model.</summary>
    internal static void UpdateAncestorModelPose(SceneObject o)
    {
        for (SceneObject? above = o.Parent; above != null; above = above.Parent)
        {
            if (above.Get<ModelInstance>() is { } view)
            {
                view.UpdateJointMatrices();
                return;
            }
        }
    }

    internal static Matrix4x4 CreateTransformMatrix(Vec3 at, Quat turn, Vec3 scale) =>
        Matrix4x4.CreateScale(scale.X, scale.Y, scale.Z)
        * Matrix4x4.CreateFromQuaternion(new Quaternion(turn.X, turn.Y, turn.Z, turn.W))
        * Matrix4x4.CreateTranslation(at.X, at.Y, at.Z);

    /// <summary>Sets the position, rotation and scale of an object to those of a joint.</summary>
    internal static void SetTransformFromJoint(SceneObject o, in Matrix4x4 joint)
    {
        Matrix4x4 world = ModelToObjectMatrix * joint * FlipZ;
        var right = new Vector3(world.M11, world.M12, world.M13);
        float size = right.Length();
        if (size < 1e-6f)
            return;
        bool mirrored = world.GetDeterminant() < 0;
        Matrix4x4 turn = Matrix4x4.CreateScale(mirrored ? -1 / size : 1 / size, 1 / size, 1 / size) * world;
        turn.Translation = default;
        Quaternion q = Quaternion.CreateFromRotationMatrix(turn);
        o.WorldPosition = new Vec3(world.M41, world.M42, world.M43);
        o.WorldRotation = new Quat(q.X, q.Y, q.Z, q.W);
        Vec3 above = o.Parent?.WorldScale ?? Vec3.One;
        o.Scale = new Vec3((mirrored ? -size : size) / ReplaceZeroWithOne(above.X), size / ReplaceZeroWithOne(above.Y), size / ReplaceZeroWithOne(above.Z));

        static float ReplaceZeroWithOne(float scale) => scale == 0 ? 1 : scale;
    }
}
