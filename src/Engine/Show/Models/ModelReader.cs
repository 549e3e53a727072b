/*
 * Builds a Model from a model file, or just the shapes when ReadParts is called for the parts of
 * another owner. Joints are read first, since parts and binds refer to them by index, and they
 * pass the same checks as those of figures. Each part gets its common fields and place in
 * ReadPart, then its kind and measures in WithKind. Positions, sizes and turns change axes by
 * exchanging x and z, either through Swap or by the order in which components are picked.
 */
using System.Numerics;

namespace Frameward.Engine;

/// <summary>
/// Reads props and simple models, and the parts that stand in scene files. They are written in the axes of their object
/// (x right, y up, z ahead) and cross into those of models here.
/// </summary>
internal static class ModelReader
{
    public static Model Read(string path, byte[] data)
    {
        Fields file = Fields.Parse(path, data);
        List<ModelJoint> joints = ReadJoints(file);
        Model model = new()
        {
            Joints = joints,
            Shapes = ReadParts(file, joints),
            Binds = ReadBinds(file, joints),
            Height = file.Number("height"),
            States = file.Link<StateSet>("states"),
        };
        file.Done();
        return model;
    }

    /// <summary>The "parts" of a model or of an object in a scene. "colors" and "glow" name colours for them.</summary>
    public static List<ModelShape> ReadParts(Fields owner, List<ModelJoint>? joints = null)
    {
        Fields? names = owner.Object("colors");
        string[] glow = owner.Texts("glow");
        var shapes = new List<ModelShape>();
        foreach (Fields part in owner.Objects("parts"))
        {
            shapes.Add(ReadPart(part, joints, names, glow));
            part.Done();
        }
        return shapes;
    }

    /// <summary>A model that is one piece.</summary>
    public static List<ModelJoint> OneJoint() => [new ModelJoint("root", -1, default)];

    private static List<ModelJoint> ReadJoints(Fields file)
    {
        var joints = new List<ModelJoint>();
        foreach (Fields joint in file.Tuples("joints", "name", "parent", "at"))
            FigureReader.Add(joints, joint,
                new ModelJoint(joint.Text("name"), FigureReader.Parent(joints, joint, joint.Text("parent")), Swap(joint.Vector("at"))));
        // A file without joints still needs one, because parts that name no joint hang on index 0.
        return joints.Count > 0 ? joints : OneJoint();
    }

    private static List<ModelBind> ReadBinds(Fields file, List<ModelJoint> joints)
    {
        if (file.Object("binds") is not { } binds)
            return [];
        return [.. binds.Keys().Select(name =>
        {
            Fields bind = binds.Tuple(name, "joint", "at") ?? throw binds.Wrong(name, "[joint, at] is expected");
            return new ModelBind(name, FigureReader.FindJoint(bind, joints), Matrix4x4.CreateTranslation(Swap(bind.Vector("at"))));
        })];
    }

    private static ModelShape ReadPart(Fields part, List<ModelJoint>? joints, Fields? names, string[] glow)
    {
        // Without a name the part goes to joint 0. A name that is not found gives -1 and is
        // refused, and so is any name when the caller passed no joints.
        int joint = part.Text("joint") is { Length: > 0 } name ? joints?.FindIndex(j => j.Name == name) ?? -1 : 0;
        if (joint < 0)
            throw part.Wrong("joint", $"there is no joint \"{part.Text("joint")}\"");
        Tint color = Color("color", Tint.White);
        float[] flat = part.Numbers("flat", 2) ?? [1, 1];
        ModelShape shape = new(ShapeKind.Ball, joint, Place(part))
        {
            Color = color,
            Fade = Color("fade", color),
            Glow = part.Number("glow", glow.Contains(part.Text("color")) ? 1 : 0),
            Sides = part.Whole("sides", 10),
            Wide = flat[0],
            Deep = flat[1],
            Boxy = part.Number("boxy"),
            Bevel = part.Number("bevel", 0.02f),
            Taper = part.Number("taper", 1),
            Sharp = part.Flag("sharp", part.Has("lathe")),
        };
        return ShapeChecks.Sound(part, WithKind(part, shape));

        // The owner's colour names are tried first, and a text that is not among them is read as a
        // colour itself.
        Tint Color(string key, Tint missing) =>
            part.Has(key) && names != null && names.Has(part.Text(key)) ? names.Color(part.Text(key), missing) : part.Color(key, missing);
    }

