using System.Numerics;

namespace Frameward.Engine;

/// <summary>A particle as it is now, in the axes of drawing.</summary>
/// <param name="Way">Where it flies, in metres a second.</param>
/// <param name="Share">How much of its life is over, 0 to 1.</param>
public readonly record struct Particle(Vector3 At, Vector3 Way, float Size, Tint Color, float Share);

/// <summary>One edge of a ribbon, in the axes of drawing. A ribbon without a blade has both ends in one place.</summary>
/// <param name="Share">How old it is, 0 to 1.</param>
public readonly record struct RibbonEdge(Vector3 Low, Vector3 Tip, float Share);

/// <summary>An effect that plays where its object is. Only its clock runs; what can be seen is computed from it for viewers.</summary>
public sealed class EffectView : Component
{
    private readonly record struct Moment(float Age, Matrix4x4 Place, Vector3 Low, Vector3 Tip);

    private static readonly List<EffectPart> NoParts = [];

    /// <summary>Where it was, as long as something of it still stays behind.</summary>
    private readonly List<Moment> _past = [];

    private Effect? _effect;
    private readonly List<EffectPart> _parts = [];
    private int _level = int.MaxValue;
    private float _longest;

    [Scripted]
    public Effect? Effect
    {
        get => _effect;
        set
        {
            _effect = value;
            _longest = value?.Parts.Where(NeedsPast).Select(p => p.Life.Y).DefaultIfEmpty().Max() ?? 0;
            Level = _level;
            Restart();
        }
    }

    [Scripted]
    public float Speed { get; set; } = 1;

    [Scripted]
    public bool Paused { get; set; }

    /// <summary>How long it lasts, or one round of it.</summary>
    [Scripted]
    public int Ms => _effect?.Ms ?? 0;

    /// <summary>Players read from it where a blow will land.</summary>
    public bool Warns => _effect != null && Array.Exists(_effect.Parts, static part => part.Warns);

    [Scripted]
    public bool Loops => _effect is { Loops: true };

    [Scripted]
    public bool Playing { get; private set; }

    /// <summary>Quality level: parts above it are left out.</summary>
    [Scripted]
    public int Level
    {
        get => _level;
        set
        {
            _level = value;
            _parts.Clear();
            _parts.AddRange(_effect?.Parts.Where(p => p.Level <= _level) ?? []);
            ShowModels();
        }
    }

    /// <summary>Off, the size of the objects above does not count.</summary>
    [Scripted]
    public bool ScaleWithParents { get; set; } = true;

    /// <summary>It has come to its end by itself.</summary>
    [Scripted]
    public Signal Ended { get; } = new();

    /// <summary>Ms that it has played since its start, over all rounds.</summary>
    public float Age { get; private set; }

    [Scripted]
    public void Restart()
    {
        Age = 0;
        Playing = _effect != null;
        _past.Clear();
        ShowModels();
    }

    /// <summary>The parts that can be seen now, for viewers.</summary>
    public Listed<EffectPart> Parts => new(Playing ? _parts : NoParts);

    /// <summary>How much of a part's own time is over, 0 to 1; below 0 or above 1 it is not there.</summary>
    public float Share(EffectPart part)
    {
        float age = Loops ? Age % Ms : Age;
        return part.Ms > 0 ? (age - part.From) / part.Ms : -1;
    }

    /// <summary>Takes a point of the effect into the axes of drawing.</summary>
    public Matrix4x4 Place()
    {
        if (ScaleWithParents)
            return Axes.Place(Object);
        Axes.PoseAbove(Object);
        return Axes.World(Object.WorldAt, Object.WorldTurn, Object.Scale) * Axes.Flip;
    }

