/*
 * Checks that failures stay contained: throwing components, repeated errors, null listeners and
 * endless copying. Log lines are collected from the constructor on, and the tests compare their
 * texts or the state of the objects afterwards.
 */
namespace Frameward.Engine.Tests.Core;

public sealed class FailureTests : EngineTest
{
    private readonly List<string> _told = [];

    public FailureTests() => Log.Received += line => _told.Add(line.Text);

    [Theory]
    [InlineData(2, 11, false)]
    [InlineData(40, 15, true)]
    public void AComponentIsSwitchedOffOnlyWhenItKeepsThrowing(int every, int lines, bool runs)
    {
        // The rate of failures decides, not their number. 15 exceptions spread over 600 frames
        // leave the component enabled, while one in every second frame disables it after 11 lines.
        var thrower = new SceneObject("Thrower").Add<Thrower>();
        thrower.Every = every;
        for (int frame = 0; frame < 600; frame++)
            MainLoop.RunFrame(0.01);
        Assert.Equal((lines, runs), (_told.Count, thrower.EnabledInScene));
    }

    [Fact]
    public void AnErrorOfEveryFrameIsToldAgainOnlyAfterItHasStopped()
    {
        // Frames 100 to 199 log nothing. This pause of about 1 s ends the suppression, so the
        // error of frame 200 is shown in full.
        for (int frame = 0; frame <= 200; frame++, MainLoop.RunFrame(0.01))
            if (frame is < 100 or 200)
                Log.Error("broken");
        Assert.Equal([.. Enumerable.Repeat("broken", 9), "broken (repeated messages are hidden until this stops)", "broken"], _told);
    }

    [Fact]
    public void ASignalRefusesNobodyAsItsListener() => Assert.Throws<ArgumentNullException>(() => new Signal().Add(null!));

    [Fact]
    public void ObjectsAreNotCopiedWithoutEnd()
    {
        var (pattern, list) = (new SceneObject("Row"), new SceneObject("List"));
        for (int i = 0; i < 1000; i++)
            _ = new SceneObject("Cell", pattern);
        // The copies stay alive under the list, so they add up by 1001 objects each until Clone
        // refuses.
        Assert.Throws<InvalidOperationException>(() => Enumerable.Range(0, 300).Count(_ => pattern.Clone(list).IsAlive));
        list.DestroyNow();
        Assert.True(pattern.Clone().IsAlive);
    }

    private sealed class Thrower : Component
    {
        public int Every { get; set; }

        protected override void OnUpdate()
        {
            if (Clock.FrameNumber % Every == 0)
                throw new InvalidOperationException();
        }
    }
}