    private static ModelShape WithKind(Fields part, ModelShape shape)
    {
        if (part.Numbers("box", 3) is { } box)
            return shape with { Kind = ShapeKind.Box, Size = new Vector3(box[2], box[1], box[0]) };
        if (part.Numbers("ball") is { } ball)
            return shape with { Size = ball.Length == 3 ? new Vector3(ball[2], ball[1], ball[0]) : new Vector3(ball[0]) };
        if (part.Numbers("capsule", 2) is { } capsule)
        {
            // The numbers are radius and whole length, so the two points sit a radius short of the
            // ends: 0.2 and 1 give y of -0.3 and 0.3, and 0.3 + 0.2 reaches 0.5. The minimum keeps
            // the points apart when the length is no more than twice the radius.
            float half = MathF.Max(capsule[1] / 2 - capsule[0], 0.001f);
            return shape with { Kind = ShapeKind.Tube, Path = [new Vector4(0, -half, 0, capsule[0]), new Vector4(0, half, 0, capsule[0])] };
        }
        if (part.Has("lathe"))
            return shape with { Kind = ShapeKind.Lathe, Closed = true, Path = ShapeChecks.Path(part, ShapeKind.Lathe, "lathe") };
        if (part.Has("tube"))
            return shape with
            {
                Kind = ShapeKind.Tube,
                Path = [.. ShapeChecks.Path(part, ShapeKind.Tube, "tube").Select(p => new Vector4(p.Z, p.Y, p.X, p.W))]
            };
        if (part.Object("mesh") is { } mesh)
            return ReadMesh(mesh, shape);
        throw part.Wrong("box", "a box, ball, capsule, lathe, tube or mesh is expected");
    }

    /// <summary>A convex body. Its faces may be written in either direction: here they all turn outwards.</summary>
    private static ModelShape ReadMesh(Fields mesh, ModelShape shape)
    {
        Vector3[] points = [.. (mesh.Rows("points", 3) ?? []).Select(p => new Vector3(p[2], p[1], p[0]))];
        if (points.Length is < 4 or > ushort.MaxValue)
            throw mesh.Wrong("points", "at least 4 points are expected");
        // The average of the points lies inside a convex body, so a normal that points away from
        // it points outwards. The test uses points whose x and z are already exchanged, which
        // matters because that exchange reverses the direction of faces.
        Vector3 middle = points.Aggregate(Vector3.Add) / points.Length;
        var faces = new List<(int, int, int)>();
        foreach (float[] face in mesh.Rows("faces", 3) ?? [])
        {
            if (face.Any(i => i < 0 || i >= points.Length || i != MathF.Floor(i)))
                throw mesh.Wrong("faces", "numbers of points, from 0, are expected");
            // Splits a face into a fan from its first corner: 0, 1, 2, 3 gives (0, 1, 2) and (0,
            // 2, 3).
            for (int i = 2; i < face.Length; i++)
            {
                (int a, int b, int c) = ((int)face[0], (int)face[i - 1], (int)face[i]);
                bool outwards = Vector3.Dot(Vector3.Cross(points[b] - points[a], points[c] - points[a]), points[a] - middle) > 0;
                faces.Add(outwards ? (a, b, c) : (a, c, b));
            }
        }
        mesh.Done();
        return shape with { Kind = ShapeKind.Mesh, Path = [.. points.Select(p => new Vector4(p, 0))], Faces = [.. faces] };
    }

    private static Matrix4x4 Place(Fields part)
    {
        Vector3 turn = part.Vector("turn"), scale = part.Has("scale") ? Scale() : Vector3.One;
        Quat q = Quat.FromEuler(new Vec3(turn.X, turn.Y, turn.Z));
        // Scale, turn and move apply in this order, so the scale follows the part's own axes and
        // does not stretch its position.
        return Matrix4x4.CreateScale(Swap(scale)) * Matrix4x4.CreateFromQuaternion(Swap(q)) * Matrix4x4.CreateTranslation(Swap(part.Vector("at")));

        Vector3 Scale() => part.Numbers("scale") is { Length: 1 } all ? new Vector3(all[0]) : part.Vector("scale");
    }

    private static Vector3 Swap(Vector3 v) => new(v.Z, v.Y, v.X);

    /// <summary>
    /// Exchanging two axes is a reflection, which reverses the sense of a rotation. The axis is
    /// therefore negated as well as swapped, and W stays: a quarter turn about y becomes a quarter
    /// turn the other way.
    /// </summary>
    internal static Quaternion Swap(Quat q) => new(-q.Z, -q.Y, -q.X, q.W);
}
