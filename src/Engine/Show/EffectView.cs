using System.Numerics;

namespace Frameward.Engine;

/// <summary>An effect that plays where its object is.</summary>
public sealed class EffectView : Component
{
    public Effect? Effect { get; }

    /// <summary>How far it has played, in ms.</summary>
    public float Age { get; }

    /// <summary>Quality level: parts above it are left out.</summary>
    public int Level { get; set; }

    /// <summary>Takes a point of the effect into the axes of drawing.</summary>
    public Matrix4x4 Place() => Matrix4x4.Identity;
}
