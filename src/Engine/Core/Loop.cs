using System.Collections.Concurrent;
using System.Diagnostics;

namespace Frameward.Engine;

/// <summary>Runs the frames of the program: everything that happens in one, and in which order, stands in <see cref="Frame"/>.</summary>
public static class Loop
{
    private static readonly ConcurrentQueue<Action> _posted = new();
    private static int _mainThread = Environment.CurrentManagedThreadId;
    private static long? _pacedFrameBegan;
    private static bool _paused, _focused = true, _closed;

    /// <summary>The speed of <see cref="Run"/>; may change while it runs.</summary>
    public static Pace Pace { get; set; } = Pace.Real(60);

    /// <summary>Who draws and feeds input; null without a window.</summary>
    public static IViewer? Viewer { get; private set; }

    /// <summary>Who plays what the mixer renders; null without a sound card.</summary>
    public static ISoundDevice? SoundDevice { get; private set; }

    /// <summary>Seconds that the last frame of <see cref="Run"/> took, without the wait for it.</summary>
    public static double Cost { get; private set; }

    /// <summary>Whether more work fits into this frame. Never in steady frames, which must not depend on the machine.</summary>
    internal static bool HasTimeLeft => _pacedFrameBegan is { } began && Stopwatch.GetElapsedTime(began).TotalMilliseconds < 14;

    internal static bool OnMainThread => Environment.CurrentManagedThreadId == _mainThread;

    /// <summary>One frame that follows the last one after so many seconds. False: the program has ended.</summary>
    public static bool Frame(double realSeconds)
    {
        if (_closed)
            return false;
        _mainThread = Environment.CurrentManagedThreadId;
        Clock.Advance(realSeconds);
        RunPosted();
        World.ChangeScene();
        InputSteps.Advance();
        ReportWindow();
        ComponentEvents.Begin();
        FixedSteps.Advance();
        ComponentEvents.Raise(FrameEvent.Frame);
        Tasks.Advance();
        MotionSteps.Advance();
        SoundSteps.Advance();
        ComponentEvents.Raise(FrameEvent.LateFrame);
        World.CarryOutDestroys();
        if (Viewer is { } viewer)
            ShowSteps.Draw(viewer);
        Tasks.EndFrame();
        Viewer?.Present();
        World.CarryOutDestroys();
        Preferences.SaveIfChanged();
        if (!Application.Quitting)
            return true;
        Close();
        return false;
    }

    /// <summary>Frames until <see cref="Application.Quit"/>; answers the exit code.</summary>
    public static int Run(Pace pace)
    {
        Pace = pace;
        long start = Stopwatch.GetTimestamp(), last = start;
        double due = 0;
        for (int frame = 1; ; frame++)
        {
            if (frame == Pace.Frames)
                Application.Quit();
            double seconds;
            if (Pace.IsSteady)
            {
                seconds = 1.0 / Pace.Rate;
            }
            else
            {
                due = WaitUntilDue(start, due);
                long now = Stopwatch.GetTimestamp();
                seconds = Stopwatch.GetElapsedTime(last, now).TotalSeconds;
                last = now;
            }
            long began = Stopwatch.GetTimestamp();
            _pacedFrameBegan = Pace.IsSteady ? null : began;
            bool goesOn = Frame(seconds);
            _pacedFrameBegan = null;
            Cost = Stopwatch.GetElapsedTime(began).TotalSeconds;
            if (!goesOn)
                return Application.ExitCode;
        }
    }

    /// <summary>Hands work to the main thread, which does it at the start of the next frame. Any thread may call this.</summary>
    public static void Post(Action work) => _posted.Enqueue(work);

    public static void Attach(IViewer viewer) => Viewer = viewer;

    public static void Attach(ISoundDevice device)
    {
        SoundDevice = device;
        SoundSteps.Start(device);
    }

    /// <summary>Closes window and sound device; the program goes on without them.</summary>
    public static void Detach()
    {
        IViewer? viewer = Viewer;
        ISoundDevice? device = SoundDevice;
        Viewer = null;
        SoundDevice = null;
        device?.Stop();
        viewer?.Close();
    }

    /// <summary>Destroys everything and puts every static of the layer back to its start, so that tests do not see each other.</summary>
    public static void Reset()
    {
        _mainThread = Environment.CurrentManagedThreadId;
        Detach();
        World.Reset();
        Tasks.Reset();
        ComponentEvents.Reset();
        FixedSteps.Reset();
        InputSteps.Reset();
        MotionSteps.Reset();
        SoundSteps.Reset();
        ShowSteps.Reset();
        Assets.Reset();
        Preferences.Reset();
        Application.Reset();
        Layers.Reset();
        Clock.Reset();
        Log.Reset();
        _posted.Clear();
        Pace = Pace.Real(60);
        _pacedFrameBegan = null;
        Cost = 0;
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
                Log.Exception(e, "Posted work");
            }
        }
    }

    private static void ReportWindow()
    {
        if (_paused != Application.Paused)
        {
            _paused = Application.Paused;
            ComponentEvents.Raise(FrameEvent.Paused);
        }
        if (_focused != Application.Focused)
        {
            _focused = Application.Focused;
            ComponentEvents.Raise(FrameEvent.FocusChanged);
        }
    }

    private static void Close()
    {
        Input.Script?.End();
        ComponentEvents.Raise(FrameEvent.Quitting);
        World.DestroyAll();
        Preferences.Save();
        Detach();
        _closed = true;
    }

    /// <summary>Sleeps until the next frame is due and answers when the one after it is. A late frame moves the plan, so that none are made up for.</summary>
    private static double WaitUntilDue(long start, double due)
    {
        if (Pace.Rate == 0)
            return 0;
        const double spin = 0.0005;
        double left;
        while ((left = due - Stopwatch.GetElapsedTime(start).TotalSeconds) > 0)
        {
            if (left > spin)
                Thread.Sleep(TimeSpan.FromMilliseconds(Math.Max(1, Math.Floor((left - spin) * 1000))));
            else if (Viewer == null)
                break;
            else
                Thread.SpinWait(50);
        }
        double step = 1.0 / Pace.Rate;
        return left < -step ? due - left + step : due + step;
    }
}
