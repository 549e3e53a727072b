/*
 * Turns the bytes of a figure file into a Model, and lends its joint checks to ModelReader. Read
 * takes the joints first, because shapes and binds name a joint and keep its index in that list.
 * Parents stand before their children there, and Pose counts on this when it places the joints in
 * one pass. Twins are made while joints and shapes are read, by mirroring z. What a check here
 * refuses is thrown as the exception from Fields.Wrong.
 */
using System.Numerics;

namespace Frameward.Engine;

/// <summary>
/// Reads figure files: joints, shapes that hang on them, bind points. A figure looks along +x, with +z on its right. Whatever
/// is named with a closing R gets a mirrored twin with a closing L.
/// </summary>
internal static class FigureReader
{
    /// <summary>As many as the shaders of viewers take.</summary>
    public const int MostJoints = 48;

    private static readonly Matrix4x4 _mirror = Matrix4x4.CreateScale(1, 1, -1);

    public static Model Read(string path, byte[] data)
    {
        Fields file = Fields.Parse(path, data);
        float height = file.Number("height");
        List<ModelJoint> joints = ReadJoints(file);
        var shapes = new List<ModelShape>();
        foreach (Fields shape in file.Objects("shapes"))
            AddShape(shape, joints, shapes);
        // A link to states also makes the figure side on: Pose then builds its root with
        // SideOnRoot, while a figure without one follows the full turn of its object.
        string states = file.Link<StateSet>("states");
        var model = new Model
        {
            Joints = joints,
            Shapes = shapes,
            Binds = file.Object("binds") is { } binds ? [.. binds.Members().Select(b => ReadBind(b.Key, b.Value, joints))] : [],
            Height = height,
            States = states,
            IsSideOn = states != "",
        };
        file.Done();
        return model;
    }

    private static List<ModelJoint> ReadJoints(Fields file)
    {
        var joints = new List<ModelJoint>();
        foreach (Fields joint in file.Objects("joints"))
        {
            string name = joint.Text("name"), parent = joint.Text("parent");
            Vector3 at = joint.Vector("at"), turn = joint.Vector("turn"), tail = joint.Vector("tail");
            float sway = joint.Number("sway");
            bool blinks = joint.Flag("blinks");
            // Pose raises 1 - sway to a power and normalizes the direction of the tail, so a sway
            // outside 0 to 1 or a tail without length would spoil the trailing.
            if (sway is < 0 or > 1 || sway > 0 && tail == default)
                throw joint.Wrong("sway", "0 to 1 is expected, and a tail");
            Add(joints, joint, new ModelJoint(name, Parent(joints, joint, parent), at, turn, sway, tail, blinks));
            // The twin of the parent was added together with the parent, so it is found here.
            // HandR on armR gives handL on armL, while armR on chest gives armL on the same chest.
            if (Twin(name) is { } twin)
                Add(joints, joint, new ModelJoint(twin, Parent(joints, joint, Twin(parent) ?? parent), Flip(at), Pose.Mirror(turn), sway, Flip(tail), blinks));
            joint.Done();
        }
        return joints.Count > 0 ? joints : throw file.Wrong("joints", "joints are expected");
    }

    /// <summary>
    /// Joints are looked up by name, so a second one of the same name could not be reached, and an
    /// empty name means no parent. Writing armL after armR fails here, since the twin already has
    /// that name.
    /// </summary>
    internal static void Add(List<ModelJoint> joints, Fields data, ModelJoint joint)
    {
        if (joint.Name == "" || Find(joints, joint.Name) >= 0)
            throw data.Wrong("name", $"a name of its own is expected, not \"{joint.Name}\"");
        if (joints.Count == MostJoints)
            throw data.Wrong("name", $"{MostJoints} joints are the most, with all twins");
        joints.Add(joint);
    }

    /// <summary>
    /// Gives -1 for an empty name, which marks a root. The list holds the joints read so far, so a
    /// joint can't hang on itself or on a later one.
    /// </summary>
    internal static int Parent(List<ModelJoint> joints, Fields data, string name)
    {
        int found = Find(joints, name);
        return found >= 0 || name == "" ? found : throw data.Wrong("parent", $"there is no joint \"{name}\" before it");
    }

    private static ModelBind ReadBind(string name, Fields data, List<ModelJoint> joints)
    {
        int joint = FindJoint(data, joints);
        Matrix4x4 place = Place(data);
        data.Done();
        return new ModelBind(name, joint, place);
    }

