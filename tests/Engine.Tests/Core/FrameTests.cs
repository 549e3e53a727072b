/*
 * Checks the order of events in a frame, the clock and the end of a run. Components write their
 * callbacks to one shared trace, and the tests compare it with the expected order after running
 * frames by hand. The constructor empties the trace, because it is static and outlives each test
 * object.
 */
namespace Frameward.Engine.Tests.Core;

public class FrameTests : EngineTest
{
    private static readonly List<string> _trace = [];

    public FrameTests() => _trace.Clear();

    private sealed class Tracer : Component
    {
        protected override void WhenCreated() => Note("created");
        protected override void WhenEnabled() => Note("enabled");
        protected override void BeforeFirstFrame() => Note("first");
        protected override void EachFixedStep() => Note("fixed");
        protected override void EachFrame() => Note("frame");
        protected override void EachLateFrame() => Note("late");
        protected override void WhenDisabled() => Note("disabled");
        protected override void WhenDestroyed() => Note("destroyed");
        protected override void WhenQuitting() => Note("quitting");

        private void Note(string what) => _trace.Add($"{Object.Name} {what}");
    }

    private sealed class Thrower : Component
    {
        protected override void EachFrame() => throw new InvalidOperationException("on purpose");
    }

    [Fact]
    public void AFrameKeepsItsOrder()
    {
        var a = new SceneObject("a");
        var tracer = a.Add<Tracer>();
        IEnumerator<Wait> Steps()
        {
            yield return Wait.Frame;
            _trace.Add("task");
            new SceneObject("b").Add<Tracer>();
            a.Destroy();
            yield return Wait.EndOfFrame;
            _trace.Add("never: the task ends with its component");
        }
        // The task reaches its first wait before the frame starts, which is why "task" already
        // appears in the first frame.
        tracer.Start(Steps());
        // Lasts exactly one frame, so it leaves a single entry.
        Tweens.Value(0, 1, 0.020f, _ => _trace.Add("tween"));
        Loop.Post(() => _trace.Add("posted"));
        Loop.Frame(0.020);
        _trace.Add("-");
        Loop.Frame(0.020);
        _trace.Add("-");
        Application.Quit();
        Assert.False(Loop.Frame(0.020));
        // An object created during a frame is enabled at once but gets its first frame callbacks
        // in the next one. A destroyed object still gets its late callback and goes before the
        // end-of-frame wait resumes, so the task never continues. Quit lets the current frame
        // finish before the components are told.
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
    public void AnErrorEndsOnlyItsOwnCall()
    {
        var lines = new List<LogLine>();
        Log.Received += lines.Add;
        new SceneObject("bad").Add<Thrower>();
        new SceneObject("good").Add<Tracer>();
        Loop.Frame(0.016);
        Assert.Contains("good frame", _trace);
        // The failing component leaves one line that names its type, its object and the method.
        LogLine line = Assert.Single(lines);
        Assert.Equal(LogKind.Exception, line.Kind);
        Assert.Contains("Thrower of bad", line.Text);
        Assert.Contains("EachFrame", line.Stack);
    }

    [Fact]
    public void SteadyFramesLoseNoTime()
    {
        // 600 frames of 16.67 ms must give exactly 10 s. Whole milliseconds per frame would give
        // 9600 or 10,200.
        Frames(600);
        Assert.Equal(10_000, Clock.NowMs);
        // Conversion to seconds and back cuts off the fraction, so a result slightly too small
        // would lose a millisecond.
        for (int ms = 0; ms <= 33_300; ms++)
            Assert.Equal(ms, (int)(Clock.Seconds(ms) * 1000f));
    }

    [Fact]
    public void ASlowFrameCountsAThirdOfASecondAndTimeCanBeScaled()
    {
        Clock.Scale = 0.5f;
        Loop.Frame(2);
        // A frame of 2 s counts as 333 ms, and half of that is cut to 166. The real clock still
        // advances by the full 2 s.
        Assert.Equal((333, 166, 2.0), (Clock.RealDeltaMs, Clock.DeltaMs, Clock.RealNow));
        Clock.Scale = 0;
        Loop.Frame(0.1);
        Assert.Equal((100, 0), (Clock.RealDeltaMs, Clock.DeltaMs));
    }

    [Fact]
    public void ARunEndsWithTheExitCode()
    {
        Assert.Equal(0, Loop.Run(Pace.Steady(60, frames: 10)));
        Assert.Equal(10, Clock.Frame);
        Loop.Reset();
        // Posted so that all three calls happen during the run. The first code that is not zero
        // wins: 0 is replaced by 4, and 5 is ignored.
        Loop.Post(() =>
        {
            Application.Quit();
            Application.Quit(4);
            Application.Quit(5);
        });
        Assert.Equal(4, Loop.Run(Pace.Real(0)));
    }
}
