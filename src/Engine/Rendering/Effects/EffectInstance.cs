using System.Numerics;

namespace Frameward.Engine;

/// <summary>The current state of a particle in render space (see <see cref="CoordinateSystems"/>).</summary>
/// <param name="Velocity">The velocity in metres per second.</param>
/// <param name="Progress">The elapsed fraction of the particle's lifetime, from 0 to 1.</param>
public readonly record struct Particle(Vector3 Position, Vector3 Velocity, float Size, Color Color, float Progress);

/// <summary>A cross-section of a trail in render space. Base and Tip are the ends of the weapon's blade, or the same point if there is no weapon.</summary>
/// <param name="Progress">The elapsed fraction of the cross-section's lifetime, from 0 to 1.</param>
public readonly record struct TrailCrossSection(Vector3 Base, Vector3 Tip, float Progress);

/// <summary>Plays an effect at the position of its object. Particles and trails are only computed when they are drawn.</summary>
public sealed class EffectInstance : Component
{
    private readonly record struct RecordedTransform(float Age, Matrix4x4 Matrix, (Vector3 Base, Vector3 Tip)? Blade);

    private static readonly List<EffectPart> _emptyParts = [];

    /// <summary>The recent transforms of the effect, which are needed for trails and for particles in world space.</summary>
    private readonly List<RecordedTransform> _recordedTransforms = [];

    private Effect? _effect;
    private readonly List<EffectPart> _parts = [];
    private int _qualityLevel = int.MaxValue;
    private float _transformHistoryMs;

    [ScriptAccessible]
    public Effect? Effect
    {
        get => _effect;
        set
        {
            _effect = value;
            _transformHistoryMs = value?.Parts.Where(NeedsTransformHistory).Select(p => p.Lifetime.Y).DefaultIfEmpty().Max() ?? 0;
            QualityLevel = _qualityLevel;
            Restart();
        }
    }

    [ScriptAccessible]
    public float Speed { get; set; } = 1;

    [ScriptAccessible]
    public bool Paused { get; set; }

    /// <summary>The duration in ms, or the duration of one loop for looping effects.</summary>
    [ScriptAccessible]
    public int LengthMs => _effect?.LengthMs ?? 0;

    /// <summary>Whether the effect contains an attack warning.</summary>
    public bool HasAttackWarning => _effect != null && Array.Exists(_effect.Parts, static part => part.IsAttackWarning);

    [ScriptAccessible]
    public bool IsLooping => _effect is { IsLooping: true };

    [ScriptAccessible]
    public bool IsPlaying { get; private set; }

    /// <summary>The current quality level. Parts that require a higher level are hidden.</summary>
    [ScriptAccessible]
    public int QualityLevel
    {
        get => _qualityLevel;
        set
        {
            _qualityLevel = value;
            _parts.Clear();
            _parts.AddRange(_effect?.Parts.Where(p => p.MinQualityLevel <= _qualityLevel) ?? []);
            UpdateModels();
        }
    }

    /// <summary>Whether the scale of the parent objects also applies to the effect.</summary>
    [ScriptAccessible]
    public bool ScaleWithParents { get; set; } = true;

    /// <summary>Raised when the effect has finished playing.</summary>
    [ScriptAccessible]
    public Signal Ended { get; } = new();

    /// <summary>The time in ms since the effect started, including completed loops.</summary>
    public float Age { get; private set; }

    [ScriptAccessible]
    public void Restart()
    {
        Age = 0;
        IsPlaying = _effect != null;
        _recordedTransforms.Clear();
        UpdateModels();
    }

    /// <summary>The parts to draw. Empty if the effect is not playing.</summary>
    public ReadOnlyList<EffectPart> Parts => new(IsPlaying ? _parts : _emptyParts);

    /// <summary>Returns the elapsed fraction of a part's duration. The result is below 0 before the part starts, and above 1 after it has ended.</summary>
    public float GetProgress(EffectPart part) => GetProgress(part, Age);

