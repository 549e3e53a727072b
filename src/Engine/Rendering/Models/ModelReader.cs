/*
 * Builds props and simple models from JSON, and lists of shapes for other owners of "parts". Read
 * needs the joints first, because parts and attachment points refer to them by name. ReadShape
 * collects the attributes that all kinds share, then ReadGeometry chooses the kind by the key that
 * is present. Files have x and z exchanged relative to model space, so positions, sizes, scales
 * and rotations are converted by SwapXZ or by taking components in reverse order. Lathe profiles
 * hold radius and height and stay as they are. Unlike in CharacterModelReader, the suffix R has no
 * effect.
 */
using System.Numerics;

namespace Frameward.Engine;

/// <summary>
/// Reads props, simple models and the shapes in scene files. Converts their coordinates to model space (see <see cref="CoordinateSystems"/>).
/// </summary>
internal static class ModelReader
{
    public static Model Read(string path, byte[] data)
    {
        JsonObjectReader file = JsonObjectReader.Parse(path, data);
        List<ModelJoint> joints = ReadJoints(file);
        // IsSideViewCharacter keeps its default of false, even if the model has animation states.
        Model model = new()
        {
            Joints = joints,
            Shapes = ReadShapes(file, joints),
            AttachmentPoints = ReadAttachmentPoints(file, joints),
            Height = file.GetFloat("height"),
            AnimationStateSetPath = file.GetAssetPath<AnimationStateSet>("states"),
        };
        file.WarnAboutUnreadKeys();
        return model;
    }

    /// <summary>Reads the "parts" of a model or scene object. "colors" defines named colours, and "glow" lists the names of the colours that glow.</summary>
    public static List<ModelShape> ReadShapes(JsonObjectReader owner, List<ModelJoint>? joints = null)
    {
        JsonObjectReader? namedColors = owner.GetObject("colors");
        string[] glowingColors = owner.GetStrings("glow");
        var shapes = new List<ModelShape>();
        foreach (JsonObjectReader part in owner.GetObjects("parts"))
        {
            shapes.Add(ReadShape(part, joints, namedColors, glowingColors));
            part.WarnAboutUnreadKeys();
        }
        return shapes;
    }

    /// <summary>Creates a joint list that only contains a root joint.</summary>
    public static List<ModelJoint> CreateRootOnlyJointList() => [new ModelJoint("root", -1, default)];

    private static List<ModelJoint> ReadJoints(JsonObjectReader file)
    {
        var joints = new List<ModelJoint>();
        // Naming the array elements lets AddJoint and GetParentIndex handle [name, parent, at]
        // like an object with these keys.
        foreach (JsonObjectReader joint in file.GetTuples("joints", "name", "parent", "at"))
            CharacterModelReader.AddJoint(joints, joint,
                new ModelJoint(joint.GetString("name"), CharacterModelReader.GetParentIndex(joints, joint, joint.GetString("parent")),
                    SwapXZ(joint.GetVector3("at"))));
        // The fallback guarantees that joint 0 exists, which parts without a "joint" are attached
        // to.
        return joints.Count > 0 ? joints : CreateRootOnlyJointList();
    }

    private static List<ModelAttachmentPoint> ReadAttachmentPoints(JsonObjectReader file, List<ModelJoint> joints)
    {
        if (file.GetObject("binds") is not { } binds)
            return [];
        return [.. binds.GetKeys().Select(name =>
        {
            JsonObjectReader bind = binds.GetTuple(name, "joint", "at") ?? throw binds.CreateError(name, "[joint, at] is expected");
            return new ModelAttachmentPoint(name, CharacterModelReader.ReadJointIndex(bind, joints),
                Matrix4x4.CreateTranslation(SwapXZ(bind.GetVector3("at"))));
        })];
    }

    private static ModelShape ReadShape(JsonObjectReader part, List<ModelJoint>? joints, JsonObjectReader? namedColors, string[] glowingColors)
    {
        // Without a name, the part uses joint 0. A name that is unknown, or any name when no joint
        // list was passed, gives -1 and throws below.
        int joint = part.GetString("joint") is { Length: > 0 } name ? joints?.FindIndex(j => j.Name == name) ?? -1 : 0;
        if (joint < 0)
            throw part.CreateError("joint", $"there is no joint \"{part.GetString("joint")}\"");
        Color color = ReadColor("color", Color.White);
        float[] flat = part.GetFloats("flat", 2) ?? [1, 1];
        // Ball is only the starting value, which ReadGeometry replaces for the other kinds. A part
        // whose colour name is in glowingColors glows at 1 unless it has its own "glow", and a
        // lathe has straight segments unless "sharp" says otherwise.
        ModelShape shape = new(ShapeKind.Ball, joint, ReadMatrix(part))
        {
            Color = color,
            EndColor = ReadColor("fade", color),
            GlowOrMetalness = part.GetFloat("glow", glowingColors.Contains(part.GetString("color")) ? 1 : 0),
            Sides = part.GetInt("sides", 10),
            WidthScale = flat[0],
            DepthScale = flat[1],
            Squareness = part.GetFloat("boxy"),
            Bevel = part.GetFloat("bevel", 0.02f),
            TopScale = part.GetFloat("taper", 1),
            HasStraightSegments = part.GetBool("sharp", part.Contains("lathe")),
        };
        return ShapeDataReader.ValidateSideCount(part, ReadGeometry(part, shape));

        // Names from "colors" take precedence over what GetColor would make of the same text.
        Color ReadColor(string key, Color missing) =>
            part.Contains(key) && namedColors != null && namedColors.Contains(part.GetString(key)) ? namedColors.GetColor(part.GetString(key), missing)
                : part.GetColor(key, missing);
    }

