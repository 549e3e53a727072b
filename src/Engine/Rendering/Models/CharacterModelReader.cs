/*
 * Turns the JSON of a character into a Model. Read builds the joint list first, because shapes and
 * attachment points find their joints in it by name and store the index. A joint whose name ends
 * in R also yields an L joint, and shapes on it are copied to that joint with z negated, unless
 * they are marked "single". Invalid values throw an error created by the reader of the object
 * concerned. WarnAboutUnreadKeys has to come after the last read of an object, or it would report
 * keys that are still to be used. ModelReader shares the joint checks and lookups.
 */
using System.Numerics;

namespace Frameward.Engine;

/// <summary>
/// Reads character models. Characters face +x, with +z to their right. For each joint with the suffix R, a mirrored joint with the suffix L is added.
/// </summary>
internal static class CharacterModelReader
{
    /// <summary>The maximum number of joints that the renderer's shaders support.</summary>
    public const int MaxJoints = 48;

    /// <summary>
    /// Reflects across the plane z = 0, which separates left from right. It is multiplied after a
    /// shape's matrix, so it mirrors the placed shape in joint space and flips the sign of the
    /// determinant.
    /// </summary>
    private static readonly Matrix4x4 _mirrorMatrix = Matrix4x4.CreateScale(1, 1, -1);

    public static Model Read(string path, byte[] data)
    {
        JsonObjectReader file = JsonObjectReader.Parse(path, data);
        float height = file.GetFloat("height");
        List<ModelJoint> joints = ReadJoints(file);
        var shapes = new List<ModelShape>();
        foreach (JsonObjectReader shape in file.GetObjects("shapes"))
            AddShapeAndMirroredCopies(shape, joints, shapes);
        string states = file.GetAssetPath<AnimationStateSet>("states");
        var model = new Model
        {
            Joints = joints,
            Shapes = shapes,
            AttachmentPoints = file.GetObject("binds") is { } binds ? [.. binds.GetMembers().Select(b => ReadAttachmentPoint(b.Key, b.Value, joints))] : [],
            Height = height,
            AnimationStateSetPath = states,
            IsSideViewCharacter = states != "",
        };
        file.WarnAboutUnreadKeys();
        return model;
    }

    /// <summary>
    /// Adds joints in file order. "handR" with the parent "armR" gives handR below armR and handL
    /// below armL, whereas a parent without the suffix, such as "spine", carries both hands.
    /// </summary>
    private static List<ModelJoint> ReadJoints(JsonObjectReader file)
    {
        var joints = new List<ModelJoint>();
        foreach (JsonObjectReader joint in file.GetObjects("joints"))
        {
            string name = joint.GetString("name"), parent = joint.GetString("parent");
            Vector3 at = joint.GetVector3("at"), turn = joint.GetVector3("turn"), tail = joint.GetVector3("tail");
            float sway = joint.GetFloat("sway");
            bool blinks = joint.GetBool("blinks");
            // The && binds more tightly than the ||, so the range applies to each joint, but a
            // tail is only required if sway is above 0.
            if (sway is < 0 or > 1 || sway > 0 && tail == default)
                throw joint.CreateError("sway", "a value from 0 to 1 is expected, and the joint must have a \"tail\"");
            AddJoint(joints, joint, new ModelJoint(name, GetParentIndex(joints, joint, parent), at, turn, sway, tail, blinks));
            // The mirrored parent is already in the list, because reading the R parent added both
            // sides.
            if (GetLeftJointName(name) is { } mirroredName)
                AddJoint(joints, joint, new ModelJoint(mirroredName, GetParentIndex(joints, joint, GetLeftJointName(parent) ?? parent), MirrorZ(at),
                    PoseSolver.MirrorJointAngles(turn), sway,
                    MirrorZ(tail), blinks));
            joint.WarnAboutUnreadKeys();
        }
        return joints.Count > 0 ? joints : throw file.CreateError("joints", "at least one joint is expected");
    }

