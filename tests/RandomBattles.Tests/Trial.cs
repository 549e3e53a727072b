using Netprotocol;
using Frameward.RandomBattles.Tests.Generators;

namespace Frameward.RandomBattles.Tests;

/// <summary>A random battle. Its number makes everything again: the content, the heroes, what happens and what the players do.</summary>
/// <remarks>
/// It is wild for a while, and then must come to rest; then everybody dies, rises, and must be at rest again; then it must end. The modes that have
/// rules of their own only must end.
/// </remarks>
public sealed class Trial
{
    private const int RandomSteps = 500, ScriptCallSteps = 150;

    private static readonly ITheme[] FightThemes =
        [new Ground(), new Buffs(), new Scripts(), new Hits(), new Company(), new Timelines(), new Skills(), new Gear(), new Minds()];

    private readonly int _number;

    // A later theme can name the rows of an earlier one.
    private readonly ITheme[] _themes;

    private readonly TrialContent _content;

    public Trial(int number)
    {
        _number = number;
        _content = new TrialContent(number);
        // Each hundred of numbers has its kind: twice a plain arena, then rooms, then the other modes, then the calls of scripts, then all
        // that a player can own and a mind can think of.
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

    /// <summary>Of the last time it was played to its end.</summary>
    public int Steps { get; private set; }

    /// <summary>Steps that took too long each time it was played: what slows down a single one is the machine's affair.</summary>
    public HashSet<int>? SlowSteps { get; private set; }

    /// <summary>Plays the battle to its end. What must not be fails with the number, the step and the unit.</summary>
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

    /// <summary>Plays the wild part of a plain fight with a player at the stick, whose commands this client alone sends.</summary>
    public void PlayWithLocalPlayer()
    {
        if (_themes.Any(theme => theme is Rooms or Matches or Calls))
            return; // these stop heroes, or take them from their players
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

    /// <summary>Where the last kind plays: in an arena, through rooms, in another mode, or under the calls of scripts.</summary>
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
            // Whoever leaves may have ended it, and the verdict need not wait for a step.
            if (!BattleManager.Instance.IsSendFinishBattle())
                battle.RunStep();
        }
    }

    private void PlayMatchMode(TrialBattle battle)
    {
        RunRandomSteps(battle);
        if (battle.Arena.StepCount == 0)
            battle.RunStep(); // somebody has left at once, and a battle without a step cannot be compared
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
