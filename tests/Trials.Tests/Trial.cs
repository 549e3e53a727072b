using Frameward.Trials.Tests.Themes;

namespace Frameward.Trials.Tests;

/// <summary>A random battle. Its number makes everything again: the content, the heroes, what happens and what the players do.</summary>
/// <remarks>It is wild for a while, and then must come to rest; then everybody dies, rises, and must be at rest again; then it must end.</remarks>
public sealed class Trial
{
    private const int WildSteps = 500;

    // A later theme can name the rows of an earlier one.
    private static readonly ITheme[] Themes =
        [new Ground(), new Buffs(), new Scripts(), new Hits(), new Company(), new Timelines(), new Skills(), new Gear(), new Minds(), new Crowd()];

    private readonly int _number;
    private readonly TrialContent _content = new();

    public Trial(int number)
    {
        _number = number;
        foreach (var theme in Themes)
            theme.Write(_content, new Dice(number, $"content of {theme.GetType().Name}"));
        Setup = _content.Setup(number);
    }

    public ArenaSetup Setup { get; }

    /// <summary>Of the last time it was played to its end.</summary>
    public int Steps { get; private set; }

    /// <summary>Steps that took too long each time it was played: what slows down a single one is the machine's affair.</summary>
    public HashSet<int>? SlowSteps { get; private set; }

    /// <summary>Plays the battle to its end. What must not be fails with the number, the step and the unit.</summary>
    public void Play(Arena arena, Digest? digest = null)
    {
        try
        {
            PlayOut(arena, digest);
        }
        catch (InvalidOperationException e) when (KnownFaults.IsKnown(e.Message))
        {
            SlowSteps ??= [];
        }
        arena.Errors.RemoveAll(KnownFaults.IsKnown);
    }

    private void PlayOut(Arena arena, Digest? digest)
    {
        var battle = new TrialBattle(arena, _content) { Digest = digest };
        var rest = new Rest(battle, _number);
        var themes = Array.ConvertAll(Themes, theme => (Theme: theme, Dice: new Dice(_number, $"events of {theme.GetType().Name}")));
        for (int step = 0; step < WildSteps; step++)
        {
            foreach (var (theme, dice) in themes)
                theme.Act(battle, dice);
            battle.Step();
        }
        foreach (var (theme, _) in themes)
            theme.Calm(battle);
        rest.RaiseTheDead();
        rest.Check("after a fight");

        foreach (var hero in battle.Heroes)
            hero.ForceKill();
        rest.RaiseTheDead();
        rest.Check("after a death");
        rest.BattleEnds();
        Steps = arena.StepsRun;
        SlowSteps = [.. battle.SlowSteps.Where(step => SlowSteps?.Contains(step) != false)];
        Assert.True(rest.Faults.Count == 0, string.Join('\n', rest.Faults));
    }
}