    /// <summary>Returns the matrix that transforms points from the effect's local space to render space.</summary>
    public Matrix4x4 GetRenderMatrix()
    {
        if (ScaleWithParents)
            return CoordinateSystems.GetRenderMatrix(SceneObject);
        CoordinateSystems.UpdateAncestorModelPose(SceneObject);
        return CoordinateSystems.CreateTransformMatrix(SceneObject.WorldPosition, SceneObject.WorldRotation, SceneObject.Scale) * CoordinateSystems.FlipZ;
    }

    /// <summary>Fills a list with the current particles of the given part, which must be a burst or a stream.</summary>
    public void GetParticles(EffectPart part, List<Particle> results)
    {
        results.Clear();
        if (_effect == null || part.Count <= 0)
            return;
        Matrix4x4 place = GetRenderMatrix();
        bool stream = part.Kind == EffectPartKind.Stream;
        // A stream that lasts for the whole loop never stops, so that it also works if there is less than one particle per loop.
        bool isEndless = stream && IsLooping && part.StartMs <= 0 && part.LengthMs >= LengthMs, restarts = IsLooping && !isEndless;
        int particlesPerLoop = isEndless ? int.MaxValue : stream ? CountStreamParticles(part) : (int)part.Count;
        float intervalMs = stream ? 1000 / part.Count : 0, durationMs = (stream ? part.LengthMs : 0) + part.Lifetime.Y;
        int last = restarts ? (int)(Age / LengthMs) : 0, first = restarts ? Math.Max(0, (int)((Age - part.StartMs - durationMs) / LengthMs)) : 0;
        for (int loopIndex = first; loopIndex <= last; loopIndex++)
        {
            float startAge = loopIndex * (float)LengthMs + part.StartMs;
            int from = stream ? Math.Max(0, (int)((Age - startAge - part.Lifetime.Y) / intervalMs)) : 0;
            int to = stream ? Math.Min(particlesPerLoop, (int)((Age - startAge) / intervalMs) + 1) : particlesPerLoop;
            for (int i = from; i < to; i++)
                AddParticle(part, place, loopIndex * particlesPerLoop + i, startAge + i * intervalMs, results);
        }
    }

    /// <summary>
    /// Fills a list with the cross-sections of a trail, from the oldest to the newest. Cross-sections that were recorded before the part started or after it
    /// ended have a progress of 1, so that they are invisible.
    /// </summary>
    public void GetTrailCrossSections(EffectPart part, List<TrailCrossSection> results)
    {
        const int steps = 4;
        results.Clear();
        int first = FindOldestTransformIndexWithin(part.Lifetime.X);
        if (first == _recordedTransforms.Count)
            return;
        for (int i = first; i + 1 < _recordedTransforms.Count; i++)
        {
            RecordedTransform b = _recordedTransforms[i], c = _recordedTransforms[i + 1];
            (Vector3 Base, Vector3 Tip) p0 = GetEnds(_recordedTransforms[Math.Max(i - 1, first)]), p1 = GetEnds(b), p2 = GetEnds(c),
                p3 = GetEnds(_recordedTransforms[Math.Min(i + 2, _recordedTransforms.Count - 1)]);
            for (int s = 0; s < steps; s++)
            {
                float t = s / (float)steps;
                results.Add(new TrailCrossSection(Spline.CatmullRom(p0.Base, p1.Base, p2.Base, p3.Base, t),
                    Spline.CatmullRom(p0.Tip, p1.Tip, p2.Tip, p3.Tip, t), GetTrailProgress(float.Lerp(b.Age, c.Age, t))));
            }
        }
        (Vector3 low, Vector3 tip) = GetEnds(_recordedTransforms[^1]);
        results.Add(new TrailCrossSection(low, tip, GetTrailProgress(_recordedTransforms[^1].Age)));

        // Without a weapon, the trail follows the position of the part.
        (Vector3, Vector3) GetEnds(in RecordedTransform moment)
        {
            Vector3 position = Vector3.Transform(part.Matrix.Translation, moment.Matrix);
            return moment.Blade ?? (position, position);
        }

        float GetTrailProgress(float age) => GetProgress(part, age) is >= 0 and < 1 ? Math.Clamp((Age - age) / part.Lifetime.X, 0, 1) : 1;
    }

