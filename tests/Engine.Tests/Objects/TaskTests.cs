/*
 * Checks how frame tasks start, wait, hand over and end. Step is the common script: it adds its
 * name to _trace before each wait, "ends" after the last one and "over" from its finally block. A
 * trace with "over" but no "ends" therefore marks a task that was stopped or failed. The tests
 * start such scripts on _host, advance frames and compare the trace.
 */
namespace Frameward.Engine.Tests.Objects;

public class TaskTests : EngineTest
{
    private sealed class Host : Component;

    private readonly Host _host;
    private readonly List<string> _trace = [];

    public TaskTests() => _host = new SceneObject("host").Add<Host>();

    private IEnumerator<Wait> Step(string name, params Wait[] waits)
    {
        try
        {
            foreach (Wait wait in waits)
            {
                _trace.Add(name);
                yield return wait;
            }
            _trace.Add(name + " ends");
        }
        finally
        {
            _trace.Add(name + " over");
        }
    }

    [Fact]
    public void NestedAndAwaitedTasksHandOverInTheSameFrame()
    {
        // Set only after Outer has started, which works because Outer first reads it a frame
        // later, once the nested steps are through.
        FrameTask inner = null!;
        IEnumerator<Wait> Outer()
        {
            yield return Wait.For(Step("nested", Wait.Frame));
            _trace.Add("after nested");
            yield return Wait.For(inner);
            _trace.Add("after inner");
        }
        FrameTask outer = _host.Start(Outer());
        inner = _host.Start(Step("inner", Wait.Frame, Wait.Frame));
        Assert.Equal(["nested", "inner"], _trace);
        Frames(1);
        // The nested steps end and Outer goes on within the same frame, before the task started
        // after it gets its turn.
        Assert.Equal(["nested ends", "nested over", "after nested", "inner"], _trace.Skip(2));
        Frames(1);
        Assert.Equal(["inner ends", "inner over", "after inner"], _trace.Skip(6));
        Assert.True(outer.Done);
    }

    [Fact]
    public void WaitsLastAsLongAsTheySay()
    {
        bool open = false;
        FrameTask scaled = _host.Start(Step("scaled", Wait.Seconds(0.1f)));
        FrameTask real = _host.Start(Step("real", Wait.RealSeconds(0.1f)));
        FrameTask until = _host.Start(Step("until", Wait.Until(() => open)));
        // Ten frames of 0.01 seconds make 0.1 real seconds but only 0.05 scaled ones, so the
        // scaled wait needs the second ten.
        Clock.Scale = 0.5f;
        for (int i = 0; i < 10; i++)
            Loop.Frame(0.01);
        Assert.Equal((false, true, false), (scaled.Done, real.Done, until.Done));
        open = true;
        for (int i = 0; i < 10; i++)
            Loop.Frame(0.01);
        Assert.Equal((true, true), (scaled.Done, until.Done));
    }

    [Fact]
    public void ErrorsStopsAndLostComponentsEndTasks()
    {
        IEnumerator<Wait> Bad()
        {
            yield return Wait.Frame;
            throw new InvalidOperationException("on purpose");
        }
        FrameTask bad = _host.Start(Bad());
        FrameTask stopped = _host.Start(Step("stopped", Wait.Frame));
        IEnumerator<Wait> steps = Step("lost", Wait.Frame, Wait.Frame);
        FrameTask lost = _host.Start(steps);
        // An enumerator that already drives a task is refused with an error, and the first task
        // keeps running.
        Assert.NotNull(_host.Start(steps).Error);
        stopped.Stop();
        Assert.Equal("stopped over", _trace[^1]);
        Frames(1);
        Assert.Equal("on purpose", bad.Error!.Message);
        // Destroying the host ends its tasks at once and runs their finally blocks, without
        // another frame.
        _host.Object.DestroyNow();
        Assert.True(lost.Done);
        Assert.Equal("lost over", _trace[^1]);
    }

    [Fact]
    public void WaitsThatFailEndOnlyTheirTask()
    {
        FrameTask[] tasks =
        [
            _host.Start(Step("a", Wait.Until(() => throw new InvalidOperationException("on purpose")))),
            _host.Start(Step("b", Wait.For((Task)null!))),
            _host.Start(Step("c", Wait.For((AssetRequest)null!))),
        ];
        Frames(1);
        Assert.All(tasks, task => Assert.NotNull(task.Error));
        // All three names come before the first "over", so the failures surface in the next frame
        // and not in Start. Each one ends its own task and the others still get their turn.
        Assert.Equal(["a", "b", "c", "a over", "b over", "c over"], _trace);
    }

    [Fact]
    public void ATaskMayBeStoppedWhileItEnds()
    {
        var lines = new List<LogLine>();
        Log.Received += lines.Add;
        FrameTask task = null!;
        IEnumerator<Wait> Inner()
        {
            try
            {
                yield return Wait.Seconds(9);
            }
            finally
            {
                // Stops the task again while it is being stopped. The trace must still unwind from
                // the inside out, with each "over" once and nothing logged.
                task.Stop();
            }
        }
        task = _host.Start(Step("outer", Wait.For(Step("middle", Wait.For(Inner())))));
        task.Stop();
        Assert.Equal(["outer", "middle", "middle over", "outer over"], _trace);
        Assert.Empty(lines);
    }
}
