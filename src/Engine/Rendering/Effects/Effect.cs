using System.Numerics;

namespace Frameward.Engine;

public enum EffectKind
{
    /// <summary>A disc that faces the viewer.</summary>
    Flash,
    /// <summary>Rays around the middle.</summary>
    Star,
    Ring,
    /// <summary>A number of particles at once.</summary>
    Burst,
    /// <summary>So many particles a second.</summary>
    Stream,
    /// <summary>A ribbon behind the object, or behind the edge of the weapon that it hangs on.</summary>
    Trail,
    /// <summary>A flat shape on the floor: shadows and warnings.</summary>
    Mark,
    /// <summary>Cracks in the floor that glow and cool.</summary>
    Cracks,
    /// <summary>A model that stands there for a while.</summary>
    Model,
    /// <summary>Light on figures and floor.</summary>
    Lamp,
}

public enum EffectShape
{
    /// <summary>A light without an edge.</summary>
    Soft,
    Disc,
    /// <summary>A splinter along its way.</summary>
    Sliver,
    Box,
    Arrow,
    /// <summary>A part of a disc, <see cref="EffectPart.Angle"/> degrees wide, opening towards where the object looks.</summary>
    Fan,
    /// <summary>A strip that starts at the object and runs where it looks.</summary>
    Lane,
}

/// <summary>One part of an effect, as its file describes it. Times are in ms, colours run from birth to end.</summary>
public sealed record EffectPart(EffectKind Kind)
{
    /// <summary>When it starts within the effect, and for how long it lasts.</summary>
    public float StartMs { get; init; }
    public float LengthMs { get; init; }

    public EffectShape Shape { get; init; }
    public Matrix4x4 Matrix { get; init; } = Matrix4x4.Identity;

    /// <summary>How many particles, rays or cracks; particles a second of a stream.</summary>
    public float Count { get; init; }

    /// <summary>Radius, size or reach at birth and at the end. Box, lane and arrow: their length.</summary>
    public Vector2 Size { get; init; } = Vector2.One;
    public Vector2 Width { get; init; }
    public float Angle { get; init; } = 360;
    public Color Color { get; init; } = Color.White;
    public Color EndColor { get; init; } = Color.White;

    /// <summary>Covers what is behind instead of adding light to it.</summary>
    public bool IsOpaque { get; init; }

    /// <summary>Lies on the floor.</summary>
    public bool Flat { get; init; }

    /// <summary>A mark that fills up until its time is over, and then the blow falls.</summary>
    public bool IsHitWarning { get; init; }

    /// <summary>The lowest quality level that shows it.</summary>
    public int MinQualityLevel { get; init; }

    /// <summary>Particles stay behind when the object moves.</summary>
    public bool UsesWorldSpace { get; init; }

    // Particles only.
    public Vector2 Lifetime { get; init; }
    public Vector2 Speed { get; init; }
    public Vector3 Direction { get; init; } = Vector3.UnitY;
    public float Spread { get; init; } = 180;
    public float Gravity { get; init; }
    public bool Bounces { get; init; }

    /// <summary>The template of a <see cref="EffectKind.Model"/>.</summary>
    public string Model { get; init; } = "";
}

/// <summary>Something that flares up and fades, as its file describes it.</summary>
[Scripted]
public sealed class Effect : Prefab
{
    public required int LengthMs { get; init; }
    public bool IsLooping { get; init; }
    internal EffectPart[] Parts { get; init; } = [];
    /// <summary>The parts that are models. Each has a child of the effect's object, in this order.</summary>
    internal EffectPart[] Models { get; init; } = [];

    protected override SceneObject Build(SceneObject? parent)
    {
        var o = new SceneObject(Name, parent);
        foreach (EffectPart part in Models)
        {
            Matrix4x4.Decompose(part.Matrix, out _, out Quaternion turn, out Vector3 at);
            var holder = new SceneObject(part.Model, o)
            {
                Position = new Vec3(at.X, at.Y, at.Z),
                Rotation = new Quat(turn.X, turn.Y, turn.Z, turn.W),
                Scale = Vec3.One * part.Size.X,
            };
            NestedPrefabs.Instantiate(part.Model, holder);
        }
        o.Add<EffectInstance>().Effect = this;
        return o;
    }
}