    public override void CopyFrom(Component source)
    {
        var other = (EffectInstance)source;
        Effect = other._effect;
        (Speed, Paused, QualityLevel, ScaleWithParents) = (other.Speed, other.Paused, other.QualityLevel, other.ScaleWithParents);
    }

    protected override void OnEnable()
    {
        RenderRegistry.Add(this);
        AnimationSystem.Effects.Add(this);
        Restart();
    }

    protected override void OnDisable()
    {
        RenderRegistry.Remove(this);
        AnimationSystem.Effects.Remove(this);
    }

    internal void Advance(float seconds)
    {
        if (!EnabledInScene || !IsPlaying || Paused)
            return;
        Age += seconds * 1000 * Speed;
        IsPlaying = IsLooping || Age < LengthMs;
        UpdateModels();
        if (!IsPlaying)
            Ended.Emit();
    }

    /// <summary>Records the current transform for trails and for particles in world space.</summary>
    internal void RecordTransform()
    {
        if (_transformHistoryMs <= 0 || Paused || !IsPlaying)
            return;
        _recordedTransforms.RemoveRange(0, FindOldestTransformIndexWithin(_transformHistoryMs));
        if (_recordedTransforms.Count > 0 && _recordedTransforms[^1].Age >= Age)
            return;
        _recordedTransforms.Add(new RecordedTransform(Age, GetRenderMatrix(), FindWeaponBaseAndTip()));
    }

    private float GetProgress(EffectPart part, float effectAge)
    {
        float age = IsLooping ? effectAge % LengthMs : effectAge;
        return part.LengthMs > 0 ? (age - part.StartMs) / part.LengthMs : -1;
    }

    /// <summary>Returns the number of particles that a stream emits before it stops, including the one at its start.</summary>
    private static int CountStreamParticles(EffectPart part)
    {
        const float roundingTolerance = 0.001f; // prevents a particle at the end of the part if the last interval is complete
        return Math.Max(1, (int)MathF.Ceiling(part.Count * part.LengthMs / 1000 - roundingTolerance));
    }

    /// <summary>
    /// Returns the index of the oldest transform that was recorded in the last <paramref name="ms"/> milliseconds, or the number of transforms if there is
    /// none.
    /// </summary>
    private int FindOldestTransformIndexWithin(float ms)
    {
        int first = 0;
        while (first < _recordedTransforms.Count && Age - _recordedTransforms[first].Age > ms)
            first++;
        return first;
    }

    private static bool NeedsTransformHistory(EffectPart part) => part.UseWorldSpace || part.Kind == EffectPartKind.Trail;

    /// <summary>Returns the base and the tip of the weapon at the effect's attachment point, or null if there is no weapon.</summary>
    private (Vector3, Vector3)? FindWeaponBaseAndTip()
    {
        for (SceneObject? holder = SceneObject.Parent; holder != null; holder = holder.Parent)
        {
            for (int i = 0; i < holder.Children.Count; i++)
            {
                if (holder.Children[i].Get<ModelInstance>() is { } weapon && weapon.GetAttachmentPoint("base") is { } low
                    && weapon.GetAttachmentPoint("tip") is { } tip)
                    return (CoordinateSystems.ToRenderSpace(low.WorldPosition), CoordinateSystems.ToRenderSpace(tip.WorldPosition));
            }
            if (holder.Get<ModelInstance>() != null)
                return null;
        }
        return null;
    }

