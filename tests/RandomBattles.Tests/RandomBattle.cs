using Netprotocol;
using Frameward.RandomBattles.Tests.Generators;

namespace Frameward.RandomBattles.Tests;

/// <summary>A randomly generated battle.</summary>
/// <remarks>The battle number is the seed. </remarks>
public sealed class RandomBattle
{
    private const int DefaultStepCount = 500, ScriptCallStepCount = 150;

    private static readonly IRandomBattlePartGenerator[] CommonGenerators =
        [new BasicContentGenerator(), new BuffGenerator(), new ScriptGenerator(), new HitEffectGenerator(), new SummonGenerator(), new TimelineGenerator(),
            new SkillGenerator(), new EquipmentGenerator(), new BehaviorTreeGenerator()];

    private readonly int _battleNumber;

    // The order matters: each generator can refer to table rows created by earlier ones.
    private readonly IRandomBattlePartGenerator[] _generators;

    public RandomBattle(int number)
    {
        _battleNumber = number;
        Content = new RandomBattleContent(number);
        // The battle number determines the type of the battle. The types repeat every 600 numbers.
        _generators = (number / 100 % 6) switch
        {
            2 => [.. CommonGenerators, new RoomObjectGenerator(), new RoomGenerator(), new MonsterGenerator()],
            3 => [.. CommonGenerators, new BattleModeGenerator(), new MonsterGenerator()],
            4 => [.. CommonGenerators, new ScriptCallGenerator(), new MonsterGenerator()],
            5 => [.. CommonGenerators, .. CreateAdditionalGenerators(number), new MonsterGenerator(), new RandomBehaviorTreeGenerator(),
                new MiscContentGenerator(),
                new CommandGenerator(), new QueryCallGenerator()],
            _ => [.. CommonGenerators, new MonsterGenerator()],
        };
        foreach (var theme in _generators)
            theme.AddContent(Content, new RandomSource(number, $"content of {theme.RandomStreamName}"));
        Setup = Content.CreateSetup();
    }

    public RandomBattleContent Content { get; }

    public ArenaSetup Setup { get; }

    /// <summary>The number of steps in the last complete run.</summary>
    public int StepCount { get; private set; }

    /// <summary>Steps that were slow in every run of this battle. Null before the first run.</summary>
    public HashSet<int>? ConsistentlySlowSteps { get; private set; }

    /// <summary>Runs the battle until it ends. If a check fails, reports the battle number, the step and the unit.</summary>
    public void Play(Arena arena, BattleDigest? digest = null)
    {
        bool hasCalls = _generators.OfType<ScriptCallGenerator>().Any();
        var battle = new RandomBattleRun(arena, Content, _battleNumber)
        {
            Digest = digest,
            MovementChecker = hasCalls ? null : new MovementChecker(),
            IdleDetector = _generators.Any(theme => theme is RoomObjectGenerator or RoomGenerator or BattleModeGenerator or ScriptCallGenerator
                or RandomBehaviorTreeGenerator) ? null
                : new IdleDetector { MinRunDistance = 3000, MaxIdleDistanceToTarget = 20_000 },
        };
        if (_generators.OfType<BattleModeGenerator>().Any())
            PlayBattleAndCheckItEnds(battle);
        else if (hasCalls)
            PlayBattleWithScriptCalls(battle);
        else
            PlayBattleAndCheckHeroStates(battle);
        StepCount = arena.StepCount;
        ConsistentlySlowSteps = [.. battle.SlowSteps.Where(step => ConsistentlySlowSteps?.Contains(step) != false)];
    }

    /// <summary>Runs random events with a simulated local player. Fails if the player sends commands in too many consecutive steps.</summary>
    public void PlayWithLocalPlayerAndCheckCommandRate()
    {
        if (_generators.Any(theme => theme is RoomGenerator or BattleModeGenerator or ScriptCallGenerator))
            return; // these generators stop the heroes or take control of them
        var arena = new Arena(Setup with { Mode = FRAMESYNC_MODE.LocalFrameSync });
        RunStepsWithRandomEvents(new RandomBattleRun(arena, Content, _battleNumber), localPlayer: new LocalPlayerInputGenerator());
        Assert.Empty(arena.Errors);
        var (last, successive) = (0u, 0);
        foreach (var frame in FrameSyncMgr.Instance.GetServerFrameList.FindAll(frame =>
            frame.Package.Any(command => command.Id is FRAMESYNC_CMD_ID.Move or FRAMESYNC_CMD_ID.SendCustomMsg)))
        {
            (last, successive) = (frame.Id, frame.Id == last + 1 ? successive + 1 : 1);
            Assert.True(successive < MovementChecker.DefaultMaxViolationSteps,
                $"Battle {_battleNumber}, step {last}: the local player sends a command in every step");
        }
    }

    private static IRandomBattlePartGenerator[] CreateAdditionalGenerators(int number) => (number % 4) switch
    {
        1 => [new RoomObjectGenerator(), new RoomGenerator(hasSpecialWaves: true)],
        2 => [new BattleModeGenerator()],
        3 => [new ScriptCallGenerator()],
        _ => [],
    };

    private void RunStepsWithRandomEvents(RandomBattleRun battle, int steps = DefaultStepCount, LocalPlayerInputGenerator? localPlayer = null)
    {
        var themes = Array.ConvertAll(localPlayer == null ? _generators
            : [.. _generators, localPlayer], theme => (Theme: theme, Dice: new RandomSource(_battleNumber, $"events of {theme.RandomStreamName}")));
        for (int step = 0; step < steps && !BattleManager.Instance.IsSendFinishBattle(); step++)
        {
            foreach (var (theme, dice) in themes)
                theme.TriggerRandomEvents(battle, dice);
            // A random event, such as a player leaving, may already have ended the battle.
            if (!BattleManager.Instance.IsSendFinishBattle())
                battle.RunStep();
        }
    }

    private void PlayBattleAndCheckItEnds(RandomBattleRun battle)
    {
        RunStepsWithRandomEvents(battle);
        if (battle.Arena.StepCount == 0)
            battle.RunStep(); // all players left immediately, but the comparison needs at least one step
        if (BattleModeGenerator.ForceBattleEnd(battle, _battleNumber % 2) is { } reason)
            Assert.Fail($"Battle {_battleNumber}, step {battle.Arena.StepCount}: {reason}");
    }

    private void PlayBattleWithScriptCalls(RandomBattleRun battle)
    {
        var idleStateChecker = new HeroStateChecker(battle, _battleNumber);
        RunStepsWithRandomEvents(battle, ScriptCallStepCount);
        idleStateChecker.EndBattle();
        Assert.True(idleStateChecker.Errors.Count == 0, string.Join('\n', idleStateChecker.Errors));
    }

    private void PlayBattleAndCheckHeroStates(RandomBattleRun battle)
    {
        var idleStateChecker = new HeroStateChecker(battle, _battleNumber);
        RunStepsWithRandomEvents(battle);
        idleStateChecker.RemoveCratesAndCheckPaths();
        foreach (var theme in _generators)
            theme.StopRandomEvents(battle);
        idleStateChecker.CheckAll("after a fight");

        foreach (var hero in battle.Heroes)
            hero.ForceKill();
        idleStateChecker.CheckAll("after a death");
        idleStateChecker.EndBattle();
        Assert.True(idleStateChecker.Errors.Count == 0, string.Join('\n', idleStateChecker.Errors));
    }
}