    private static void AddShape(Fields data, List<ModelJoint> joints, List<ModelShape> shapes)
    {
        string[] along = data.Texts("along");
        int joint = along.Length > 0 ? Find(joints, along[0]) : FindJoint(data, joints);
        if (joint < 0)
            throw data.Wrong("along", $"there is no joint \"{along[0]}\"");
        ModelShape shape = ReadShape(data, joint);
        if (along.Length > 1)
            shape = shape with { Bends = ReadBends(data, shape, along, joints) };
        shapes.Add(shape);
        if (data.Flag("mirror"))
            shapes.Add(shape with { Place = shape.Place * _mirror });
        // ReadJoints has put a twin beside each joint that ends in R, so Find succeeds. The mirror
        // comes after the place and so reflects in the axes of the joint.
        if (Twin(joints[joint].Name) is { } twin && !data.Flag("single"))
            shapes.Add(shape with { Place = shape.Place * _mirror, Joint = Find(joints, twin), Bends = [.. shape.Bends.Select(TwinBend)] });
        data.Done();

        ShapeBend TwinBend(ShapeBend bend) =>
            bend with { Joint = Find(joints, Twin(joints[bend.Joint].Name) ?? joints[bend.Joint].Name), Shift = Flip(bend.Shift) };
    }

    /// <summary>A tube passes on to the next joint where it comes closest to it.</summary>
    private static List<ShapeBend> ReadBends(Fields data, ModelShape shape, string[] along, List<ModelJoint> joints)
    {
        var bends = new List<ShapeBend>();
        // Sums the offsets down the chain, leaving out turns, to get the next joint in the axes of
        // the first: y offsets of -0.3 and -0.25 give -0.3, then -0.55.
        Vector3 shift = default;
        int last = shape.Joint;
        foreach (string name in along.Skip(1))
        {
            int next = Find(joints, name);
            if (shape.Kind != ShapeKind.Tube || next < 0 || joints[next].Parent != last)
                throw data.Wrong("along", "joints are expected that hang on each other, and a tube");
            shift += joints[next].At;
            bends.Add(new ShapeBend(NearestShare(shape, shift), next, shift));
            last = next;
        }
        return bends;
    }

    /// <summary>
    /// Gives the share of the path, from 0 to 1, at which the tube is closest to the point.
    /// Segments count equally whatever their length: with points at y 0, -0.3 and -0.6, a joint at
    /// -0.55 lies 0.83 into the second, so the share is (1 + 0.83) / 2, about 0.92. The 1e-9 keeps
    /// two equal points from dividing by zero.
    /// </summary>
    private static float NearestShare(ModelShape tube, Vector3 point)
    {
        Vector3[] way = [.. tube.Path.Select(p => Vector3.Transform(new Vector3(p.X, p.Y, p.Z), tube.Place))];
        float share = 0, least = float.MaxValue;
        for (int i = 0; i + 1 < way.Length; i++)
        {
            Vector3 step = way[i + 1] - way[i];
            float t = Math.Clamp(Vector3.Dot(point - way[i], step) / MathF.Max(step.LengthSquared(), 1e-9f), 0, 1),
                away = Vector3.Distance(way[i] + step * t, point);
            if (away < least)
                (least, share) = (away, (i + t) / (way.Length - 1));
        }
        return share;
    }

    private static ModelShape ReadShape(Fields data, int joint)
    {
        string name = data.Text("kind");
        Tint color = data.Color("color", Tint.White);
        float[] flat = data.Numbers("flat", 2) ?? [1, 1];
        var shape = new ModelShape(Kind(), joint, Place(data))
        {
            Color = color,
            Fade = data.Color("fade", color),
            Glow = data.Number("glow"),
            Size = data.Vector("size"),
            Sides = data.Whole("sides", 12),
            Wide = flat[0],
            Deep = flat[1],
            Boxy = data.Number("boxy"),
            Bevel = data.Number("bevel", 0.02f),
            Taper = data.Number("taper", 1),
            Sharp = data.Flag("sharp"),
        };
        return ShapeChecks.Sound(data, shape with { Path = ShapeChecks.Path(data, shape.Kind, "path") });

        ShapeKind Kind() => name switch
        {
            "ball" => ShapeKind.Ball,
            "lathe" => ShapeKind.Lathe,
            "tube" => ShapeKind.Tube,
            "box" => ShapeKind.Box,
            _ => throw data.Wrong("kind", "ball, lathe, tube or box is expected"),
        };
    }

    /// <summary>
    /// Turns the shape about its own origin before moving it; the other order would swing it around
    /// the joint.
    /// </summary>
    private static Matrix4x4 Place(Fields data) =>
        Matrix4x4.CreateFromQuaternion(Pose.Bend(data.Vector("turn"))) * Matrix4x4.CreateTranslation(data.Vector("at"));

    internal static int FindJoint(Fields data, List<ModelJoint> joints) =>
        Find(joints, data.Text("joint")) is var found and >= 0 ? found : throw data.Wrong("joint", $"there is no joint \"{data.Text("joint")}\"");

    private static int Find(List<ModelJoint> joints, string name) => joints.FindIndex(j => j.Name == name);

    private static string? Twin(string name) => name.EndsWith('R') ? name[..^1] + "L" : null;

    private static Vector3 Flip(Vector3 v) => v with { Z = -v.Z };
}
