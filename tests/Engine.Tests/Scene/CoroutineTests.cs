/*
 * Checks when coroutines advance, finish, fail and get disposed. Most tests start Step on a shared
 * host component and compare the order of entries in _trace after running frames. StartCoroutine
 * runs up to the first wait at once, and later steps happen in RunFrames, so the entries show in
 * which frame something happened.
 */
namespace Frameward.Engine.Tests.Scene;

public class CoroutineTests : EngineTest
{
    private sealed class Host : Component;

    private readonly Host _host;
    private readonly List<string> _trace = [];

    public CoroutineTests() => _host = new SceneObject("host").Add<Host>();

    /// <summary>
    /// Adds the name before each wait, "ends" if all waits were completed, and "over" whenever a
    /// started iteration finishes, fails or is disposed. An "over" without "ends" therefore means
    /// that it was interrupted.
    /// </summary>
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
    public void CoroutineWaitsForOtherCoroutine()
    {
        // Outer captures the variable, not its value, and reads it after the nested steps. By then
        // it has been assigned below.
        Coroutine inner = null!;
        IEnumerator<Wait> Outer()
        {
            yield return Wait.For(Step("nested", Wait.NextFrame));
            _trace.Add("after nested");
            yield return Wait.For(inner);
            _trace.Add("after inner");
        }
        Coroutine outer = _host.StartCoroutine(Outer());
        inner = _host.StartCoroutine(Step("inner", Wait.NextFrame, Wait.NextFrame));
        // Both have run to their first wait without a frame, including the coroutine nested in
        // Outer.
        Assert.Equal(["nested", "inner"], _trace);
        RunFrames(1);
        // Outer goes on in the same frame in which its nested coroutine ends, before the inner one
        // takes its step.
        Assert.Equal(["nested ends", "nested over", "after nested", "inner"], _trace.Skip(2));
        RunFrames(1);
        // Outer also resumes in the frame in which inner ends, although it was started earlier.
        Assert.Equal(["inner ends", "inner over", "after inner"], _trace.Skip(6));
        Assert.True(outer.IsDone);
    }

    [Fact]
    public void CoroutineWaitsForTimeOrCondition()
    {
        bool open = false;
        Coroutine scaled = _host.StartCoroutine(Step("scaled", Wait.Seconds(0.1f)));
        Coroutine real = _host.StartCoroutine(Step("real", Wait.RealSeconds(0.1f)));
        Coroutine until = _host.StartCoroutine(Step("until", Wait.Until(() => open)));
        // 10 frames of 0.01 s are 0.1 s of real time but 0.05 s of scaled time, so the scaled wait
        // needs 20 frames. The new scale applies to waits that have already begun.
        Clock.TimeScale = 0.5f;
        for (int i = 0; i < 10; i++)
            MainLoop.RunFrame(0.01);
        Assert.Equal((false, true, false), (scaled.IsDone, real.IsDone, until.IsDone));
        open = true;
        for (int i = 0; i < 10; i++)
            MainLoop.RunFrame(0.01);
        Assert.Equal((true, true), (scaled.IsDone, until.IsDone));
    }

    [Fact]
    public void InterruptedCoroutineIsDisposed()
    {
        IEnumerator<Wait> Bad()
        {
            yield return Wait.NextFrame;
            throw new InvalidOperationException("on purpose");
        }
        Coroutine bad = _host.StartCoroutine(Bad());
        Coroutine stopped = _host.StartCoroutine(Step("stopped", Wait.NextFrame));
        IEnumerator<Wait> steps = Step("lost", Wait.NextFrame, Wait.NextFrame);
        Coroutine lost = _host.StartCoroutine(steps);
        // An enumerator that is already running cannot be started again. The error is stored in
        // the second coroutine, and the first goes on.
        Assert.NotNull(_host.StartCoroutine(steps).Error);
        stopped.Stop();
        // Stop disposes the enumerator at once, so the finally block has run before the next
        // frame.
        Assert.Equal("stopped over", _trace[^1]);
        RunFrames(1);
        // The exception ends up in Error and does not escape from RunFrames.
        Assert.Equal("on purpose", bad.Error!.Message);
        // The lost coroutine still has its second wait ahead, so it ends because its host is
        // destroyed.
        _host.SceneObject.DestroyNow();
        Assert.True(lost.IsDone);
        Assert.Equal("lost over", _trace[^1]);
    }

    [Fact]
    public void FailingWaitEndsCoroutineWithError()
    {
        // The casts choose the overload of Wait.For. Neither creating these waits nor starting the
        // coroutines may throw; the errors have to appear in the next frame.
        Coroutine[] tasks =
        [
            _host.StartCoroutine(Step("a", Wait.Until(() => throw new InvalidOperationException("on purpose")))),
            _host.StartCoroutine(Step("b", Wait.For((Task)null!))),
            _host.StartCoroutine(Step("c", Wait.For((AssetRequest)null!))),
        ];
        RunFrames(1);
        Assert.All(tasks, task => Assert.NotNull(task.Error));
        // All three were started before the first one failed, and no "ends" shows that the steps
        // behind the waits were not run.
        Assert.Equal(["a", "b", "c", "a over", "b over", "c over"], _trace);
    }

    [Fact]
    public void CoroutineCanBeStoppedDuringDisposal()
    {
        var lines = new List<LogLine>();
        Log.Received += lines.Add;
        Coroutine task = null!;
        IEnumerator<Wait> Inner()
        {
            try
            {
                yield return Wait.Seconds(9);
            }
            finally
            {
                // Stops the outermost coroutine while it is already being stopped, since disposal
                // reaches Inner from there.
                task.Stop();
            }
        }
        task = _host.StartCoroutine(Step("outer", Wait.For(Step("middle", Wait.For(Inner())))));
        task.Stop();
        // Disposal goes from the inside out, and the single "over" per level shows that the second
        // Stop does not repeat it.
        Assert.Equal(["outer", "middle", "middle over", "outer over"], _trace);
        Assert.Empty(lines);
    }
}
