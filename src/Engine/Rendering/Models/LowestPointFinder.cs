using System.Numerics;

namespace Frameward.Engine;

/// <summary>Finds the lowest point of a posed character, so that the character can be placed on the floor.</summary>
internal sealed class LowestPointFinder
{
    /// <summary>An ellipsoid, disc or point that can touch the floor. The centre and the semi-axes are in joint space.</summary>
    private readonly record struct ContactShape(int Joint, Vector3 Center, Vector3 AxisX, Vector3 AxisY, Vector3 AxisZ);

    private readonly List<ContactShape> _contactShapes = [];

    public LowestPointFinder(Model model)
    {
        foreach (ModelShape shape in model.Shapes)
        {
            if (!IsInSwayingChain(model, shape.Joint))
                Add(shape);
        }
    }

    public float GetLowestHeight(ReadOnlySpan<Matrix4x4> joints)
    {
        float lowest = float.MaxValue;
        foreach (ref readonly ContactShape s in System.Runtime.InteropServices.CollectionsMarshal.AsSpan(_contactShapes))
        {
            ref readonly Matrix4x4 m = ref joints[s.Joint];
            var up = new Vector3(m.M12, m.M22, m.M32);
            var reach = new Vector3(Vector3.Dot(s.AxisX, up), Vector3.Dot(s.AxisY, up), Vector3.Dot(s.AxisZ, up));
            lowest = MathF.Min(lowest, Vector3.Dot(s.Center, up) + m.M42 - reach.Length());
        }
        return _contactShapes.Count > 0 ? lowest : 0;
    }

    /// <summary>Returns whether a joint belongs to swaying hair or cloth.</summary>
    private static bool IsInSwayingChain(Model model, int joint)
    {
        for (int i = joint; i >= 0; i = model.Joints[i].Parent)
        {
            if (model.Joints[i].Sway > 0)
                return true;
        }
        return false;
    }

    private void Add(ModelShape shape)
    {
        switch (shape.Kind)
        {
            case ShapeKind.Ball:
                Add(shape, default, shape.Size);
                break;
            case ShapeKind.Lathe:
                foreach (Vector4 p in shape.Path)
                    Add(shape, new Vector3(0, p.Y, 0), new Vector3(p.X, 0, p.X));
                break;
            case ShapeKind.Tube:
                // For tubes, such as legs, only check the first section. The other sections are usually hidden inside other shapes, such as boots.
                for (int i = 0; i < shape.Path.Length && (shape.AdditionalTubeSections.Count == 0
                    || i / (shape.Path.Length - 1f) < shape.AdditionalTubeSections[0].StartFraction); i++)
                {
                    Vector4 p = shape.Path[i];
                    Add(shape, new Vector3(p.X, p.Y, p.Z), new Vector3(p.W * MathF.Min(shape.WidthScale, shape.DepthScale)));
                }
                break;
            case ShapeKind.Box:
                for (int i = 0; i < 8; i++)
                    Add(shape, shape.Size / 2 * new Vector3((i & 1) * 2 - 1, (i & 2) - 1, (i & 4) / 2 - 1), default);
                break;
            case ShapeKind.Mesh:
                foreach (Vector4 p in shape.Path)
                    Add(shape, new Vector3(p.X, p.Y, p.Z), default);
                break;
        }
    }

    private void Add(ModelShape shape, Vector3 at, Vector3 halfAxes) => _contactShapes.Add(new ContactShape(shape.Joint, Vector3.Transform(at, shape.Matrix),
        Vector3.TransformNormal(new Vector3(halfAxes.X, 0, 0), shape.Matrix),
        Vector3.TransformNormal(new Vector3(0, halfAxes.Y, 0), shape.Matrix),
        Vector3.TransformNormal(new Vector3(0, 0, halfAxes.Z), shape.Matrix)));
}
