/*
 * Checks that a battle takes the same course whether or not a window watches it, that movement on
 * screen is even, and that a battle leaves no trace in the next one. For the first check, Play
 * puts a Recorder between the frame loop and the battle logic, which gives orders before each
 * logic step and takes a checksum after it. The two runs use different frame lengths, so the same
 * steps are spread differently over the frames.
 */
using Frameward.Game.Tests.Battle;

namespace Frameward.Presentation.Tests.Battle;

public class WatchedBattleTests
{
    /// <summary>Gives orders to six units of a battle and keeps the checksum of every step.</summary>
    private sealed class Recorder(IBattleLogic battle, BattleActor[] units) : IBattleLogic
    {
        private readonly CommandList _commands = new(20);

        /// <summary>
        /// The number of entries is also the number of steps done, so it selects the next orders
        /// and ends the recording.
        /// </summary>
        public readonly List<string> Checksums = [];
        public readonly HashSet<ACTION_STATE> HeroStates = [];

        public void UpdateLogic(int delta)
        {
            // A frame of 0.3 s holds about nine steps of 0.032 s, and Play checks the count only
            // between frames. Surplus steps are dropped here, so both runs stop after the same
            // step.
            if (Checksums.Count == CommandList.Steps)
                return;
            _commands.Give(Checksums.Count, units);
            battle.UpdateLogic(delta);
            HeroStates.Add(units[0].GetCurActionStateId());
            Checksums.Add(units[0].CurScene.GenChecksumDetails((uint)Checksums.Count, false));
        }

        public void UpdateGraphic(int delta, float lerpValue) => battle.UpdateGraphic(delta, lerpValue);
        public void UpdateLateGraphic(int delta) => battle.UpdateLateGraphic(delta);
        public void Dispose() => battle.Dispose();
    }

    [Fact]
    public void WhoeverLooksSeesTheSameBattle()
    {
        var watcher = new Watcher();
        var (unseen, unseenDraws) = Play(null, 0.3);
        var (seen, seenDraws) = Play(watcher, 1 / 60.0);
        Assert.Equal(CommandList.Steps, unseen.Count);
        Assert.Equal(unseen, seen);
        Assert.Equal(unseenDraws, seenDraws);
        // At 60 frames a second, almost two frames fall on each step, so six animated units give
        // about 11 figures a step. The limit of 6 shows that the watcher really saw them.
        Assert.True(watcher.Figures > 6 * CommandList.Steps);

        // For whoever compares runs of different builds or machines.
        if (Environment.GetEnvironmentVariable("CHECKSUM_FILE") is { Length: > 0 } file)
            File.WriteAllText(file, unseen[^1]);
    }

    [Theory]
    [InlineData(Key.D, 1)]
    [InlineData(Key.LeftArrow, -1)]
    public void ARunningHeroAndTheCameraMoveEvenly(Key key, int side)
    {
        var watcher = new Watcher();
        using var battle = new SampleBattle(watcher);
        watcher.Holds = key;
        var hero = battle.Hero.Avatar.m_RootTransform!;
        var camera = World.MainCamera!.Object;

        // The hero is measured first, after 6 frames to get going, and the camera during the 60
        // frames after that.
        float[] steps = Steps(hero, 6, 25), pans = Steps(camera, 0, 60);
        // This is about 0.083 a frame, negative to the left. Dividing by it gives a positive ratio
        // for both directions, so one range fits both keys.
        float pace = 5f / 60 * side;
        Assert.All(steps, step => Assert.InRange(step / pace, 0.9f, 1.1f));
        for (int i = 1; i < pans.Length; i++)
            Assert.InRange(pans[i] - pans[i - 1], -0.02f, 0.02f);
    }

    [Fact]
    public void TheNextBattleFindsNothingOfTheOneBefore()
    {
        using var battle = new SampleBattle(new Watcher());
        string before = Ui.Describe();
        // The names are copied now, because a lazy query would read the roots of the second
        // battle.
        string[] roots = [.. World.Roots.Select(root => root.Name)];

        BattleManager.Instance.Dispose();
        SampleBattle.Enter();

        Assert.Equal(before, Ui.Describe());
        Assert.Equal(roots, World.Roots.Select(root => root.Name));
    }

    /// <summary>The checksums, and where the counters and the random source stand at the end, which no checksum shows.</summary>
    private static (List<string> Checksums, long[] Draws) Play(Watcher? watcher, double frame)
    {
        using var battle = new SampleBattle(watcher);
        var scene = battle.Scene;
        var twin = scene.GetAllMonster()[0];
        // This must happen before the units are collected, because the count below includes the
        // added monster.
        scene.CreateMonster(twin.monsterData, null, twin.GetPosition(), twin.GetRotation(), false);
        BattleActor[] units = [battle.Hero, .. scene.GetAllMonster()];
        Assert.Equal(CommandList.Units, units.Length);
        var starts = Array.ConvertAll(units, unit => unit.GetPosition());
        var recorder = new Recorder(BattleMain.Instance.Battle!, units);
        FrameSyncMgr.Instance.SetBattleLogic(recorder);
        // Twice the time that the steps need: a battle that stands still must fail, not hang.
        for (double left = CommandList.Steps * 0.064; left > 0 && recorder.Checksums.Count < CommandList.Steps; left -= frame)
            Loop.Frame(frame);
        // Equal checksums would prove little if the orders had no effect, so each unit must have
        // left its starting place.
        Assert.All(units, (unit, i) => Assert.NotEqual(starts[i], unit.GetPosition()));
        Assert.Superset(new HashSet<ACTION_STATE> { ACTION_STATE.Idle, ACTION_STATE.Walk, ACTION_STATE.Run }, recorder.HeroStates);
        // The last value is a fresh draw, so runs that used up different amounts of random numbers
        // will almost surely differ here.
        return (recorder.Checksums, [BattleHashDefine.EntityHash, BattleHashDefine.CommonHash, Numbers.BattleRandom.Random(int.MaxValue)]);
    }

    /// <summary>How far an object goes along the room in each frame.</summary>
    private static float[] Steps(SceneObject moving, int skip, int count)
    {
        for (int i = 0; i < skip; i++)
            Loop.Frame(1 / 60.0);
        var steps = new float[count];
        for (int i = 0; i < count; i++)
        {
            float before = moving.WorldAt.X;
            Loop.Frame(1 / 60.0);
            steps[i] = moving.WorldAt.X - before;
        }
        return steps;
    }
}
