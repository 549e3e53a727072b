using System.Numerics;

namespace Frameward.Engine;

/// <summary>Plays animation clips. A clip can animate the object itself, its child objects and the joints of its model.</summary>
[ScriptAccessible]
public sealed class AnimationPlayer : Component, IClipPlayer
{
    /// <summary>An object that the clip animates, with its original transform.</summary>
    private readonly record struct AnimatedObject(SceneObject Object, AnimationClip.Track Track, Vec3 OriginalPosition, Quat OriginalRotation,
        Vec3 OriginalScale);

    private readonly List<AnimatedObject> _animatedObjects = [];
    private readonly List<SceneObject> _hiddenChildren = []; // the children to show when the contents are shown again
    private readonly List<Component> _hiddenComponents = [];
    private bool _areContentsHidden;
    private AnimationClip? _clip;
    private int _startCount, _reachedMarkerCount;

    /// <summary>The clip to play. Setting it stops the current playback.</summary>
    public AnimationClip? Clip
    {
        get => _clip;
        set
        {
            _clip = value;
            IsPlaying = false;
            Time = 0;
            _startCount++;
            _animatedObjects.Clear();
        }
    }

    /// <summary>The name of the clip that is playing, or an empty string.</summary>
    public string PlayingClipName => IsPlaying ? _clip!.Name : "";

    public bool PlayOnEnable { get; set; }

    public float Speed { get; set; } = 1;

    /// <summary>The playback time in seconds, including completed loops.</summary>
    public float Time { get; set; }

    /// <summary>The length of the clip in seconds, or 0 if there is no clip.</summary>
    public float Length => _clip?.Length ?? 0;

    public bool IsPlaying { get; private set; }

    /// <summary>Raised when the clip ends, and after each loop of a looping clip.</summary>
    public Signal EndReached { get; } = new();

    /// <summary>Raised when playback passes a marker, with the name of the marker.</summary>
    public Signal<string> MarkerReached { get; } = new();

    /// <summary>Plays the clip from the beginning.</summary>
    public void Play()
    {
        if (_clip == null)
            return;
        IsPlaying = true;
        Time = 0;
        _reachedMarkerCount = 0;
        _startCount++;
        Seek(0);
    }

    /// <summary>Stops playback and leaves all objects in their current pose.</summary>
    public void Stop() => IsPlaying = false;

    /// <summary>Jumps to the given time in seconds and applies the clip to all animated objects.</summary>
    public void Seek(float time)
    {
        Time = time;
        if (_clip == null || _clip.UsesJointAngles)
            return;
        if (_animatedObjects.Count == 0)
            CollectAnimatedObjects(_clip);
        float clipTime = _clip.ToClipTime(time);
        // Iterate over a copy, because activating an object can run code that changes the clip.
        foreach (AnimatedObject animated in new SnapshotEnumerator<AnimatedObject>(_animatedObjects))
        {
            if (animated.Object.IsAlive)
                Apply(animated, clipTime);
        }
    }

    AnimationClip? IClipPlayer.Clip => _clip;
    float IClipPlayer.Time => Time;
    float IClipPlayer.Blend => 1;
    int IClipPlayer.StartCount => _startCount;

    public override void CopyFrom(Component source)
    {
        var other = (AnimationPlayer)source;
        Clip = other._clip;
        PlayOnEnable = other.PlayOnEnable;
        Speed = other.Speed;
    }

    protected override void OnEnable()
    {
        AnimationSystem.Players.Add(this);
        if (PlayOnEnable && !IsPlaying)
            Play();
    }

    protected override void OnDisable() => AnimationSystem.Players.Remove(this);

    internal void Advance(float seconds)
    {
        if (!EnabledInScene || !IsPlaying || _clip is not { } playing)
            return;
        float previousTime = Time;
        Seek(previousTime + seconds * Speed);
        RaiseMarkerEvents(playing);
        float length = playing.Length;
        if (Time < length || Time == previousTime || !IsPlaying || _clip != playing)
            return;
        if (!playing.IsLooping)
        {
            IsPlaying = false;
            Time = length;
        }
        else if (MathF.Floor(previousTime / length) >= MathF.Floor(Time / length))
        {
            return;
        }
        EndReached.Emit();
    }

