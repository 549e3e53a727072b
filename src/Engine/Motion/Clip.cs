namespace Frameward.Engine;

/// <summary>A name at a moment of a clip, for footsteps and the like.</summary>
[Scripted]
public readonly record struct ClipMark(int Ms, string Name);

/// <summary>
/// A keyframed movement. Battles depend on its length and on whether it loops, so both are read with and without a window.
/// </summary>
[Scripted]
public sealed class Clip : Asset
{
    /// <summary>What a clip does to one joint or object.</summary>
    internal sealed class Track
    {
        public Curve? Move, Turn, Scale, Fade, On;
    }

    private readonly Dictionary<string, Track> _tracks = [];

    internal Clip(int ms, bool loop)
    {
        Ms = ms;
        Loop = loop;
    }

    public int Ms { get; }

    /// <summary>Seconds.</summary>
    public float Length => Ms / 1000f;

    public bool Loop { get; }

    /// <summary>In order of time.</summary>
    public IReadOnlyList<ClipMark> Marks { get; internal init; } = [];

    /// <summary>Its angles bend, twist and spread the joints of a figure. Otherwise they turn objects about x, y and z.</summary>
    internal bool IsForFigures { get; init; }

    /// <summary>The figure is placed by the clip alone: it flies. Otherwise whatever is lowest touches the floor.</summary>
    internal bool IsFree { get; init; }

    internal IReadOnlyDictionary<string, Track> Tracks => _tracks;

    /// <summary>The track of a joint or object; null when the clip leaves it alone.</summary>
    internal Track? Find(ReadOnlySpan<char> name) =>
        _tracks.GetAlternateLookup<ReadOnlySpan<char>>().TryGetValue(name, out Track? track) ? track : null;

    internal Track TrackOf(string name)
    {
        if (!_tracks.TryGetValue(name, out Track? track))
            _tracks[name] = track = new Track();
        return track;
    }

    /// <summary>The moment within the clip after so many seconds of playing.</summary>
    internal float Within(float time) => Loop && Ms > 0 ? time - MathF.Floor(time / Length) * Length : Math.Clamp(time, 0, Length);
}
