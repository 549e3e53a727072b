using System.Numerics;

namespace Frameward.Engine;

/// <summary>
/// Plays one clip on its object and the objects below: cameras, interface, scenery, cut scenes. On a model it moves the joints.
/// </summary>
[Scripted]
public sealed class AnimationPlayer : Component, IPoseSource
{
    /// <summary>An object that the clip moves, and how it stood before.</summary>
    private readonly record struct Part(SceneObject Object, AnimationClip.Track Track, Vec3 At, Quat Turn, Vec3 Scale);

    private readonly List<Part> _parts = [];
    private AnimationClip? _clip;
    private int _starts, _nextMark;

    /// <summary>Setting it stops what plays.</summary>
    public AnimationClip? Clip
    {
        get => _clip;
        set
        {
            _clip = value;
            IsPlaying = false;
            Time = 0;
            _starts++;
            _parts.Clear();
        }
    }

    /// <summary>The name of the playing clip; empty when none plays.</summary>
    public string PlayingName => IsPlaying ? _clip!.Name : "";

    public bool PlayOnStart { get; set; }

    public float Speed { get; set; } = 1;

    /// <summary>Seconds that the clip has played.</summary>
    public float Time { get; set; }

    /// <summary>Seconds of the clip; 0 without one.</summary>
    public float Length => _clip?.Length ?? 0;

    public bool IsPlaying { get; private set; }

    /// <summary>The clip has come to its end; looping ones tell it each time round.</summary>
    public Signal Ended { get; } = new();

    /// <summary>The clip has passed one of its marks.</summary>
    public Signal<string> MarkerReached { get; } = new();

    /// <summary>From the beginning.</summary>
    public void Play()
    {
        if (_clip == null)
            return;
        IsPlaying = true;
        Time = 0;
        _nextMark = 0;
        _starts++;
        Sample(0);
    }

    /// <summary>Everything stays as it is.</summary>
    public void Stop() => IsPlaying = false;

    /// <summary>Puts everything where the clip has it at a moment.</summary>
    public void Sample(float time)
    {
        Time = time;
        if (_clip == null || _clip.IsForFigures)
            return;
        if (_parts.Count == 0)
            FindParts(_clip);
        float within = _clip.WrapTime(time);
        // What it switches on or off may choose another clip.
        foreach (Part part in new SnapshotEnumerator<Part>(_parts))
        {
            if (part.Object.IsAlive)
                Apply(part, within);
        }
    }

    AnimationClip? IPoseSource.Clip => _clip;
    float IPoseSource.Time => Time;
    float IPoseSource.Blend => 1;
    int IPoseSource.StartCount => _starts;

    public override void CopyFrom(Component source)
    {
        var other = (AnimationPlayer)source;
        Clip = other._clip;
        PlayOnStart = other.PlayOnStart;
        Speed = other.Speed;
    }

    protected override void OnEnable()
    {
        AnimationSystem.Players.Add(this);
        if (PlayOnStart && !IsPlaying)
            Play();
    }

    protected override void OnDisable() => AnimationSystem.Players.Remove(this);

    internal void Advance(float seconds)
    {
        if (!EnabledInScene || !IsPlaying || _clip is not { } playing)
            return;
        float before = Time;
        Sample(before + seconds * Speed);
        RaiseMarkers(playing);
        float length = playing.Length;
        if (Time < length || Time == before || !IsPlaying || _clip != playing)
            return;
        if (!playing.IsLooping)
        {
            IsPlaying = false;
            Time = length;
        }
        else if (MathF.Floor(before / length) >= MathF.Floor(Time / length))
        {
            return;
        }
        Ended.Emit();
    }

    private void RaiseMarkers(AnimationClip playing)
    {
        IReadOnlyList<AnimationMarker> marks = playing.Markers;
        while (marks.Count > 0 && IsPlaying && _clip == playing)
        {
            int round = _nextMark / marks.Count;
            if (round > 0 && !playing.IsLooping || Time * 1000 < marks[_nextMark % marks.Count].TimeMs + round * playing.LengthMs)
                return;
            MarkerReached.Emit(marks[_nextMark++ % marks.Count].Name);
        }
    }

    private void FindParts(AnimationClip clip)
    {
        foreach ((string path, AnimationClip.Track track) in clip.Tracks)
        {
            if ((path == "" ? Object : Object.Find(path)) is { } o)
                _parts.Add(new Part(o, track, o.Position, o.Rotation, o.Scale));
        }
    }

    private static void Apply(in Part part, float time)
    {
        (SceneObject o, AnimationClip.Track track) = (part.Object, part.Track);
        if (track.Position != null)
            o.Position = part.At + Vec(track.Position.Evaluate(time));
        if (track.Rotation != null)
            o.Rotation = part.Turn * Quat.FromEuler(Vec(track.Rotation.Evaluate(time)));
        if (track.Scale != null)
        {
            Vector3 scale = track.Scale.Evaluate(time);
            o.Scale = new Vec3(part.Scale.X * scale.X, part.Scale.Y * scale.Y, part.Scale.Z * scale.Z);
        }
        if (track.Opacity != null)
            ObjectOpacity.Set(o, track.Opacity.Evaluate(time).X);
        if (track.Active != null)
            o.Active = track.Active.Evaluate(time).X >= 0.5f;

        static Vec3 Vec(Vector3 v) => new(v.X, v.Y, v.Z);
    }
}
