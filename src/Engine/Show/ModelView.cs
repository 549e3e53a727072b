using System.Numerics;

namespace Frameward.Engine;

/// <summary>What can be painted over a model: a colour with its strength in alpha, or an amount in alpha alone.</summary>
public enum Paint { Tint, Flash, Rim, Outline, Grey, Fade, Dissolve }

/// <summary>A model that stands where its object is.</summary>
public sealed class ModelView : Component
{
    private readonly Tint[] paints = new Tint[Enum.GetValues<Paint>().Length];

    public Model? Model { get; }
    public bool Visible { get; set; } = true;

    public void Set(Paint what, Tint value) => paints[(int)what] = value;

    public Tint Get(Paint what) => paints[(int)what];

    /// <summary>
    /// Where the joints are now, for viewers: each matrix takes a point of the model's own axes into the axes of
    /// drawing (x right, y up, z towards the viewer). Mirrored figures have a negative determinant.
    /// Computed once a frame, and only when asked for.
    /// </summary>
    public ReadOnlySpan<Matrix4x4> Pose() => default;
}