    /// <summary>Fills a list with the particles of a burst or stream.</summary>
    public void GetParticles(EffectPart part, List<Particle> into)
    {
        into.Clear();
        if (_effect == null)
            return;
        Matrix4x4 place = Place();
        bool stream = part.Kind == EffectKind.Stream;
        int inRound = (int)(stream ? part.Count * part.Ms / 1000 : part.Count);
        float apart = stream ? 1000 / part.Count : 0, lasts = (stream ? part.Ms : 0) + part.Life.Y;
        int last = Loops ? (int)(Age / Ms) : 0, first = Loops ? Math.Max(0, (int)((Age - part.From - lasts) / Ms)) : 0;
        for (int round = first; round <= last; round++)
        {
            float began = round * (float)Ms + part.From;
            int from = stream ? Math.Max(0, (int)((Age - began - part.Life.Y) / apart)) : 0;
            int to = stream ? Math.Min(inRound, (int)((Age - began) / apart) + 1) : inRound;
            for (int i = from; i < to; i++)
                AddParticle(part, place, round * inRound + i, began + i * apart, into);
        }
    }

    /// <summary>Fills a list with the edges of a trail, the newest last, on a smooth curve.</summary>
    public void GetRibbon(EffectPart part, List<RibbonEdge> into)
    {
        const int steps = 4;
        into.Clear();
        int first = FirstWithin(part.Life.X);
        if (first == _past.Count)
            return;
        for (int i = first; i + 1 < _past.Count; i++)
        {
            Moment a = _past[Math.Max(i - 1, first)], b = _past[i], c = _past[i + 1], d = _past[Math.Min(i + 2, _past.Count - 1)];
            for (int s = 0; s < steps; s++)
            {
                float t = s / (float)steps;
                into.Add(new RibbonEdge(Spline.Through(a.Low, b.Low, c.Low, d.Low, t), Spline.Through(a.Tip, b.Tip, c.Tip, d.Tip, t),
                    Old(float.Lerp(b.Age, c.Age, t))));
            }
        }
        into.Add(new RibbonEdge(_past[^1].Low, _past[^1].Tip, Old(_past[^1].Age)));

        float Old(float age) => Math.Clamp((Age - age) / part.Life.X, 0, 1);
    }

    public override void CopyFrom(Component source)
    {
        var other = (EffectView)source;
        Effect = other._effect;
        (Speed, Paused, Level, ScaleWithParents) = (other.Speed, other.Paused, other.Level, other.ScaleWithParents);
    }

    protected override void WhenEnabled()
    {
        Shown.Add(this);
        MotionSteps.Effects.Add(this);
        Restart();
    }

    protected override void WhenDisabled()
    {
        Shown.Remove(this);
        MotionSteps.Effects.Remove(this);
    }

    internal void Advance(float seconds)
    {
        if (!Running || !Playing || Paused)
            return;
        Age += seconds * 1000 * Speed;
        ShowModels();
        if (Loops || Age < Ms)
            return;
        Playing = false;
        Ended.Fire();
    }

    /// <summary>Notes where it is, for what stays behind.</summary>
    internal void Remember()
    {
        if (_longest <= 0 || Paused || !Playing)
            return;
        _past.RemoveRange(0, FirstWithin(_longest));
        if (_past.Count > 0 && _past[^1].Age >= Age)
            return;
        Matrix4x4 place = Place();
        (Vector3 low, Vector3 tip) = Blade() ?? (place.Translation, place.Translation);
        _past.Add(new Moment(Age, place, low, tip));
    }

    /// <summary>The first moment that is no longer ago than so many ms.</summary>
    private int FirstWithin(float ms)
    {
        int first = 0;
        while (first < _past.Count && Age - _past[first].Age > ms)
            first++;
        return first;
    }

    private static bool NeedsPast(EffectPart part) => part.StaysBehind || part.Kind == EffectKind.Trail;

