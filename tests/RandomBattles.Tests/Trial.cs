using Netprotocol;
using Frameward.RandomBattles.Tests.Generators;

namespace Frameward.RandomBattles.Tests;

/// <summary>A random battle. The same number always creates the same content, heroes, events and commands.</summary>
/// <remarks>
/// A plain fight starts with random events. After that, all heroes must become idle and return to their initial state. The same is checked again after they
/// have died and been revived. Then the battle must end. In all other types of battles, only the end is checked.
/// </remarks>
public sealed class Trial
{
    private const int RandomSteps = 500, ScriptCallSteps = 150;

    private static readonly ITheme[] FightThemes =
        [new Ground(), new Buffs(), new Scripts(), new Hits(), new Company(), new Timelines(), new Skills(), new Gear(), new Minds()];

    private readonly int _number;

    // The order matters, because a theme can refer to the rows of earlier themes.
    private readonly ITheme[] _themes;

    private readonly TrialContent _content;

    public Trial(int number)
    {
        _number = number;
        _content = new TrialContent(number);
        // The hundreds digit determines the type of the battle: plain fights (0 and 1), several rooms (2), other modes (3), script calls (4), and battles with
        // all tables filled and random behaviour trees (5). Then it starts again.
        _themes = (number / 100 % 6) switch
        {
            2 => [.. FightThemes, new Regions(), new Rooms(), new Crowd()],
            3 => [.. FightThemes, new Matches(), new Crowd()],
            4 => [.. FightThemes, new Calls(), new Crowd()],
            5 => [.. FightThemes, .. CreateLocationThemes(number), new Crowd(), new Wits(), new Riches(), new Orders(), new Questions()],
            _ => [.. FightThemes, new Crowd()],
        };
        foreach (var theme in _themes)
            theme.AddContent(_content, new RandomSource(number, $"content of {theme.GetType().Name}"));
        Setup = _content.CreateSetup();
    }

    public ArenaSetup Setup { get; }

    /// <summary>The number of steps in the last complete run.</summary>
    public int Steps { get; private set; }

    /// <summary>Steps that were slow in every run. A step that is slow only once was probably delayed by the machine.</summary>
    public HashSet<int>? SlowSteps { get; private set; }

    /// <summary>Plays the battle until it ends. A failed check reports the number of the battle, the step and the unit.</summary>
    public void Play(Arena arena, Digest? digest = null)
    {
        bool hasCalls = _themes.OfType<Calls>().Any();
        var battle = new TrialBattle(arena, _content, _number)
        {
            Digest = digest,
            MovementChecker = hasCalls ? null : new MovementChecker(),
            IdleDetector = _themes.Any(theme => theme is Regions or Rooms or Matches or Calls or Wits) ? null
                : new IdleDetector { MinRunDistance = 3000, NearDistance = 20_000 },
        };
        if (_themes.OfType<Matches>().Any())
            PlayMatchMode(battle);
        else if (hasCalls)
            PlayScriptCalls(battle);
        else
            PlayPlainFight(battle);
        Steps = arena.StepCount;
        SlowSteps = [.. battle.SlowSteps.Where(step => SlowSteps?.Contains(step) != false)];
    }

    /// <summary>Plays the random part of a plain fight with a simulated local player, whose commands are sent by this client.</summary>
    public void PlayWithLocalPlayer()
    {
        if (_themes.Any(theme => theme is Rooms or Matches or Calls))
            return; // these themes stop the heroes or take control of them
        var arena = new Arena(Setup with { Mode = FRAMESYNC_MODE.LocalFrameSync });
        RunRandomSteps(new TrialBattle(arena, _content, _number), localPlayer: new Hand());
        Assert.Empty(arena.Errors);
        var (last, successive) = (0u, 0);
        foreach (var frame in FrameSyncMgr.Instance.GetServerFrameList.FindAll(frame =>
            frame.Package.Any(command => command.Id is FRAMESYNC_CMD_ID.Move or FRAMESYNC_CMD_ID.SendCustomMsg)))
        {
            (last, successive) = (frame.Id, frame.Id == last + 1 ? successive + 1 : 1);
            Assert.True(successive < MovementChecker.DefaultMaxSteps, $"HeroesHearOnce: battle {_number}, step {last}: an order comes in every step");
        }
    }

    /// <summary>Returns the themes for the location of battles of type 5: a plain room, several rooms, another mode or script calls.</summary>
    private static ITheme[] CreateLocationThemes(int number) => (number % 4) switch
    {
        1 => [new Regions(), new Rooms(hasSpecialWaves: true)],
        2 => [new Matches()],
        3 => [new Calls()],
        _ => [],
    };

    private void RunRandomSteps(TrialBattle battle, int steps = RandomSteps, Hand? localPlayer = null)
    {
        var themes = Array.ConvertAll(localPlayer == null ? _themes
            : [.. _themes, localPlayer], theme => (Theme: theme, Dice: new RandomSource(_number, $"events of {theme.GetType().Name}")));
        for (int step = 0; step < steps && !BattleManager.Instance.IsSendFinishBattle(); step++)
        {
            foreach (var (theme, dice) in themes)
                theme.Act(battle, dice);
            // The battle may have ended when a player left. The result can be available before the next step.
            if (!BattleManager.Instance.IsSendFinishBattle())
                battle.RunStep();
        }
    }

    private void PlayMatchMode(TrialBattle battle)
    {
        RunRandomSteps(battle);
        if (battle.Arena.StepCount == 0)
            battle.RunStep(); // all players left immediately, but a battle needs at least one step to be compared
        if (Matches.EndBattle(battle, _number % 2) is { } reason)
            Assert.Fail($"MatchEnds: battle {_number}, step {battle.Arena.StepCount}: {reason}");
    }

    private void PlayScriptCalls(TrialBattle battle)
    {
        var restChecks = new RestChecker(battle, _number);
        RunRandomSteps(battle, ScriptCallSteps);
        restChecks.CheckBattleEnds();
        Assert.True(restChecks.Errors.Count == 0, string.Join('\n', restChecks.Errors));
    }

    private void PlayPlainFight(TrialBattle battle)
    {
        var restChecks = new RestChecker(battle, _number);
        RunRandomSteps(battle);
        restChecks.CheckMonstersAreReachable();
        foreach (var theme in _themes)
            theme.StopActivity(battle);
        restChecks.CheckAll("after a fight");

        foreach (var hero in battle.Heroes)
            hero.ForceKill();
        restChecks.CheckAll("after a death");
        restChecks.CheckBattleEnds();
        Assert.True(restChecks.Errors.Count == 0, string.Join('\n', restChecks.Errors));
    }
}