    /// <summary>
    /// Lookups by name return the first match, so names must be unique. An empty name is refused
    /// because an empty "parent" means that there is no parent. Mirrored joints count towards the
    /// limit: if the R joint is number 48, its L joint throws.
    /// </summary>
    internal static void AddJoint(List<ModelJoint> joints, JsonObjectReader data, ModelJoint joint)
    {
        if (joint.Name == "" || FindJointIndex(joints, joint.Name) >= 0)
            throw data.CreateError("name", $"a unique name is expected, not \"{joint.Name}\"");
        if (joints.Count == MaxJoints)
            throw data.CreateError("name", $"there can be at most {MaxJoints} joints, including the mirrored ones");
        joints.Add(joint);
    }

    /// <summary>
    /// Returns -1 for an empty name, which marks a root. A name that is not in the list yet throws,
    /// so a parent has a lower index than its children.
    /// </summary>
    internal static int GetParentIndex(List<ModelJoint> joints, JsonObjectReader data, string name)
    {
        int found = FindJointIndex(joints, name);
        return found >= 0 || name == "" ? found : throw data.CreateError("parent", $"no joint \"{name}\" is defined before this one");
    }

    private static ModelAttachmentPoint ReadAttachmentPoint(string name, JsonObjectReader data, List<ModelJoint> joints)
    {
        int joint = ReadJointIndex(data, joints);
        Matrix4x4 place = ReadMatrix(data);
        data.WarnAboutUnreadKeys();
        return new ModelAttachmentPoint(name, joint, place);
    }

    /// <summary>
    /// One entry gives up to four shapes: "mirror" adds a reflected copy on the same joint, and a
    /// joint with the suffix R doubles the result for the L joint.
    /// </summary>
    private static void AddShapeAndMirroredCopies(JsonObjectReader data, List<ModelJoint> joints, List<ModelShape> shapes)
    {
        string[] jointNames = data.GetStrings("along");
        // The first name in "along" takes the place of "joint". ReadJointIndex throws by itself,
        // so a negative index below can only come from "along", and jointNames[0] exists.
        int joint = jointNames.Length > 0 ? FindJointIndex(joints, jointNames[0]) : ReadJointIndex(data, joints);
        if (joint < 0)
            throw data.CreateError("along", $"there is no joint \"{jointNames[0]}\"");
        ModelShape shape = ReadShape(data, joint);
        if (jointNames.Length > 1)
            shape = shape with { AdditionalTubeSections = CreateAdditionalTubeSections(data, shape, jointNames, joints) };
        List<ModelShape> jointShapes = [shape];
        if (data.GetBool("mirror"))
            jointShapes.Add(shape with { Matrix = shape.Matrix * _mirrorMatrix });
        shapes.AddRange(jointShapes);
        // "single" is only read for joints with the suffix R, so on other joints it is reported as
        // an unread key.
        if (GetLeftJointName(joints[joint].Name) is { } mirroredName && !data.GetBool("single"))
            shapes.AddRange(jointShapes.Select(original => original with
            {
                Matrix = original.Matrix * _mirrorMatrix,
                Joint = FindJointIndex(joints, mirroredName),
                AdditionalTubeSections = [.. original.AdditionalTubeSections.Select(MirrorBend)]
            }));
        data.WarnAboutUnreadKeys();

        // StartFraction can stay, because the path and the offset are reflected together and the
        // closest point remains the same. A joint without the suffix R is kept.
        TubeSection MirrorBend(TubeSection bend) =>
            bend with { Joint = FindJointIndex(joints, GetLeftJointName(joints[bend.Joint].Name) ?? joints[bend.Joint].Name), Offset = MirrorZ(bend.Offset) };
    }

    /// <summary>
    /// Divides a tube into sections, each of which moves with one joint of a chain. Each section starts at the point on the tube that is closest to its joint.
    /// </summary>
    private static List<TubeSection> CreateAdditionalTubeSections(JsonObjectReader data, ModelShape shape, string[] jointNames, List<ModelJoint> joints)
    {
        var bends = new List<TubeSection>();
        Vector3 offset = default;
        int last = shape.Joint;
        foreach (string name in jointNames.Skip(1))
        {
            int next = FindJointIndex(joints, name);
            // The test for a negative index must come before joints[next]. Because last starts at
            // the shape's own joint, the names have to form an unbroken chain from parent to
            // child.
            if (shape.Kind != ShapeKind.Tube || next < 0 || joints[next].Parent != last)
                throw data.CreateError("along", "only a tube can follow several joints, and each joint must be the parent of the next one");
            // Positions are relative to the parent, so their sum is relative to the first joint.
            // With a knee and a foot each 0.4 below their parent, the offsets are -0.4 and -0.8 in
            // y, and a straight two-point tube from 0 to -0.8 gets the fractions 0.5 and 1.
            offset += joints[next].Position;
            bends.Add(new TubeSection(GetPathFractionClosestToPoint(shape, offset), next, offset));
            last = next;
        }
        return bends;
    }

