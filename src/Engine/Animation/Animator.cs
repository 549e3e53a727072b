namespace Frameward.Engine;

/// <summary>Defines which updates an animator skips while its model is not visible.</summary>
[ScriptAccessible]
public enum AnimatorCullingMode
{
    None,
    Pose,
    /// <summary>The pose and the playback time.</summary>
    All,
}

/// <summary>Plays the animation states of a model. <see cref="ModelInstance"/> computes the poses.</summary>
[ScriptAccessible]
public sealed class Animator : Component, IClipPlayer
{
    private readonly Dictionary<string, float> _parameters = [];
    private AnimationStateSet? _states;
    private float _fadeElapsed, _fadeDuration;

    /// <summary>The available animation states. If a new set does not contain the current state, the animator switches to the first state of the set.</summary>
    public AnimationStateSet? States
    {
        get => _states;
        set
        {
            _states = value;
            if (value == null)
                return;
            foreach ((string name, float parameter) in value.DefaultParameters)
                _parameters.TryAdd(name, parameter);
            if (value[State] == null)
                PlayState(value.StateNames[0], 0);
        }
    }

    public string State { get; private set; } = "";

    /// <summary>The playback time of the current state in seconds.</summary>
    public float StateTime { get; set; }

    public float Speed { get; set; } = 1;

    public AnimatorCullingMode CullingMode { get; set; }

    /// <summary>The value of an animator parameter, or 0 if it is not set. "SingSpeed" scales the playback speed of all states.</summary>
    public float this[string parameter]
    {
        get => _parameters.GetValueOrDefault(parameter);
        set => _parameters[parameter] = value;
    }

    /// <summary>Starts a state from its beginning and blends to it over the given number of seconds.</summary>
    public void CrossFade(string state, float seconds)
    {
        if (_states?[state] == null)
            Log.Warn($"{this}: there is no state \"{state}\".");
        else
            PlayState(state, seconds);
    }

    AnimationClip? IClipPlayer.Clip => _states?[State];
    float IClipPlayer.Time => StateTime;
    float IClipPlayer.Blend => _fadeElapsed < _fadeDuration ? _fadeElapsed / _fadeDuration : 1;
    int IClipPlayer.StartCount => _clipStartCount;

    private int _clipStartCount;

    public override void CopyFrom(Component source)
    {
        var other = (Animator)source;
        States = other.States;
        Speed = other.Speed;
        CullingMode = other.CullingMode;
        foreach ((string name, float parameter) in other._parameters)
            _parameters[name] = parameter;
        if (other.State != "")
            PlayState(other.State, 0);
    }

    protected override void OnEnable() => AnimationSystem.Animators.Add(this);

    protected override void OnDisable() => AnimationSystem.Animators.Remove(this);

    internal void Advance(float seconds)
    {
        if (CullingMode == AnimatorCullingMode.All && SceneObject.Get<ModelInstance>() is not { WasDrawnRecently: true })
            return;
        _fadeElapsed += seconds;
        StateTime += seconds * Speed * _parameters.GetValueOrDefault("SingSpeed", 1);
    }

    private void PlayState(string state, float seconds)
    {
        State = state;
        StateTime = 0;
        (_fadeElapsed, _fadeDuration) = (0, seconds);
        _clipStartCount++;
    }
}
