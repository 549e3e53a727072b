using System.Collections.Concurrent;
using System.Diagnostics;

namespace Frameward.Engine;

/// <summary>Runs the program frame by frame. <see cref="RunFrame"/> defines the order in which systems are updated.</summary>
public static class MainLoop
{
    private static readonly ConcurrentQueue<Action> _posted = new();
    private static int _mainThread = Environment.CurrentManagedThreadId;
    private static long? _pacedFrameBegan;
    private static bool _paused, _focused = true, _closed;

    /// <summary>The frame timing of <see cref="Run"/>. It can be changed while the program runs.</summary>
    public static FrameTiming Timing { get; set; } = FrameTiming.RealTime(60);

    /// <summary>The window that draws the scene and provides input, or null in headless mode.</summary>
    public static IWindow? Window { get; private set; }

    /// <summary>The device that plays the mixed audio, or null if there is none.</summary>
    public static IAudioDevice? AudioDevice { get; private set; }

    /// <summary>The time in seconds that the last frame took, excluding the wait before it.</summary>
    public static double FrameCost { get; private set; }

    /// <summary>
    /// Whether there is time for more work in this frame. Always false with a fixed step, because the result must not depend on
    /// the machine's speed.
    /// </summary>
    internal static bool HasTimeLeft => _pacedFrameBegan is { } began && Stopwatch.GetElapsedTime(began).TotalMilliseconds < 14;

    internal static bool IsMainThread => Environment.CurrentManagedThreadId == _mainThread;

    /// <summary>Runs one frame and advances the clock by the given time. Returns false if the program has ended.</summary>
    public static bool RunFrame(double realSeconds)
    {
        if (_closed)
            return false;
        _mainThread = Environment.CurrentManagedThreadId;
        Clock.Advance(realSeconds);
        RunPosted();
        World.ChangeScene();
        InputSystem.Advance();
        RaiseWindowEvents();
        ComponentEvents.RunStarts();
        FixedUpdateTimer.Advance();
        ComponentEvents.Raise(ComponentEvent.Update);
        Coroutines.Advance();
        AnimationSystem.Advance();
        AudioSystem.Advance();
        ComponentEvents.Raise(ComponentEvent.LateUpdate);
        World.DestroyQueued();
        if (Window is { } viewer)
            RenderSystem.Draw(viewer);
        Coroutines.EndFrame();
        Window?.Present();
        World.DestroyQueued();
        Preferences.SaveIfChanged();
        if (!Application.IsQuitting)
            return true;
        Close();
        return false;
    }

    /// <summary>Runs frames until <see cref="Application.Quit"/> is called, and returns the exit code.</summary>
    public static int Run(FrameTiming pace)
    {
        Timing = pace;
        long start = Stopwatch.GetTimestamp(), last = start;
        double due = 0;
        for (int frame = 1; ; frame++)
        {
            if (frame == Timing.MaxFrames)
                Application.Quit();
            double seconds;
            if (Timing.IsFixedStep)
            {
                seconds = 1.0 / Timing.FramesPerSecond;
            }
            else
            {
                due = WaitUntilDue(start, due);
                long now = Stopwatch.GetTimestamp();
                seconds = Stopwatch.GetElapsedTime(last, now).TotalSeconds;
                last = now;
            }
            long began = Stopwatch.GetTimestamp();
            _pacedFrameBegan = Timing.IsFixedStep ? null : began;
            bool goesOn = RunFrame(seconds);
            _pacedFrameBegan = null;
            FrameCost = Stopwatch.GetElapsedTime(began).TotalSeconds;
            if (!goesOn)
                return Application.ExitCode;
        }
    }

    /// <summary>Queues an action that runs on the main thread at the start of the next frame. Can be called from any thread.</summary>
    public static void Post(Action work) => _posted.Enqueue(work);

    public static void Attach(IWindow viewer) => Window = viewer;

    public static void Attach(IAudioDevice device)
    {
        AudioDevice = device;
        AudioSystem.Start(device);
    }

    /// <summary>Closes the window and the audio device. The program continues without them.</summary>
    public static void Detach()
    {
        IWindow? viewer = Window;
        IAudioDevice? device = AudioDevice;
        Window = null;
        AudioDevice = null;
        device?.Stop();
        viewer?.Close();
    }

    /// <summary>Destroys all objects and resets the static state of the engine, so that tests do not affect each other.</summary>
    public static void Reset()
    {
        _mainThread = Environment.CurrentManagedThreadId;
        Detach();
        World.Reset();
        Coroutines.Reset();
        ComponentEvents.Reset();
        FixedUpdateTimer.Reset();
        InputSystem.Reset();
        AnimationSystem.Reset();
        AudioSystem.Reset();
        RenderSystem.Reset();
        Assets.Reset();
        Preferences.Reset();
        Application.Reset();
        Layers.Reset();
        Clock.Reset();
        Log.Reset();
        _posted.Clear();
        Timing = FrameTiming.RealTime(60);
        _pacedFrameBegan = null;
        FrameCost = 0;
        _paused = _closed = false;
        _focused = true;
    }

    private static void RunPosted()
    {
        for (int left = _posted.Count; left > 0 && _posted.TryDequeue(out Action? work); left--)
        {
            try
            {
                work();
            }
            catch (Exception e)
            {
                Log.Exception(e, "Posted action");
            }
        }
    }

    private static void RaiseWindowEvents()
    {
        if (_paused != Application.IsPaused)
        {
            _paused = Application.IsPaused;
            ComponentEvents.Raise(ComponentEvent.PauseChanged);
        }
        if (_focused != Application.IsFocused)
        {
            _focused = Application.IsFocused;
            ComponentEvents.Raise(ComponentEvent.FocusChanged);
        }
    }

    private static void Close()
    {
        Input.Script?.End();
        ComponentEvents.Raise(ComponentEvent.Quit);
        World.DestroyAll();
        Preferences.Save();
        Detach();
        _closed = true;
    }

    /// <summary>
    /// Waits until the next frame is due, and returns the time at which the following frame is due. After a
    /// long frame, the schedule is shifted, so that the loop does not try to catch up.
    /// </summary>
    private static double WaitUntilDue(long start, double due)
    {
        if (Timing.FramesPerSecond == 0)
            return 0;
        const double spin = 0.0005;
        double left;
        while ((left = due - Stopwatch.GetElapsedTime(start).TotalSeconds) > 0)
        {
            if (left > spin)
                Thread.Sleep(TimeSpan.FromMilliseconds(Math.Max(1, Math.Floor((left - spin) * 1000))));
            else if (Window == null)
                break;
            else
                Thread.SpinWait(50);
        }
        double step = 1.0 / Timing.FramesPerSecond;
        return left < -step ? due - left + step : due + step;
    }
}
