using System.Numerics;

namespace Frameward.Engine;

public enum EffectPartKind
{
    /// <summary>A disc that faces the camera.</summary>
    Flash,
    /// <summary>Rays around the centre.</summary>
    Star,
    Ring,
    /// <summary>Particles that are emitted all at once.</summary>
    Burst,
    /// <summary>Particles that are emitted continuously.</summary>
    Stream,
    /// <summary>A ribbon behind a moving object. If the effect is attached to a weapon, the ribbon follows the blade.</summary>
    Trail,
    /// <summary>A decal on the floor, for shadows and attack warnings.</summary>
    Mark,
    /// <summary>Glowing cracks in the floor.</summary>
    Cracks,
    /// <summary>A model that is shown for a limited time.</summary>
    Model,
    /// <summary>A light that illuminates characters and the floor.</summary>
    Lamp,
}

public enum EffectPartShape
{
    /// <summary>A glow without a sharp edge.</summary>
    Soft,
    Disc,
    /// <summary>A long, thin particle that points in its direction of movement.</summary>
    Sliver,
    Box,
    Arrow,
    /// <summary>A circular sector with the angle <see cref="EffectPart.Angle"/>, centred on the object's forward direction.</summary>
    Fan,
    /// <summary>A rectangle that starts at the object and extends in its forward direction.</summary>
    Lane,
}

/// <summary>A part of an effect, as defined in the effect file.</summary>
public sealed record EffectPart(EffectPartKind Kind)
{
    /// <summary>The highest quality level. The lowest is 0.</summary>
    public const int HighestQualityLevel = 2;

    /// <summary>The start time within the effect in ms.</summary>
    public float StartMs { get; init; }

    /// <summary>The duration in ms.</summary>
    public float LengthMs { get; init; }

    public EffectPartShape Shape { get; init; }
    public Matrix4x4 Matrix { get; init; } = Matrix4x4.Identity;

    /// <summary>The number of particles, rays or cracks. For a stream, the number of particles emitted per second.</summary>
    public float Count { get; init; }

    /// <summary>
    /// The size of the part or its particles at the start (X) and end (Y) of their lifetime. Depending on the kind and shape of the part, this is a radius, a
    /// length or the range of a light.
    /// </summary>
    public Vector2 Size { get; init; } = Vector2.One;
    public Vector2 Width { get; init; }
    public float Angle { get; init; } = 360;
    public Color Color { get; init; } = Color.White;
    public Color EndColor { get; init; } = Color.White;

    /// <summary>
    /// Whether the part is occluded by objects in front of it. Trails, soft glows and parts on the floor are always depth-tested, regardless of this value.
    /// </summary>
    public bool IsDepthTested { get; init; }

    /// <summary>Whether the part lies flat on the floor.</summary>
    public bool IsHorizontal { get; init; }

    /// <summary>
    /// Whether this part of the effect marks the area that an attack will hit. The marked area fills up gradually and is full at the moment of the hit.
    /// </summary>
    public bool IsAttackWarning { get; init; }

    /// <summary>The lowest quality level at which the part is shown.</summary>
    public int MinQualityLevel { get; init; }

    /// <summary>Whether particles are simulated in world space, so that they do not follow the object.</summary>
    public bool UseWorldSpace { get; init; }

    /// <summary>The minimum and maximum lifetime of a particle or trail segment in ms.</summary>
    public Vector2 Lifetime { get; init; }

    /// <summary>The minimum and maximum initial speed of a particle in metres per second.</summary>
    public Vector2 Speed { get; init; }

    /// <summary>The axis of the cone in which particles are emitted.</summary>
    public Vector3 Direction { get; init; } = Vector3.UnitY;

    /// <summary>The maximum angle in degrees between <see cref="Direction"/> and the initial direction of a particle.</summary>
    public float Spread { get; init; } = 180;

    /// <summary>The vertical acceleration of particles in metres per second squared. Negative values pull them down.</summary>
    public float Gravity { get; init; }

    /// <summary>Whether particles bounce off the floor.</summary>
    public bool Bounces { get; init; }

    /// <summary>The path of the prefab for <see cref="EffectPartKind.Model"/>.</summary>
    public string Model { get; init; } = "";
}

/// <summary>A visual effect, as defined in its file.</summary>
[ScriptAccessible]
public sealed class Effect : Prefab
{
    public required int LengthMs { get; init; }
    public bool IsLooping { get; init; }
    internal EffectPart[] Parts { get; init; } = [];
    /// <summary>The parts that show models. Each instance of the effect has one child object for each of these parts, in the same order.</summary>
    internal EffectPart[] PartsWithModels { get; init; } = [];

    protected override SceneObject Build(SceneObject? parent)
    {
        var o = new SceneObject(Name, parent);
        foreach (EffectPart part in PartsWithModels)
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