    private void AddParticle(EffectPart part, in Matrix4x4 now, int number, float spawnAge, List<Particle> results)
    {
        float age = Age - spawnAge, life = GetSeededRandomInRange(part.Lifetime, number, 0);
        if (age < 0 || age >= life)
            return;
        Matrix4x4 place = part.Matrix * (part.UseWorldSpace ? GetRenderMatrixAtAge(spawnAge, now) : now);
        float size = MathF.Cbrt(MathF.Abs(place.GetDeterminant())), t = age / 1000, progress = age / life;
        Vector3 velocity = Vector3.TransformNormal(GetParticleDirection(part, number), place) * GetSeededRandomInRange(part.Speed, number, 3),
            at = place.Translation;
        SimulateParticle(ref at, ref velocity, part.Gravity * size, part.Bounces, t);
        results.Add(new Particle(at, velocity, float.Lerp(part.Size.X, part.Size.Y, progress) * size, Color.Lerp(part.Color, part.EndColor, progress),
            progress));
    }

    /// <summary>Simulates a particle for the given time in seconds. Each bounce off the floor reduces its vertical speed.</summary>
    private static void SimulateParticle(ref Vector3 at, ref Vector3 velocity, float gravity, bool bounces, float time)
    {
        const int maxBounces = 3;
        for (int i = 0; bounces && gravity < 0 && i < maxBounces && at.Y >= 0; i++)
        {
            float landing = (-velocity.Y - MathF.Sqrt(velocity.Y * velocity.Y - 2 * gravity * at.Y)) / gravity;
            if (time <= landing)
                break;
            at = (at + velocity * landing) with { Y = 0 };
            velocity.Y = -(velocity.Y + gravity * landing) * 0.4f;
            time -= landing;
        }
        at += velocity * time + new Vector3(0, gravity * time * time / 2, 0);
        velocity.Y += gravity * time;
        if (bounces)
            at.Y = MathF.Max(at.Y, 0);
    }

    /// <summary>Returns the random initial direction of a particle within its emission cone.</summary>
    private Vector3 GetParticleDirection(EffectPart part, int number)
    {
        Vector3 axis = Vector3.Normalize(part.Direction), hint = MathF.Abs(axis.Y) > 0.9f ? Vector3.UnitX : Vector3.UnitY;
        Vector3 side = Vector3.Normalize(Vector3.Cross(axis, hint)), up = Vector3.Cross(side, axis);
        float cos = float.Lerp(1, MathF.Cos(part.Spread * MathF.PI / 180), GetSeededRandom(number, 1)), sin = MathF.Sqrt(MathF.Max(0, 1 - cos * cos));
        (float s, float c) = MathF.SinCos(GetSeededRandom(number, 2) * MathF.Tau);
        return axis * cos + (side * c + up * s) * sin;
    }

    private Matrix4x4 GetRenderMatrixAtAge(float age, in Matrix4x4 now)
    {
        foreach (RecordedTransform moment in _recordedTransforms)
        {
            if (moment.Age >= age)
                return moment.Matrix;
        }
        return now;
    }

    /// <summary>Shows, hides and scales the models of the effect.</summary>
    private void UpdateModels()
    {
        for (int i = 0; i < _effect?.PartsWithModels.Length && i < SceneObject.Children.Count; i++)
        {
            EffectPart part = _effect.PartsWithModels[i];
            SceneObject holder = SceneObject.Children[i];
            if (holder.Name != part.Model)
                continue;
            float progress = GetProgress(part);
            holder.Active = IsPlaying && part.MinQualityLevel <= _qualityLevel && progress is >= 0 and < 1;
            if (holder.Active && part.Size.X != part.Size.Y)
                holder.Scale = Vec3.One * float.Lerp(part.Size.X, part.Size.Y, progress);
        }
    }

    private float GetSeededRandomInRange(Vector2 range, int number, int channel) => float.Lerp(range.X, range.Y, GetSeededRandom(number, channel));

    /// <summary>Returns a random number from 0 to 1 for one property (channel) of a particle. Repeated calls return the same number.</summary>
    private float GetSeededRandom(int number, int channel)
    {
        uint h = (uint)(number * 374761393 + channel * 668265263 + SceneObject.Id * 974634777);
        h = (h ^ h >> 13) * 1274126177;
        return ((h ^ h >> 16) & 0xFFFF) / 65536f;
    }
}
