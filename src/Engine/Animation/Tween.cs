namespace Frameward.Engine;

/// <summary>The course of a tween: at an even pace, slow at its start (In), at its end (Out) or at both.</summary>
[Scripted]
public enum Ease { Linear, In, Out, InOut, InCircle, OutCircle, InOutCircle, OutBack, OutBounce, OutElastic, InSine }

/// <summary>A value on its way to another one. Settings are chained behind the call that made it.</summary>
[Scripted]
public sealed class Tween
{
    /// <summary>Frames count whole ms: less than one is missing only because seconds are added up.</summary>
    private const float Rounding = 0.0005f;

    private readonly Action<float> _set;
    private readonly Action? _begin;
    private readonly float _seconds;
    private Ease _ease = Ease.Out;
    private float _delay, _time;
    private int _repeatCount = 1, _round;
    private bool _alternates, _isStarted;
    private Action? _done;
    private Tween? _next;

    /// <summary>The frame in which the one before it ended; it starts in the one after that.</summary>
    private long _startsAfter = -1;

    /// <summary><paramref name="begin"/> takes note of where it starts; <paramref name="set"/> gets how far it has come, usually 0 to 1.</summary>
    internal Tween(object? target, float seconds, Action? begin, Action<float> set)
    {
        Target = target;
        _seconds = MathF.Max(seconds, 0);
        _begin = begin;
        _set = set;
    }

    internal object? Target { get; }

    internal bool IsFinished { get; private set; }

    internal bool UsesRealTime { get; private set; }

    public Tween SetEase(Ease e)
    {
        _ease = e;
        return this;
    }

    /// <summary>Waits before it starts.</summary>
    public Tween SetDelay(float seconds)
    {
        _delay = seconds;
        return this;
    }

    /// <summary>So many times in all, 0 without end; with <paramref name="back"/> every second time runs backwards.</summary>
    public Tween Repeat(int times, bool back = false)
    {
        _repeatCount = times;
        _alternates = back;
        return this;
    }

    /// <summary>Goes on while the scaled time stands still.</summary>
    public Tween UseRealTime()
    {
        UsesRealTime = true;
        return this;
    }

    /// <summary>Called at its end, but not when it is stopped.</summary>
    public Tween OnComplete(Action action)
    {
        _done += action;
        return this;
    }

    /// <summary>Starts another tween at its end. Answers that one, for a longer chain.</summary>
    public Tween Then(Tween next)
    {
        _next = next;
        next._startsAfter = long.MaxValue;
        return next;
    }

    /// <summary>Stays where it is, without its end; what was to follow does not start.</summary>
    public void Stop()
    {
        IsFinished = true;
        _next?.Stop();
    }

    internal void Advance(float delta)
    {
        if (IsFinished || Clock.FrameNumber <= _startsAfter)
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
            _begin?.Invoke();
        }
        _time += delta;
        while (_time + Rounding >= _seconds)
        {
            if (++_round == _repeatCount || _seconds <= Rounding)
            {
                Finish();
                return;
            }
            _time = MathF.Max(0, _time - _seconds);
        }
        _set(ApplyEase(_alternates && _round % 2 == 1 ? 1 - _time / _seconds : _time / _seconds));
    }

    private void Finish()
    {
        IsFinished = true;
        _set(ApplyEase(_alternates && _repeatCount % 2 == 0 ? 0 : 1));
        if (_next != null)
            _next._startsAfter = Clock.FrameNumber;
        _done?.Invoke();
    }

    private float ApplyEase(float t)
    {
        const float over = 1.70158f;
        return _ease switch
        {
            Ease.In => t * t,
            Ease.Out => t * (2 - t),
            Ease.InOut => t < 0.5f ? 2 * t * t : 1 - 2 * (1 - t) * (1 - t),
            Ease.InCircle => 1 - MathF.Sqrt(1 - t * t),
            Ease.OutCircle => MathF.Sqrt(1 - (t - 1) * (t - 1)),
            Ease.InOutCircle => t < 0.5f ? (1 - MathF.Sqrt(1 - 4 * t * t)) / 2 : (MathF.Sqrt(1 - 4 * (1 - t) * (1 - t)) + 1) / 2,
            Ease.OutBack => 1 + (t - 1) * (t - 1) * ((over + 1) * (t - 1) + over),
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
