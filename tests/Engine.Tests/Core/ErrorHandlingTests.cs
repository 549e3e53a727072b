/*
 * Checks that the engine keeps running when components, the console or callers fail. The
 * constructor collects the text of every log line, and the tests provoke failures over many frames
 * and compare the collected lines. The subscription comes after the reset in the base class.
 */
namespace Frameward.Engine.Tests.Core;

public sealed class ErrorHandlingTests : EngineTest
{
    private readonly List<string> _messages = [];

    public ErrorHandlingTests() => Log.Received += line => _messages.Add(line.Text);

    [Theory]
    [InlineData(2, 11, false)]
    [InlineData(40, 15, true)]
    public void OnlyFrequentExceptionsDisableComponent(int every, int lines, bool runs)
    {
        // A component that throws in every second frame is disabled after 11 lines. One that
        // throws in every 40th frame throws 600 / 40 = 15 times, is logged each time and stays
        // enabled.
        var thrower = new SceneObject("Thrower").Add<ThrowingComponent>();
        thrower.ThrowIntervalFrames = every;
        for (int frame = 0; frame < 600; frame++)
            MainLoop.RunFrame(0.01);
        Assert.Equal((lines, runs), (_messages.Count, thrower.EnabledInScene));
    }

    [Fact]
    public void RepeatedLogMessagesAreSuppressed()
    {
        // The error is logged in frames 0 to 99, then not for 100 frames or about 1 s, then once
        // more. Nine lines pass unchanged, the tenth announces the silence, and the pause makes
        // the last one visible again.
        for (int frame = 0; frame <= 200; frame++, MainLoop.RunFrame(0.01))
            if (frame is < 100 or 200)
                Log.Error("broken");
        Assert.Equal([.. Enumerable.Repeat("broken", 9), "broken (repeated messages are hidden until this stops)", "broken"], _messages);

        // Fills the repetition count again, so that the last error would stay hidden without
        // ClearRepetitionCounts.
        for (int frame = 0; frame < 100; frame++, MainLoop.RunFrame(0.01))
            Log.Error("broken");
        _messages.Clear();
        Log.ClearRepetitionCounts();
        Log.Error("broken");
        Assert.Equal(["broken"], _messages);
    }

    [Fact]
    public void FailedConsoleOutputIsIgnored()
    {
        var (output, error) = (Console.Out, Console.Error);
        using var full = new FullDiskWriter();
        string file = Path.GetTempFileName();
        try
        {
            // The console is shared by the whole process, so the finally block must restore it
            // even when the test fails.
            Console.SetOut(full);
            Console.SetError(full);
            Log.SetOutputFile(file);
            Log.Info("first");
            Log.Error("second");
            // Ends the output to the file before it is read and deleted.
            Log.SetOutputFile(null);
        }
        finally
        {
            Console.SetOut(output);
            Console.SetError(error);
        }
        Assert.Equal(["first", "Error: second"], File.ReadAllLines(file));
        File.Delete(file);
    }

    [Fact]
    public void AddingNullListenerThrows() => Assert.Throws<ArgumentNullException>(() => new Signal().Add(null!));

    [Fact]
    public void CloneThrowsAtObjectLimit()
    {
        var (template, list) = (new SceneObject("Row"), new SceneObject("List"));
        for (int i = 0; i < 1000; i++)
            _ = new SceneObject("Cell", template);
        // Each clone has 1001 objects, so 300 of them would make about 300,000. Count pulls the
        // clones one by one and stops at the exception.
        Assert.Throws<InvalidOperationException>(() => Enumerable.Range(0, 300).Count(_ => template.Clone(list).IsAlive));
        // Removes the clones at once, which makes room below the limit again.
        list.DestroyNow();
        Assert.True(template.Clone().IsAlive);
    }

    private sealed class FullDiskWriter : StringWriter
    {
        public override void WriteLine(string? value) => throw new IOException("The disk is full.");
    }

    private sealed class ThrowingComponent : Component
    {
        public int ThrowIntervalFrames { get; set; }

        protected override void OnUpdate()
        {
            if (Clock.FrameNumber % ThrowIntervalFrames == 0)
                throw new InvalidOperationException();
        }
    }
}