    /// <summary>The edge of the weapon that hangs on the same bind point.</summary>
    private (Vector3, Vector3)? Blade()
    {
        for (SceneObject? holder = Object.Parent; holder != null; holder = holder.Parent)
        {
            for (int i = 0; i < holder.Children.Count; i++)
            {
                if (holder.Children[i].Get<ModelView>() is { } weapon && weapon.Bind("base") is { } low && weapon.Bind("tip") is { } tip)
                    return (Axes.ToDrawing(low.WorldAt), Axes.ToDrawing(tip.WorldAt));
            }
            if (holder.Get<ModelView>() != null)
                return null;
        }
        return null;
    }

    private void AddParticle(EffectPart part, in Matrix4x4 now, int number, float born, List<Particle> into)
    {
        float age = Age - born, life = Between(part.Life, number, 0);
        if (age < 0 || age >= life)
            return;
        Matrix4x4 place = part.Place * (part.StaysBehind ? PlaceAt(born, now) : now);
        float size = MathF.Cbrt(MathF.Abs(place.GetDeterminant())), t = age / 1000, share = age / life;
        Vector3 way = Vector3.TransformNormal(Direction(part, number), place) * Between(part.Speed, number, 3), at = place.Translation;
        Fly(ref at, ref way, part.Gravity * size, part.Bounces, t);
        into.Add(new Particle(at, way, float.Lerp(part.Size.X, part.Size.Y, share) * size, Tint.Mix(part.Color, part.Fade, share), share));
    }

    /// <summary>The way of a thrown thing. What bounces off the floor keeps less than half of its speed.</summary>
    private static void Fly(ref Vector3 at, ref Vector3 way, float gravity, bool bounces, float time)
    {
        const int bouncesAtMost = 3;
        for (int i = 0; bounces && gravity < 0 && i < bouncesAtMost && at.Y >= 0; i++)
        {
            float landing = (-way.Y - MathF.Sqrt(way.Y * way.Y - 2 * gravity * at.Y)) / gravity;
            if (time <= landing)
                break;
            at = (at + way * landing) with { Y = 0 };
            way.Y = -(way.Y + gravity * landing) * 0.4f;
            time -= landing;
        }
        at += way * time + new Vector3(0, gravity * time * time / 2, 0);
        way.Y += gravity * time;
        if (bounces)
            at.Y = MathF.Max(at.Y, 0);
    }

    /// <summary>A direction within the cone.</summary>
    private Vector3 Direction(EffectPart part, int number)
    {
        Vector3 axis = Vector3.Normalize(part.Way), hint = MathF.Abs(axis.Y) > 0.9f ? Vector3.UnitX : Vector3.UnitY;
        Vector3 side = Vector3.Normalize(Vector3.Cross(axis, hint)), up = Vector3.Cross(side, axis);
        float cos = float.Lerp(1, MathF.Cos(part.Spread * MathF.PI / 180), Chance(number, 1)), sin = MathF.Sqrt(MathF.Max(0, 1 - cos * cos));
        (float s, float c) = MathF.SinCos(Chance(number, 2) * MathF.Tau);
        return axis * cos + (side * c + up * s) * sin;
    }

    private Matrix4x4 PlaceAt(float age, in Matrix4x4 now)
    {
        foreach (Moment moment in _past)
        {
            if (moment.Age >= age)
                return moment.Place;
        }
        return now;
    }

    private void ShowModels()
    {
        for (int i = 0; i < _effect?.Models.Length && i < Object.Children.Count; i++)
        {
            EffectPart part = _effect.Models[i];
            if (Object.Children[i].Name == part.Model)
                Object.Children[i].Active = Playing && part.Level <= _level && Share(part) is >= 0 and < 1;
        }
    }

    private float Between(Vector2 range, int number, int what) => float.Lerp(range.X, range.Y, Chance(number, what));

    /// <summary>The same for the same particle, however often it is asked for.</summary>
    private float Chance(int number, int what)
    {
        uint h = (uint)(number * 374761393 + what * 668265263 + Object.Id * 974634777);
        h = (h ^ h >> 13) * 1274126177;
        return ((h ^ h >> 16) & 0xFFFF) / 65536f;
    }
}