    /// <summary>
    /// Transforms the path to joint space, where the point is given, and projects the point onto
    /// each segment. The fraction counts segments, not length: halfway along the second of two
    /// segments is (1 + 0.5) / 2 = 0.75, however long they are. If distances are equal, the earlier
    /// place wins.
    /// </summary>
    private static float GetPathFractionClosestToPoint(ModelShape tube, Vector3 point)
    {
        Vector3[] path = [.. tube.Path.Select(p => Vector3.Transform(new Vector3(p.X, p.Y, p.Z), tube.Matrix))];
        float fraction = 0, minDistance = float.MaxValue;
        for (int i = 0; i + 1 < path.Length; i++)
        {
            Vector3 step = path[i + 1] - path[i];
            // The lower limit on the squared length avoids dividing zero by zero when two path
            // points coincide. Clamping keeps the closest place within the segment.
            float t = Math.Clamp(Vector3.Dot(point - path[i], step) / MathF.Max(step.LengthSquared(), 1e-9f), 0, 1),
                distance = Vector3.Distance(path[i] + step * t, point);
            if (distance < minDistance)
                (minDistance, fraction) = (distance, (i + t) / (path.Length - 1));
        }
        return fraction;
    }

    private static ModelShape ReadShape(JsonObjectReader data, int joint)
    {
        string name = data.GetString("kind");
        // Also serves as the default for "fade", so a shape without "fade" has one colour
        // throughout.
        Color color = data.GetColor("color", Color.White);
        float[] flat = data.GetFloats("flat", 2) ?? [1, 1];
        var shape = new ModelShape(ParseKind(), joint, ReadMatrix(data))
        {
            Color = color,
            EndColor = data.GetColor("fade", color),
            GlowOrMetalness = data.GetFloat("glow"),
            Size = data.GetVector3("size"),
            Sides = data.GetInt("sides", 12),
            WidthScale = flat[0],
            DepthScale = flat[1],
            Squareness = data.GetFloat("boxy"),
            Bevel = data.GetFloat("bevel", 0.02f),
            TopScale = data.GetFloat("taper", 1),
            HasStraightSegments = data.GetBool("sharp"),
        };
        return ShapeDataReader.ValidateSideCount(data, shape with { Path = ShapeDataReader.ReadPathPoints(data, shape.Kind, "path") });

        ShapeKind ParseKind() => name switch
        {
            "ball" => ShapeKind.Ball,
            "lathe" => ShapeKind.Lathe,
            "tube" => ShapeKind.Tube,
            "box" => ShapeKind.Box,
            _ => throw data.CreateError("kind", "ball, lathe, tube or box is expected"),
        };
    }

    /// <summary>
    /// Vectors are multiplied from the left, so the rotation comes first and "at" is not turned by
    /// "turn".
    /// </summary>
    private static Matrix4x4 ReadMatrix(JsonObjectReader data) =>
        Matrix4x4.CreateFromQuaternion(PoseSolver.CreateRotationFromJointAngles(data.GetVector3("turn"))) * Matrix4x4.CreateTranslation(data.GetVector3("at"));

    /// <summary>
    /// An empty name throws too, because AddJoint admits no joint without a name.
    /// </summary>
    internal static int ReadJointIndex(JsonObjectReader data, List<ModelJoint> joints) =>
        FindJointIndex(joints, data.GetString("joint")) is var found and >= 0 ? found
            : throw data.CreateError("joint", $"there is no joint \"{data.GetString("joint")}\"");

    private static int FindJointIndex(List<ModelJoint> joints, string name) => joints.FindIndex(j => j.Name == name);

    /// <summary>
    /// The comparison is case-sensitive: "handR" gives "handL", but "hair" gives null.
    /// </summary>
    private static string? GetLeftJointName(string name) => name.EndsWith('R') ? name[..^1] + "L" : null;

    private static Vector3 MirrorZ(Vector3 v) => v with { Z = -v.Z };
}
