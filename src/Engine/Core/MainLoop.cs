using System.Collections.Concurrent;
using System.Diagnostics;

namespace Frameward.Engine;

/// <summary>The main loop of the program. <see cref="RunFrame"/> defines the order in which systems are updated.</summary>
public static class MainLoop
{
    private static readonly ConcurrentQueue<Action> _postedActions = new();
    private static int _mainThreadId = Environment.CurrentManagedThreadId;
    private static long? _frameStartTimestamp;
    private static bool _wasPaused, _wasFocused = true, _isClosed;

    /// <summary>The frame timing of <see cref="Run"/>. It can be changed while the program runs.</summary>
    public static FrameTiming Timing { get; set; } = FrameTiming.RealTime(60);

    /// <summary>The window that draws the scene and provides input, or null in headless mode.</summary>
    public static IWindow? Window { get; private set; }

    /// <summary>The device that plays the mixed audio, or null if there is none.</summary>
    public static IAudioDevice? AudioDevice { get; private set; }

    /// <summary>The time in seconds that the last frame took, excluding the wait before it.</summary>
    public static double LastFrameBusySeconds { get; private set; }

    /// <summary>
    /// Whether there is time for more work in this frame. Always false with a fixed time step, so that slow and fast machines do the same work in each frame.
    /// </summary>
    internal static bool HasFrameTimeLeft => _frameStartTimestamp is { } frameStart && Stopwatch.GetElapsedTime(frameStart).TotalMilliseconds < 14;

    internal static bool IsMainThread => Environment.CurrentManagedThreadId == _mainThreadId;

    /// <summary>Runs one frame and advances the clock by the given time. Returns false if the application has quit.</summary>
    public static bool RunFrame(double realSeconds)
    {
        if (_isClosed)
            return false;
        _mainThreadId = Environment.CurrentManagedThreadId;
        Clock.Advance(realSeconds);
        RunPostedActions();
        World.ChangeSceneIfReady();
        InputSystem.Advance();
        RaiseWindowEvents();
        ComponentEvents.StartNewComponents();
        FixedUpdateTimer.Advance();
        ComponentEvents.Raise(ComponentEvent.Update);
        Coroutines.Advance();
        AnimationSystem.Advance();
        AudioSystem.Advance();
        ComponentEvents.Raise(ComponentEvent.LateUpdate);
        World.ProcessDestroyQueue();
        if (Window is { } window)
            RenderSystem.Draw(window);
        Coroutines.ResumeEndOfFrameCoroutines();
        Window?.Present();
        World.ProcessDestroyQueue();
        Preferences.SaveIfChanged();
        if (!Application.IsQuitting)
            return true;
        Close();
        return false;
    }

    /// <summary>Runs frames until <see cref="Application.Quit"/> is called, and returns the exit code.</summary>
    public static int Run(FrameTiming timing)
    {
        Timing = timing;
        long start = Stopwatch.GetTimestamp(), last = start;
        double dueTime = 0;
        for (int frame = 1; ; frame++)
        {
            if (frame == Timing.MaxFrames)
                Application.Quit();
            double seconds;
            if (Timing.IsFixedStep)
            {
                seconds = 1.0 / Timing.TargetFrameRate;
            }
            else
            {
                dueTime = WaitAndGetNextDueTime(start, dueTime);
                long now = Stopwatch.GetTimestamp();
                seconds = Stopwatch.GetElapsedTime(last, now).TotalSeconds;
                last = now;
            }
            long frameStart = Stopwatch.GetTimestamp();
            _frameStartTimestamp = Timing.IsFixedStep ? null : frameStart;
            bool isRunning = RunFrame(seconds);
            _frameStartTimestamp = null;
            LastFrameBusySeconds = Stopwatch.GetElapsedTime(frameStart).TotalSeconds;
            if (!isRunning)
                return Application.ExitCode;
        }
    }

    /// <summary>Runs an action on the main thread at the start of the next frame. Thread-safe.</summary>
    public static void Post(Action action) => _postedActions.Enqueue(action);

    public static void Attach(IWindow window) => Window = window;

    public static void Attach(IAudioDevice device)
    {
        AudioDevice = device;
        AudioSystem.Start(device);
    }

    /// <summary>Closes the window and the audio device. The program continues without them.</summary>
    public static void CloseWindowAndAudioDevice()
    {
        IWindow? window = Window;
        IAudioDevice? device = AudioDevice;
        Window = null;
        AudioDevice = null;
        device?.Stop();
        window?.Close();
    }

    /// <summary>Destroys all objects and resets the static state of the engine, so that tests do not affect each other.</summary>
    public static void Reset()
    {
        _mainThreadId = Environment.CurrentManagedThreadId;
        CloseWindowAndAudioDevice();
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
        _postedActions.Clear();
        Timing = FrameTiming.RealTime(60);
        _frameStartTimestamp = null;
        LastFrameBusySeconds = 0;
        _wasPaused = _isClosed = false;
        _wasFocused = true;
    }

    private static void RunPostedActions()
    {
        for (int remaining = _postedActions.Count; remaining > 0 && _postedActions.TryDequeue(out Action? action); remaining--)
        {
            try
            {
                action();
            }
            catch (Exception e)
            {
                Log.Exception(e, "Posted action");
            }
        }
    }

    private static void RaiseWindowEvents()
    {
        if (_wasPaused != Application.IsPaused)
        {
            _wasPaused = Application.IsPaused;
            ComponentEvents.Raise(ComponentEvent.PauseChanged);
        }
        if (_wasFocused != Application.IsFocused)
        {
            _wasFocused = Application.IsFocused;
            ComponentEvents.Raise(ComponentEvent.FocusChanged);
        }
    }

    private static void Close()
    {
        Input.Script?.FailIfStillWaiting();
        ComponentEvents.Raise(ComponentEvent.Quit);
        World.DestroyAll();
        Preferences.Save();
        CloseWindowAndAudioDevice();
        _isClosed = true;
    }

    /// <summary>
    /// Waits until <paramref name="dueTime"/> and returns the due time of the next frame. Both are in seconds since <paramref name="start"/>. If the loop is
    /// late, missed frames are skipped.
    /// </summary>
    private static double WaitAndGetNextDueTime(long start, double dueTime)
    {
        if (Timing.TargetFrameRate == 0)
            return 0;
        const double spinSeconds = 0.0005;
        double remaining;
        while ((remaining = dueTime - Stopwatch.GetElapsedTime(start).TotalSeconds) > 0)
        {
            if (remaining > spinSeconds)
                Thread.Sleep(TimeSpan.FromMilliseconds(Math.Max(1, Math.Floor((remaining - spinSeconds) * 1000))));
            else if (Window == null)
                break;
            else
                Thread.SpinWait(50);
        }
        double step = 1.0 / Timing.TargetFrameRate;
        return remaining < -step ? dueTime - remaining + step : dueTime + step;
    }
}