    private void RaiseMarkerEvents(AnimationClip playing)
    {
        IReadOnlyList<AnimationMarker> markers = playing.Markers;
        while (markers.Count > 0 && IsPlaying && _clip == playing)
        {
            int loopIndex = _reachedMarkerCount / markers.Count;
            if (loopIndex > 0 && !playing.IsLooping || Time * 1000 < markers[_reachedMarkerCount % markers.Count].TimeMs + loopIndex * playing.LengthMs)
                return;
            MarkerReached.Emit(markers[_reachedMarkerCount++ % markers.Count].Name);
        }
    }

    private void CollectAnimatedObjects(AnimationClip clip)
    {
        foreach ((string path, AnimationClip.Track track) in clip.Tracks)
        {
            if ((path == "" ? SceneObject : SceneObject.Find(path)) is { } o)
                _animatedObjects.Add(new AnimatedObject(o, track, o.Position, o.Rotation, o.Scale));
        }
    }

    private void Apply(in AnimatedObject animated, float time)
    {
        (SceneObject o, AnimationClip.Track track) = (animated.Object, animated.Track);
        if (track.Position != null)
            o.Position = animated.OriginalPosition + ToVec3(track.Position.Evaluate(time));
        if (track.Rotation != null)
        {
            // Turn around the vertical axis first, so that a tilted camera pans without rolling.
            Vector3 turn = track.Rotation.Evaluate(time);
            o.Rotation = Quat.FromEuler(new Vec3(0, turn.Y, 0)) * animated.OriginalRotation * Quat.FromEuler(new Vec3(turn.X, 0, turn.Z));
        }
        if (track.Scale != null)
        {
            Vector3 scale = track.Scale.Evaluate(time);
            o.Scale = new Vec3(animated.OriginalScale.X * scale.X, animated.OriginalScale.Y * scale.Y, animated.OriginalScale.Z * scale.Z);
        }
        if (track.Opacity != null)
            ObjectOpacity.Set(o, track.Opacity.Evaluate(time).X);
        if (track.Active != null)
        {
            bool isActive = track.Active.Evaluate(time).X >= 0.5f;
            if (o == SceneObject)
                SetContentsActive(isActive);
            else if (_areContentsHidden && o.Parent == SceneObject)
                SetActiveWhenShown(o, isActive);
            else
                o.Active = isActive;
        }

        static Vec3 ToVec3(Vector3 v) => new(v.X, v.Y, v.Z);
    }

    /// <summary>
    /// Activates or deactivates the children and the other components of this object. The object itself stays active, because the clip would otherwise stop
    /// and could never show it again.
    /// </summary>
    private void SetContentsActive(bool isActive)
    {
        if (isActive != _areContentsHidden)
            return;
        _areContentsHidden = !isActive;
        if (!isActive)
        {
            _hiddenChildren.AddRange(SceneObject.Children.Where(child => child.Active));
            _hiddenComponents.AddRange(SceneObject.GetAll(typeof(Component)).Where(component => component != this && component.Enabled));
        }
        foreach (SceneObject child in new SnapshotEnumerator<SceneObject>(_hiddenChildren))
        {
            if (child.IsAlive)
                child.Active = isActive;
        }
        foreach (Component component in new SnapshotEnumerator<Component>(_hiddenComponents))
        {
            if (component.IsAlive)
                component.Enabled = isActive;
        }
        if (!isActive)
            return;
        _hiddenChildren.Clear();
        _hiddenComponents.Clear();
    }

    /// <summary>Sets whether a child will be active when the hidden contents of this object are shown again.</summary>
    private void SetActiveWhenShown(SceneObject child, bool isActive)
    {
        if (!isActive)
            _hiddenChildren.Remove(child);
        else if (!_hiddenChildren.Contains(child))
            _hiddenChildren.Add(child);
    }
}
