/*
 * Checks what the main loop does in one frame and over a whole run. A tracing component records
 * its callbacks in a static list, which the constructor clears for each test, and the tests
 * compare that list, the log or the clock after driving frames with fixed lengths. Frame lengths
 * are given by hand, so the results do not depend on the speed of the machine.
 */
namespace Frameward.Engine.Tests.Core;

public class MainLoopTests : EngineTest
{
    private static readonly List<string> _trace = [];

    public MainLoopTests() => _trace.Clear();

    private sealed class TracingComponent : Component
    {
        protected override void OnCreate() => AddTrace("created");
        protected override void OnEnable() => AddTrace("enabled");
        protected override void OnStart() => AddTrace("first");
        protected override void OnFixedUpdate() => AddTrace("fixed");
        protected override void OnUpdate() => AddTrace("frame");
        protected override void OnLateUpdate() => AddTrace("late");
        protected override void OnDisable() => AddTrace("disabled");
        protected override void OnDestroy() => AddTrace("destroyed");
        protected override void OnQuit() => AddTrace("quitting");

        private void AddTrace(string what) => _trace.Add($"{SceneObject.Name} {what}");
    }

    private sealed class ThrowingComponent : Component
    {
        protected override void OnUpdate() => throw new InvalidOperationException("on purpose");
    }

    [Fact]
    public void FrameRaisesEventsInOrder()
    {
        var a = new SceneObject("a");
        var tracer = a.Add<TracingComponent>();
        IEnumerator<Wait> Steps()
        {
            yield return Wait.NextFrame;
            _trace.Add("task");
            new SceneObject("b").Add<TracingComponent>();
            a.Destroy();
            yield return Wait.EndOfFrame;
            _trace.Add("never: the task ends with its component");
        }
        // Runs the coroutine up to its first wait, so its next step falls into the first frame.
        tracer.StartCoroutine(Steps());
        // The tween is as long as one frame and therefore reports only once.
        Tweens.Value(0, 1, 0.020f, _ => _trace.Add("tween"));
        MainLoop.Post(() => _trace.Add("posted"));
        MainLoop.RunFrame(0.020);
        _trace.Add("-");
        MainLoop.RunFrame(0.020);
        _trace.Add("-");
        Application.Quit();
        // The frame in which the application quits still runs completely. RunFrame then returns
        // false, and the remaining objects are shut down.
        Assert.False(MainLoop.RunFrame(0.020));
        // Posted actions come first, then start, fixed, update, coroutines, tweens and late
        // update. "b" is created too late for the callbacks of the first frame, and "a" is removed
        // only after its late update, which also ends its coroutine.
        Assert.Equal(
            [
                "a created", "a enabled",
                "posted", "a first", "a fixed", "a frame", "task", "b created", "b enabled", "tween", "a late", "a disabled", "a destroyed", "-",
                "b first", "b fixed", "b frame", "b late", "-",
                "b fixed", "b frame", "b late", "b quitting", "b disabled", "b destroyed",
            ],
            _trace);
    }

    [Fact]
    public void ExceptionInComponentDoesNotStopOthers()
    {
        var lines = new List<LogLine>();
        Log.Received += lines.Add;
        // Added before the good component, which must still get its update in the same frame.
        new SceneObject("bad").Add<ThrowingComponent>();
        new SceneObject("good").Add<TracingComponent>();
        MainLoop.RunFrame(0.016);
        Assert.Contains("good frame", _trace);
        LogLine line = Assert.Single(lines);
        Assert.Equal(LogSeverity.Exception, line.Severity);
        Assert.Contains("ThrowingComponent of bad", line.Text);
        Assert.Contains("OnUpdate", line.StackTrace);
    }

    [Fact]
    public void FixedStepClockDoesNotDrift()
    {
        RunFrames(600);
        // A frame is 16.67 ms long. The clock must carry the fractions over, or 600 frames would
        // not add up to 10 s.
        Assert.Equal(10_000, Clock.NowMs);
        // The cast cuts off decimals, so every converted value must be at least its exact
        // millisecond.
        for (int ms = 0; ms <= 33_300; ms++)
            Assert.Equal(ms, (int)(Clock.MsToSeconds(ms) * 1000f));
    }

    [Fact]
    public void LongFrameTimeIsClampedAndScaled()
    {
        Clock.TimeScale = 0.5f;
        MainLoop.RunFrame(2);
        // The frame delta is limited to 333 ms and then scaled: 333 * 0.5 = 166.5, cut to 166.
        // RealTime is not limited.
        Assert.Equal((333, 166, 2.0), (Clock.RealDeltaMs, Clock.DeltaMs, Clock.RealTime));
        Clock.TimeScale = 0;
        MainLoop.RunFrame(0.1);
        // A time scale of 0 stops only the scaled delta.
        Assert.Equal((100, 0), (Clock.RealDeltaMs, Clock.DeltaMs));
    }

    [Fact]
    public void RunReturnsFirstNonZeroExitCode()
    {
        Assert.Equal(0, MainLoop.Run(FrameTiming.FixedStep(60, maxFrames: 10)));
        Assert.Equal(10, Clock.FrameNumber);
        // The first run has used up its frames and advanced the frame number, so the second one
        // starts from a fresh loop.
        MainLoop.Reset();
        // Runs inside the loop. Quit without a code leaves 0, which 4 may replace, but 5 comes too
        // late.
        MainLoop.Post(() =>
        {
            Application.Quit();
            Application.Quit(4);
            Application.Quit(5);
        });
        Assert.Equal(4, MainLoop.Run(FrameTiming.RealTime(0)));
    }
}
