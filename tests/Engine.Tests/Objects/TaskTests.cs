namespace Frameward.Engine.Tests.Objects;

public class TaskTests : EngineTest
{
    private sealed class Host : Component;

    private readonly Host host;
    private readonly List<string> trace = [];

    public TaskTests() => host = new SceneObject("host").Add<Host>();

    private IEnumerator<Wait> Step(string name, params Wait[] waits)
    {
        try
        {
            foreach (Wait wait in waits)
            {
                trace.Add(name);
                yield return wait;
            }
            trace.Add(name + " ends");
        }
        finally
        {
            trace.Add(name + " over");
        }
    }

    [Fact]
    public void Nested_and_awaited_tasks_hand_over_in_the_same_frame()
    {
        FrameTask inner = null!;
        IEnumerator<Wait> Outer()
        {
            yield return Wait.For(Step("nested", Wait.Frame));
            trace.Add("after nested");
            yield return Wait.For(inner);
            trace.Add("after inner");
        }
        FrameTask outer = host.Start(Outer());
        inner = host.Start(Step("inner", Wait.Frame, Wait.Frame));
        Assert.Equal(["nested", "inner"], trace);
        Frames(1);
        Assert.Equal(["nested ends", "nested over", "after nested", "inner"], trace.Skip(2));
        Frames(1);
        Assert.Equal(["inner ends", "inner over", "after inner"], trace.Skip(6));
        Assert.True(outer.Done);
    }

    [Fact]
    public void Waits_last_as_long_as_they_say()
    {
        bool open = false;
        FrameTask scaled = host.Start(Step("scaled", Wait.Seconds(0.1f)));
        FrameTask real = host.Start(Step("real", Wait.RealSeconds(0.1f)));
        FrameTask until = host.Start(Step("until", Wait.Until(() => open)));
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
    public void Errors_stops_and_lost_components_end_tasks()
    {
        IEnumerator<Wait> Bad()
        {
            yield return Wait.Frame;
            throw new InvalidOperationException("on purpose");
        }
        FrameTask bad = host.Start(Bad());
        FrameTask stopped = host.Start(Step("stopped", Wait.Frame));
        IEnumerator<Wait> steps = Step("lost", Wait.Frame, Wait.Frame);
        FrameTask lost = host.Start(steps);
        Assert.NotNull(host.Start(steps).Error);
        stopped.Stop();
        Assert.Equal("stopped over", trace[^1]);
        Frames(1);
        Assert.Equal("on purpose", bad.Error!.Message);
        host.Object.DestroyNow();
        Assert.True(lost.Done);
        Assert.Equal("lost over", trace[^1]);
    }

    [Fact]
    public void Waits_that_fail_end_only_their_task()
    {
        FrameTask[] tasks =
        [
            host.Start(Step("a", Wait.Until(() => throw new InvalidOperationException("on purpose")))),
            host.Start(Step("b", Wait.For((Task)null!))),
            host.Start(Step("c", Wait.For((AssetRequest)null!))),
        ];
        Frames(1);
        Assert.All(tasks, task => Assert.NotNull(task.Error));
        Assert.Equal(["a", "b", "c", "a over", "b over", "c over"], trace);
    }

    [Fact]
    public void A_task_may_be_stopped_while_it_ends()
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
                task.Stop();
            }
        }
        task = host.Start(Step("outer", Wait.For(Step("middle", Wait.For(Inner())))));
        task.Stop();
        Assert.Equal(["outer", "middle", "middle over", "outer over"], trace);
        Assert.Empty(lines);
    }
}
