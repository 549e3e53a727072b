namespace Frameward.Engine;

/// <summary>A name at a moment of a clip, for footsteps and the like.</summary>
[Scripted]
public readonly record struct AnimationMarker(int TimeMs, string Name);

/// <summary>
/// A keyframed movement. Battles depend on its length and on whether it loops, so both are read with and without a window.
/// </summary>
[Scripted]
public sealed class AnimationClip : Asset
{
    /// <summary>What a clip does to one joint or object.</summary>
    internal sealed class Track
    {
        public Curve? Position, Rotation, Scale, Opacity, Active;
    }

    private readonly Dictionary<string, Track> _tracks = [];

    internal AnimationClip(int ms, bool loop)
    {
        LengthMs = ms;
        IsLooping = loop;
    }

    public int LengthMs { get; }

    /// <summary>Seconds.</summary>
    public float Length => LengthMs / 1000f;

    public bool IsLooping { get; }

    /// <summary>In order of time.</summary>
    public IReadOnlyList<AnimationMarker> Markers { get; internal init; } = [];

    /// <summary>Its angles bend, twist and spread the joints of a figure. Otherwise they turn objects about x, y and z.</summary>
    internal bool IsForFigures { get; init; }

    /// <summary>The figure is placed by the clip alone: it flies. Otherwise whatever is lowest touches the floor.</summary>
    internal bool IgnoresFloor { get; init; }

    internal IReadOnlyDictionary<string, Track> Tracks => _tracks;

    /// <summary>The track of a joint or object; null when the clip leaves it alone.</summary>
    internal Track? Find(ReadOnlySpan<char> name) =>
        _tracks.GetAlternateLookup<ReadOnlySpan<char>>().TryGetValue(name, out Track? track) ? track : null;

    internal Track GetOrAddTrack(string name)
    {
        if (!_tracks.TryGetValue(name, out Track? track))
            _tracks[name] = track = new Track();
        return track;
    }

    /// <summary>The moment within the clip after so many seconds of playing.</summary>
    internal float WrapTime(float time) => IsLooping && LengthMs > 0 ? time - MathF.Floor(time / Length) * Length : Math.Clamp(time, 0, Length);
}