    /// <summary>
    /// The first key found in this order decides the kind, so a part with both "box" and "ball"
    /// becomes a box.
    /// </summary>
    private static ModelShape ReadGeometry(JsonObjectReader part, ModelShape shape)
    {
        if (part.GetFloats("box", 3) is { } box)
            return shape with { Kind = ShapeKind.Box, Size = new Vector3(box[2], box[1], box[0]) };
        // A single number is the radius of a sphere, and three numbers are the radii in file
        // order.
        if (part.GetFloats("ball") is { } ball)
            return shape with { Size = ball.Length == 3 ? new Vector3(ball[2], ball[1], ball[0]) : new Vector3(ball[0]) };
        if (part.GetFloats("capsule", 2) is { } capsule)
        {
            // The values are radius and total height. [0.1, 1] gives 1 / 2 - 0.1 = 0.4, so the
            // centre line runs from -0.4 to 0.4 and leaves one radius at each end. The minimum
            // keeps the two points apart when the height is no more than twice the radius.
            float half = MathF.Max(capsule[1] / 2 - capsule[0], 0.001f);
            return shape with { Kind = ShapeKind.Tube, Path = [new Vector4(0, -half, 0, capsule[0]), new Vector4(0, half, 0, capsule[0])] };
        }
        if (part.Contains("lathe"))
            return shape with { Kind = ShapeKind.Lathe, HasCaps = true, Path = ShapeDataReader.ReadPathPoints(part, ShapeKind.Lathe, "lathe") };
        if (part.Contains("tube"))
            return shape with
            {
                Kind = ShapeKind.Tube,
                Path = [.. ShapeDataReader.ReadPathPoints(part, ShapeKind.Tube, "tube").Select(p => new Vector4(p.Z, p.Y, p.X, p.W))]
            };
        if (part.GetObject("mesh") is { } mesh)
            return ReadMesh(mesh, shape);
        throw part.CreateError("box", "a box, ball, capsule, lathe, tube or mesh is expected");
    }

    /// <summary>Reads a convex mesh. The winding order of the faces does not matter, because it is corrected here.</summary>
    private static ModelShape ReadMesh(JsonObjectReader mesh, ModelShape shape)
    {
        Vector3[] points = [.. (mesh.GetFloatArrays("points", 3) ?? []).Select(p => new Vector3(p[2], p[1], p[0]))];
        // Missing points end up here as an empty array, which Aggregate below could not handle.
        if (points.Length is < 4 or > ushort.MaxValue)
            throw mesh.CreateError("points", $"4 to {ushort.MaxValue} points are expected");
        // The average of the points lies inside a convex mesh, so it can tell the outer side of a
        // face from the inner one.
        Vector3 center = points.Aggregate(Vector3.Add) / points.Length;
        var faces = new List<(int, int, int)>();
        foreach (float[] face in mesh.GetFloatArrays("faces", 3) ?? [])
        {
            // Indices arrive as floats, so fractions must be refused before the casts below would
            // cut them off.
            if (face.Any(i => i < 0 || i >= points.Length || i != MathF.Floor(i)))
                throw mesh.CreateError("faces", $"indices from 0 to {points.Length - 1} are expected, one for each corner");
            // Splits a polygon into a fan around its first corner: [0, 1, 2, 3] gives the
            // triangles 0, 1, 2 and 0, 2, 3.
            for (int i = 2; i < face.Length; i++)
            {
                (int a, int b, int c) = ((int)face[0], (int)face[i - 1], (int)face[i]);
                // The cross product points to the side from which a, b, c run counterclockwise. If
                // that is not away from the centre, swapping b and c turns the triangle over.
                bool outwards = Vector3.Dot(Vector3.Cross(points[b] - points[a], points[c] - points[a]), points[a] - center) > 0;
                faces.Add(outwards ? (a, b, c) : (a, c, b));
            }
        }
        mesh.WarnAboutUnreadKeys();
        return shape with { Kind = ShapeKind.Mesh, Path = [.. points.Select(p => new Vector4(p, 0))], Faces = [.. faces] };
    }

    private static Matrix4x4 ReadMatrix(JsonObjectReader part)
    {
        // A scale with one number applies to all axes, and a missing scale means 1.
        Vector3 turn = part.GetVector3("turn"), scale = part.Contains("scale") ? Scale() : Vector3.One;
        Quat q = Quat.FromEuler(new Vec3(turn.X, turn.Y, turn.Z));
        // The order is scale, rotation, translation, so "at" is neither scaled nor turned. The
        // Euler angles are combined in file coordinates, and only the finished rotation is
        // converted.
        return Matrix4x4.CreateScale(SwapXZ(scale)) * Matrix4x4.CreateFromQuaternion(SwapXZ(q)) * Matrix4x4.CreateTranslation(SwapXZ(part.GetVector3("at")));

        Vector3 Scale() => part.GetFloats("scale") is { Length: 1 } all ? new Vector3(all[0]) : part.GetVector3("scale");
    }

    private static Vector3 SwapXZ(Vector3 v) => new(v.Z, v.Y, v.X);

    /// <summary>
    /// Exchanging two axes is a reflection, which reverses the sense of a rotation. The vector part
    /// is therefore negated as well as swapped: 90 degrees about y becomes -90 degrees about y.
    /// </summary>
    internal static Quaternion SwapXZ(Quat q) => new(-q.Z, -q.Y, -q.X, q.W);
}
