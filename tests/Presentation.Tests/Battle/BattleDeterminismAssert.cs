using System.Runtime.CompilerServices;

namespace Frameward.Presentation.Tests.Battle;

/// <summary>Plays the same battle in different configurations, and checks that all results are the same.</summary>
/// <remarks>
/// To compare Debug and Release builds, run the tests with names ending in "Deterministic" in both builds. Set the environment variable TRACES_TO to a folder
/// for the first build, and TRACES_FROM to the same folder for the second build.
/// </remarks>
public static class BattleDeterminismAssert
{
    /// <summary>
    /// Plays a battle in the test arena under different conditions, and checks that the results are the same. Local input is ignored, so send commands with
    /// <see cref="Arena.SendCommand"/>.
    /// </summary>
    public static void AssertSameResults(ArenaSetup setup, Action<Arena> play, [CallerMemberName] string name = "")
    {
        // Use LocalTest mode, so that commands from the local player are ignored.
        setup = setup with { Mode = FRAMESYNC_MODE.LocalTest };
        BattleTrace? first = null;
        AssertSameResults(seat => first = Play(setup with { LocalSeat = Math.Min(seat, setup.Heroes.Length - 1) }, play, first),
            () => PlayAndAbort(setup, play), name);
    }

    /// <param name="play">Plays the complete battle as the player with the given index.</param>
    /// <param name="playAndAbort">Plays part of a different battle, to check that it does not affect the next one.</param>
    /// <param name="name">The name of the trace file for this battle.</param>
    public static void AssertSameResults(Func<int, BattleTrace> play, Action playAndAbort, [CallerMemberName] string name = "")
    {
        GlobalStateResetter.Reset();
        var headless = play(0);
        Assert.NotEqual(0, headless.Count);

        playAndAbort();
        AssertEqualTraces("first battle vs. the same battle after another one", headless, play(0));

        GlobalStateResetter.Reset();
        AssertEqualTraces("seat 0 vs. seat 1", headless, play(1));

        GlobalStateResetter.Reset();
        BattlePresentation.Install();
        MainLoop.Attach(new FakeWindow());
        AssertEqualTraces("headless vs. displayed", headless, play(0));

        GlobalStateResetter.Reset();
        BattlePresentation.Install();
        foreach (var field in typeof(BattleQualitySetting).GetFields().Where(field => field.FieldType == typeof(bool)))
            field.SetValue(null, false);
        AssertEqualTraces("headless vs. displayed with all quality settings off", headless, play(0));

        if (Environment.GetEnvironmentVariable("TRACES_TO") is { Length: > 0 } to)
            headless.Save(Path.Combine(to, name));
        if (Environment.GetEnvironmentVariable("TRACES_FROM") is { Length: > 0 } from)
            AssertEqualTraces("saved trace of another build vs. this build", BattleTrace.Load(Path.Combine(from, name)), headless);
    }

    public static void AssertEqualTraces(string configurations, BattleTrace one, BattleTrace other)
    {
        if (one.FindFirstDifference(other) is { } difference)
            Assert.Fail($"{configurations}, {difference}");
    }

    private static BattleTrace Play(ArenaSetup setup, Action<Arena> play, BattleTrace? first)
    {
        var arena = new Arena(setup) { Trace = new BattleTrace(first) };
        play(arena);
        Assert.Empty(arena.Errors);
        arena.LeaveBattle();
        return arena.Trace;
    }

    private static void PlayAndAbort(ArenaSetup setup, Action<Arena> play)
    {
        var arena = new Arena(setup with { Seed = setup.Seed + 1 }) { MaxSteps = 100 };
        try
        {
            play(arena);
        }
        catch (OperationCanceledException)
        {
            // Expected: the arena throws this exception to abort the battle after MaxSteps steps.
        }
        arena.LeaveBattle();
    }
}
