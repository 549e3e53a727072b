using System.Numerics;

namespace Frameward.Engine;

/// <summary>
/// A joint of a model. If its sway is above 0, the tail, which is its free end, lags behind movements like hair or cloth. A joint
/// that blinks is an eye, which closes from time to time and when a clip closes it.
/// </summary>
public sealed record ModelJoint(string Name, int Parent, Vector3 Position, Vector3 Rotation = default, float Sway = 0, Vector3 Tail = default,
    bool Blinks = false);

/// <summary>A named point on a joint, to which weapons, effects or displays can be attached.</summary>
public sealed record ModelBindPoint(string Name, int Joint, Matrix4x4 Matrix);

/// <summary>
/// A bend in a tube. From a fraction of its length on, the tube follows another joint. The offset is the position of this joint
/// relative to the first one.
/// </summary>
public readonly record struct ShapeBend(float From, int Joint, Vector3 Offset);

public enum ShapeKind { Ball, Lathe, Tube, Box, Mesh }

/// <summary>One closed surface of a model in its own space. <see cref="Matrix"/> converts it to the space of its joint and may mirror it.</summary>
public sealed record ModelShape(ShapeKind Kind, int Joint, Matrix4x4 Matrix)
{
    /// <summary>The colour at the start of the path, or at the top of shapes without a path.</summary>
    public Color Color { get; init; } = Color.White;

    /// <summary>The colour at the end of the path, or at the bottom of shapes without a path.</summary>
    public Color EndColor { get; init; } = Color.White;

    /// <summary>1 makes the surface emit light. Negative values make it look like polished metal.</summary>
    public float Glow { get; init; }

    /// <summary>The half axes of a ball, or the edge lengths of a box.</summary>
    public Vector3 Size { get; init; }

    /// <summary>Lathe: the radius in X and the height in Y, from bottom to top. Tube: the centre line, with the radius in W. Mesh: the vertices.</summary>
    public Vector4[] Path { get; init; } = [];

    /// <summary>Tube: where it continues on the next joints, so that sleeves and cloth bend without a seam.</summary>
    public IReadOnlyList<ShapeBend> Bends { get; init; } = [];

    /// <summary>Mesh: the vertices of its triangles, counterclockwise when seen from outside.</summary>
    public (int A, int B, int C)[] Faces { get; init; } = [];

    public int Sides { get; init; } = 12;

    /// <summary>Tube: the scale of its cross-section in the x-y plane.</summary>
    public float WidthScale { get; init; } = 1;

    /// <summary>Tube: the scale of its cross-section along z.</summary>
    public float DepthScale { get; init; } = 1;

    /// <summary>Ball: values above 0 make it more like a rounded box.</summary>
    public float Boxy { get; init; }

    /// <summary>Box: the width of its bevelled edges.</summary>
    public float Bevel { get; init; } = 0.02f;

    /// <summary>Box: the scale of its top.</summary>
    public float Taper { get; init; } = 1;

    /// <summary>Lathe and tube: whether the sections between the points are straight instead of curved.</summary>
    public bool Sharp { get; init; }

    /// <summary>Lathe: whether ends with a radius are closed. The ends are open on characters, for skirts and sleeves.</summary>
    public bool Closed { get; init; }
}

/// <summary>A character, weapon or prop, as defined in its file. It faces +x, with y up and its right side at +z.</summary>
public sealed class Model : Prefab
{
    public required IReadOnlyList<ModelJoint> Joints { get; init; }
    public required IReadOnlyList<ModelShape> Shapes { get; init; }
    public IReadOnlyList<ModelBindPoint> BindPoints { get; init; } = [];
    public float Height { get; init; }

    /// <summary>The path of the state set for the model's animator. Empty for models without animation states.</summary>
    public string States { get; init; } = "";

    /// <summary>
    /// Whether the model is a character for the side view. Such a character is half turned to the camera, and mirrored when it
    /// faces left, so that its front stays visible. Other models have the exact rotation of their object.
    /// </summary>
    public bool IsSideView { get; init; }

    /// <summary>Returns the index of a joint, or -1 if there is none with this name.</summary>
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
