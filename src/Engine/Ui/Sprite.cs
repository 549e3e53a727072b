namespace Frameward.Engine;

/// <summary>
/// A flat picture for the interface. It is either drawn from shapes, then <see cref="Paint"/> makes its pixels at any size,
/// or a PNG file, or the portrait of a model, which the viewer takes itself.
/// </summary>
public sealed class Sprite
{
    /// <summary>Natural size in interface units.</summary>
    public Vec2 Size { get; init; }

    /// <summary>Width of the border that keeps its size when the picture is stretched; 0 stretches everything.</summary>
    public float Border { get; init; }

    /// <summary>The PNG file as it stands, when it is one.</summary>
    public byte[]? Png { get; init; }

    public Portrait? Portrait { get; init; }

    /// <summary>The drawn shapes as pixels of four bytes (red, green, blue, opacity), rows from the top.</summary>
    public byte[] Paint(int width, int height) => new byte[width * height * 4];
}

/// <summary>A picture of a model's upper part on a clear ground.</summary>
/// <param name="Model">Asset path of the model.</param>
/// <param name="Joint">The joint in the middle of the picture.</param>
/// <param name="Rise">How far above the joint the middle lies, in metres.</param>
/// <param name="Height">Metres that fill the picture from bottom to top.</param>
/// <param name="Left">The model looks to the left.</param>
public sealed record Portrait(string Model, string Joint, float Rise, float Height, bool Left);
