using System.Numerics;

namespace Frameward.Engine;

/// <summary>
/// A joint of a model. If Sway is above 0, the bone at this joint sways like hair or cloth. Tail is the free end of the bone, relative to the joint.
/// </summary>
public sealed record ModelJoint(string Name, int Parent, Vector3 Position, Vector3 Rotation = default, float Sway = 0, Vector3 Tail = default,
    bool Blinks = false);

/// <summary>A named point on a joint to which weapons, effects or UI elements can be attached.</summary>
public sealed record ModelAttachmentPoint(string Name, int Joint, Matrix4x4 Matrix);

/// <summary>One section of a flexible tube. Each section is attached to its own joint.</summary>
/// <param name="StartFraction">Where the section starts along the tube's path, from 0 (start) to 1 (end).</param>
/// <param name="Offset">The position of the joint relative to the first joint of the tube.</param>
public readonly record struct TubeSection(float StartFraction, int Joint, Vector3 Offset);

public enum ShapeKind { Ball, Lathe, Tube, Box, Mesh }

/// <summary>
/// A part of a model, such as a box or a tube. <see cref="Matrix"/> converts points from shape space to joint space, and can mirror the shape.
/// </summary>
public sealed record ModelShape(ShapeKind Kind, int Joint, Matrix4x4 Matrix)
{
    /// <summary>The colour at the start of a tube, or at the top of other shapes.</summary>
    public Color Color { get; init; } = Color.White;

    /// <summary>The colour at the end of a tube, or at the bottom of other shapes.</summary>
    public Color EndColor { get; init; } = Color.White;

    /// <summary>How strongly the surface glows, from 0 to 1. Negative values make it look like polished metal.</summary>
    public float GlowOrMetalness { get; init; }

    /// <summary>The radii of an ellipsoid, or the edge lengths of a box.</summary>
    public Vector3 Size { get; init; }

    /// <summary>
    /// The points that define the shape. For a lathe: the profile from bottom to top, with the radius in X and the height in Y. For a tube: the centre line,
    /// with the radius in W. For a mesh: the vertices.
    /// </summary>
    public Vector4[] Path { get; init; } = [];

    /// <summary>For bendable tubes: the second and later sections, each with its own joint. The first section uses <see cref="Joint"/>.</summary>
    public IReadOnlyList<TubeSection> AdditionalTubeSections { get; init; } = [];

    /// <summary>For meshes: the vertex indices of each triangle, counterclockwise when seen from outside.</summary>
    public (int A, int B, int C)[] Faces { get; init; } = [];

    public int Sides { get; init; } = 12;

    /// <summary>For tubes: scales the width of the cross-section.</summary>
    public float WidthScale { get; init; } = 1;

    /// <summary>For tubes: scales the depth of the cross-section.</summary>
    public float DepthScale { get; init; } = 1;

    /// <summary>For ellipsoids: values above 0 make the shape more like a rounded box.</summary>
    public float Squareness { get; init; }

    /// <summary>For boxes: the width of the bevelled edges.</summary>
    public float Bevel { get; init; } = 0.02f;

    /// <summary>For boxes: the scale of the top.</summary>
    public float TopScale { get; init; } = 1;

    /// <summary>For lathed shapes and tubes: whether the points are connected by straight lines instead of curves.</summary>
    public bool HasStraightSegments { get; init; }

    /// <summary>For lathed shapes: whether the ends are capped. Skirts and sleeves, for example, are left open.</summary>
    public bool HasCaps { get; init; }
}

/// <summary>A character, weapon or prop. Models face +x, with +y up and +z to their right.</summary>
public sealed class Model : Prefab
{
    public required IReadOnlyList<ModelJoint> Joints { get; init; }
    public required IReadOnlyList<ModelShape> Shapes { get; init; }
    public IReadOnlyList<ModelAttachmentPoint> AttachmentPoints { get; init; } = [];
    public float Height { get; init; }

    /// <summary>The asset path of the animation states, or an empty string if the model has none.</summary>
    public string AnimationStateSetPath { get; init; } = "";

    /// <summary>Whether the model is a side-view character. Side-view characters only face left or right, and are turned slightly towards the camera.</summary>
    public bool IsSideViewCharacter { get; init; }

    /// <summary>Returns the index of a joint, or -1 if there is none with this name.</summary>
    public int FindJointIndex(string name)
    {
        for (int i = 0; i < Joints.Count; i++)
            if (Joints[i].Name == name)
                return i;
        return -1;
    }

    protected override SceneObject Build(SceneObject? parent)
    {
        var o = new SceneObject(Name, parent);
        foreach (ModelAttachmentPoint bind in AttachmentPoints)
            _ = new SceneObject(bind.Name, o);
        if (AnimationStateSetPath != "")
            o.Add<Animator>().States = Assets.LoadReferencedAsset<AnimationStateSet>(AnimationStateSetPath);
        o.Add<ModelInstance>().Model = this;
        return o;
    }
}
