namespace Frameward.Engine;

/// <summary>The easing function of a tween. In starts slowly, Out ends slowly, and InOut does both.</summary>
[ScriptAccessible]
public enum Ease { Linear, In, Out, InOut, InCircle, OutCircle, InOutCircle, OutBack, OutBounce, OutElastic, InSine }

/// <summary>Animates a value towards a target. The setters return the tween, so that calls can be chained.</summary>
[ScriptAccessible]
public sealed class Tween
{
    /// <summary>
    /// The tolerance for rounding errors at the end of a tween, in seconds. Half a millisecond is safe, because frame times are whole milliseconds.
    /// </summary>
    private const float TimeTolerance = 0.0005f;

    private readonly Action<float> _apply;
    private readonly Action? _onStart;
    private readonly float _duration;
    private Ease _ease = Ease.Out;
    private float _delay, _time;
    private int _totalLoops = 1, _completedLoops;
    private bool _alternate, _isStarted;
    private Action? _onComplete;
    private Tween? _next;

    /// <summary>
    /// The frame after which the tween starts, or -1 to start immediately. For a chained tween, the value is <c>long.MaxValue</c> until the previous tween
    /// ends.
    /// </summary>
    private long _startAfterFrame = -1;

    /// <summary>
    /// Creates a tween. <paramref name="onStart"/> is called after the delay. <paramref name="apply"/> receives the eased progress, usually from 0 to 1.
    /// </summary>
    internal Tween(object? target, float seconds, Action? onStart, Action<float> apply)
    {
        Target = target;
        _duration = MathF.Max(seconds, 0);
        _onStart = onStart;
        _apply = apply;
    }

    internal object? Target { get; }

    internal bool IsFinished { get; private set; }

    internal bool UsesRealTime { get; private set; }

    public Tween SetEase(Ease ease)
    {
        _ease = ease;
        return this;
    }

    /// <summary>Sets a delay in seconds before the tween starts.</summary>
    public Tween SetDelay(float seconds)
    {
        _delay = seconds;
        return this;
    }

    /// <summary>Sets how many times the tween runs. 0 repeats it forever. With <paramref name="alternate"/>, every second run is played backwards.</summary>
    public Tween SetLoopCount(int times, bool alternate = false)
    {
        _totalLoops = times;
        _alternate = alternate;
        return this;
    }

    /// <summary>Makes the tween ignore <see cref="Clock.TimeScale"/>, so that it also runs while the game is paused.</summary>
    public Tween UseRealTime()
    {
        UsesRealTime = true;
        return this;
    }

    /// <summary>Adds a callback that is called when the tween completes. Stopping the tween does not call it.</summary>
    public Tween OnComplete(Action action)
    {
        _onComplete += action;
        return this;
    }

    /// <summary>Starts the given tween when this one ends. Returns the given tween, so that calls can be chained.</summary>
    public Tween Then(Tween next)
    {
        _next = next;
        next._startAfterFrame = long.MaxValue;
        return next;
    }

    /// <summary>Stops the tween at its current value. Completion callbacks are not called, and chained tweens do not start.</summary>
    public void Stop()
    {
        IsFinished = true;
        _next?.Stop();
    }

    internal void Advance(float delta)
    {
        if (IsFinished || Clock.FrameNumber <= _startAfterFrame)
            return;
        if (Target is SceneObject { IsAlive: false } or Component { IsAlive: false })
        {
            Stop();
            return;
        }
        if (_delay > 0)
        {
            _delay -= delta;
            if (_delay > 0)
                return;
            delta = -_delay;
        }
        if (!_isStarted)
        {
            _isStarted = true;
            _onStart?.Invoke();
        }
        _time += delta;
        while (_time + TimeTolerance >= _duration)
        {
            if (++_completedLoops == _totalLoops || _duration <= TimeTolerance)
            {
                Finish();
                return;
            }
            _time = MathF.Max(0, _time - _duration);
        }
        _apply(ApplyEase(_alternate && _completedLoops % 2 == 1 ? 1 - _time / _duration : _time / _duration));
    }

    private void Finish()
    {
        IsFinished = true;
        _apply(ApplyEase(_alternate && _totalLoops % 2 == 0 ? 0 : 1));
        if (_next != null)
            _next._startAfterFrame = Clock.FrameNumber;
        _onComplete?.Invoke();
    }

    private float ApplyEase(float t)
    {
        const float overshoot = 1.70158f;
        return _ease switch
        {
            Ease.In => t * t,
            Ease.Out => t * (2 - t),
            Ease.InOut => t < 0.5f ? 2 * t * t : 1 - 2 * (1 - t) * (1 - t),
            Ease.InCircle => 1 - MathF.Sqrt(1 - t * t),
            Ease.OutCircle => MathF.Sqrt(1 - (t - 1) * (t - 1)),
            Ease.InOutCircle => t < 0.5f ? (1 - MathF.Sqrt(1 - 4 * t * t)) / 2 : (MathF.Sqrt(1 - 4 * (1 - t) * (1 - t)) + 1) / 2,
            Ease.OutBack => 1 + (t - 1) * (t - 1) * ((overshoot + 1) * (t - 1) + overshoot),
            Ease.OutBounce => Bounce(t),
            Ease.OutElastic => t is 0 or 1 ? t : MathF.Pow(2, -10 * t) * MathF.Sin((t * 10 - 0.75f) * MathF.Tau / 3) + 1,
            Ease.InSine => 1 - MathF.Cos(t * MathF.PI / 2),
            _ => t,
        };
    }

    private static float Bounce(float t)
    {
        const float strength = 7.5625f;
        return t switch
        {
            < 1 / 2.75f => strength * t * t,
            < 2 / 2.75f => strength * (t -= 1.5f / 2.75f) * t + 0.75f,
            < 2.5f / 2.75f => strength * (t -= 2.25f / 2.75f) * t + 0.9375f,
            _ => strength * (t -= 2.625f / 2.75f) * t + 0.984375f,
        };
    }
}
