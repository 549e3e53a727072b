using System.Numerics;

namespace Frameward.Engine;

/// <summary>
/// Plays one clip on its object and the objects below: cameras, interface, scenery, cut scenes. On a model it moves the joints.
/// </summary>
[Scripted]
public sealed class ClipPlayer : Component, IPoser
{
    /// <summary>An object that the clip moves, and how it stood before.</summary>
    private readonly record struct Part(SceneObject Object, Clip.Track Track, Vec3 At, Quat Turn, Vec3 Scale);

    private readonly List<Part> _parts = [];
    private Clip? _clip;
    private int _starts, _nextMark;

    /// <summary>Setting it stops what plays.</summary>
    public Clip? Clip
    {
        get => _clip;
        set
        {
            _clip = value;
            Playing = false;
            Time = 0;
            _starts++;
            _parts.Clear();
        }
    }

    /// <summary>The name of the playing clip; empty when none plays.</summary>
    public string PlayingName => Playing ? _clip!.Name : "";

    public bool PlayOnStart { get; set; }

    public float Speed { get; set; } = 1;

    /// <summary>Seconds that the clip has played.</summary>
    public float Time { get; set; }

    /// <summary>Seconds of the clip; 0 without one.</summary>
    public float Length => _clip?.Length ?? 0;

    public bool Playing { get; private set; }

    /// <summary>The clip has come to its end; looping ones tell it each time round.</summary>
    public Signal Ended { get; } = new();

    /// <summary>The clip has passed one of its marks.</summary>
    public Signal<string> Marked { get; } = new();

    /// <summary>From the beginning.</summary>
    public void Play()
    {
        if (_clip == null)
            return;
        Playing = true;
        Time = 0;
        _nextMark = 0;
        _starts++;
        SampleAt(0);
    }

    /// <summary>Everything stays as it is.</summary>
    public void Stop() => Playing = false;

    /// <summary>Puts everything where the clip has it at a moment.</summary>
    public void SampleAt(float time)
    {
        Time = time;
        if (_clip == null || _clip.IsForFigures)
            return;
        if (_parts.Count == 0)
            FindParts(_clip);
        float within = _clip.Within(time);
        // What it switches on or off may choose another clip.
        foreach (Part part in new Walk<Part>(_parts))
        {
            if (part.Object.Alive)
                Put(part, within);
        }
    }

    Clip? IPoser.Clip => _clip;
    float IPoser.Time => Time;
    float IPoser.Blend => 1;
    int IPoser.Start => _starts;

    public override void CopyFrom(Component source)
    {
        var other = (ClipPlayer)source;
        Clip = other._clip;
        PlayOnStart = other.PlayOnStart;
        Speed = other.Speed;
    }

    protected override void WhenEnabled()
    {
        MotionSteps.Players.Add(this);
        if (PlayOnStart && !Playing)
            Play();
    }

    protected override void WhenDisabled() => MotionSteps.Players.Remove(this);

    internal void Advance(float seconds)
    {
        if (!Running || !Playing || _clip is not { } playing)
            return;
        float before = Time;
        SampleAt(before + seconds * Speed);
        TellMarks(playing);
        float length = playing.Length;
        if (Time < length || Time == before || !Playing || _clip != playing)
            return;
        if (!playing.Loop)
        {
            Playing = false;
            Time = length;
        }
        else if (MathF.Floor(before / length) >= MathF.Floor(Time / length))
        {
            return;
        }
        Ended.Fire();
    }

    private void TellMarks(Clip playing)
    {
        IReadOnlyList<ClipMark> marks = playing.Marks;
        while (marks.Count > 0 && Playing && _clip == playing)
        {
            int round = _nextMark / marks.Count;
            if (round > 0 && !playing.Loop || Time * 1000 < marks[_nextMark % marks.Count].Ms + round * playing.Ms)
                return;
            Marked.Fire(marks[_nextMark++ % marks.Count].Name);
        }
    }

    private void FindParts(Clip clip)
    {
        foreach ((string path, Clip.Track track) in clip.Tracks)
        {
            if ((path == "" ? Object : Object.Find(path)) is { } o)
                _parts.Add(new Part(o, track, o.At, o.Turn, o.Scale));
        }
    }

    private static void Put(in Part part, float time)
    {
        (SceneObject o, Clip.Track track) = (part.Object, part.Track);
        if (track.Move != null)
            o.At = part.At + Vec(track.Move.At(time));
        if (track.Turn != null)
            o.Turn = part.Turn * Quat.FromEuler(Vec(track.Turn.At(time)));
        if (track.Scale != null)
        {
            Vector3 scale = track.Scale.At(time);
            o.Scale = new Vec3(part.Scale.X * scale.X, part.Scale.Y * scale.Y, part.Scale.Z * scale.Z);
        }
        if (track.Fade != null)
            Fading.Set(o, track.Fade.At(time).X);
        if (track.On != null)
            o.Active = track.On.At(time).X >= 0.5f;

        static Vec3 Vec(Vector3 v) => new(v.X, v.Y, v.Z);
    }
}
