namespace Frameward.Engine;

/// <summary>A named point in time within a clip, such as a footstep.</summary>
[ScriptAccessible]
public readonly record struct AnimationMarker(int TimeMs, string Name);

/// <summary>A keyframe animation. It is also loaded in headless mode, because battle timing depends on the length of clips.</summary>
[ScriptAccessible]
public sealed class AnimationClip : Asset
{
    /// <summary>The curves for one joint or object.</summary>
    internal sealed class Track
    {
        public Curve? Position, Rotation, Scale, Opacity, Active;
    }

    private readonly Dictionary<string, Track> _tracks = [];

    internal AnimationClip(int lengthMs, bool loop)
    {
        LengthMs = lengthMs;
        IsLooping = loop;
    }

    public int LengthMs { get; }

    /// <summary>The length in seconds.</summary>
    public float Length => LengthMs / 1000f;

    public bool IsLooping { get; }

    /// <summary>The markers, sorted by time.</summary>
    public IReadOnlyList<AnimationMarker> Markers { get; internal init; } = [];

    /// <summary>Whether joint rotations are stored as bend, twist and spread angles instead of Euler angles.</summary>
    internal bool UsesJointAngles { get; init; }

    /// <summary>
    /// Whether the clip controls the character's height above the floor, for example in flight. Other clips keep the character on the floor, except during
    /// jumps.
    /// </summary>
    internal bool ControlsVerticalPosition { get; init; }

    internal IReadOnlyDictionary<string, Track> Tracks => _tracks;

    /// <summary>Returns the track with the given name, or null if there is none.</summary>
    internal Track? FindTrack(ReadOnlySpan<char> name) =>
        _tracks.GetAlternateLookup<ReadOnlySpan<char>>().TryGetValue(name, out Track? track) ? track : null;

    internal Track GetOrAddTrack(string name)
    {
        if (!_tracks.TryGetValue(name, out Track? track))
            _tracks[name] = track = new Track();
        return track;
    }

    /// <summary>Converts elapsed playback time to a time within the clip, in seconds. Looping clips wrap around. Other clips stop at their end.</summary>
    internal float ToClipTime(float time) => IsLooping && LengthMs > 0 ? time - MathF.Floor(time / Length) * Length : Math.Clamp(time, 0, Length);
}
