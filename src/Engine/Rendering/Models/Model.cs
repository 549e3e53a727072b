using System.Numerics;

namespace Frameward.Engine;

/// <summary>
/// A joint. Sway above 0 lets its free end, the tail, trail behind the movement, the way hair and cloth do. What blinks is
/// an eye: it closes now and then, and when a clip says so.
/// </summary>
public sealed record ModelJoint(string Name, int Parent, Vector3 Position, Vector3 Rotation = default, float Sway = 0, Vector3 Tail = default,
    bool Blinks = false);

/// <summary>A named place on a joint: where weapons, effects and displays are fastened.</summary>
public sealed record ModelBindPoint(string Name, int Joint, Matrix4x4 Matrix);

/// <summary>From a share of a tube's way on it hangs on another joint, which lies so far from the first one.</summary>
public readonly record struct ShapeBend(float From, int Joint, Vector3 Offset);

public enum ShapeKind { Ball, Lathe, Tube, Box, Mesh }

/// <summary>One closed surface of a model, in its own place; <see cref="Matrix"/> takes it to its joint and may mirror it.</summary>
public sealed record ModelShape(ShapeKind Kind, int Joint, Matrix4x4 Matrix)
{
    /// <summary>The two colours, mixed along the shape from its start (a path) or its top (all others).</summary>
    public Color Color { get; init; } = Color.White;
    public Color EndColor { get; init; } = Color.White;

    /// <summary>1 shines by itself, below 0 is polished metal.</summary>
    public float Glow { get; init; }

    /// <summary>Half axes of a ball, whole edges of a box.</summary>
    public Vector3 Size { get; init; }

    /// <summary>Lathe: radius and height in X and Y, lowest first. Tube: the way, with its radius in W. Mesh: the points.</summary>
    public Vector4[] Path { get; init; } = [];

    /// <summary>Tube: where it passes on to the next joints, so that sleeves and cloth bend without a seam.</summary>
    public IReadOnlyList<ShapeBend> Bends { get; init; } = [];

    /// <summary>Mesh: corners of its triangles, seen from outside against the clock.</summary>
    public (int A, int B, int C)[] Faces { get; init; } = [];

    public int Sides { get; init; } = 12;

    /// <summary>Tube: how its section is scaled within the x-y plane and along z.</summary>
    public float WidthScale { get; init; } = 1;
    public float DepthScale { get; init; } = 1;

    /// <summary>Ball: above 0 pushes it towards a rounded box.</summary>
    public float Boxy { get; init; }

    /// <summary>Box: how far its edges are cut, and the scale of its top.</summary>
    public float Bevel { get; init; } = 0.02f;
    public float Taper { get; init; } = 1;

    /// <summary>Lathe and tube: straight between the given points instead of curved.</summary>
    public bool Sharp { get; init; }

    /// <summary>Lathe: an end with a radius gets a lid. Those of figures stay open, for skirts and sleeves.</summary>
    public bool Closed { get; init; }
}

/// <summary>
/// A figure, a weapon or a prop as its file describes it, ready to be made into a mesh. It looks along +x, with y up
/// and its right hand towards +z.
/// </summary>
public sealed class Model : Prefab
{
    public required IReadOnlyList<ModelJoint> Joints { get; init; }
    public required IReadOnlyList<ModelShape> Shapes { get; init; }
    public IReadOnlyList<ModelBindPoint> BindPoints { get; init; } = [];
    public float Height { get; init; }

    /// <summary>The state set that its animator starts with; empty for things that do not move by themselves.</summary>
    public string States { get; init; } = "";

    /// <summary>
    /// A figure of the side view: it shows its good side, half turned to the viewer, and looking left is its mirror
    /// image. Everything else stands exactly as its object does.
    /// </summary>
    public bool IsSideView { get; init; }

    /// <summary>The number of a joint; -1 without one of this name.</summary>
    public int FindJoint(string name)
    {
        for (int i = 0; i < Joints.Count; i++)
            if (Joints[i].Name == name)
                return i;
        return -1;
    }

    protected override SceneObject Build(SceneObject? parent)
    {
        var o = new SceneObject(Name, parent);
        foreach (ModelBindPoint bind in BindPoints)
            _ = new SceneObject(bind.Name, o);
        if (States != "")
            o.Add<Animator>().States = Assets.LoadReference<AnimationStateSet>(States);
        o.Add<ModelInstance>().Model = this;
        return o;
    }
}
