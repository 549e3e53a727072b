/*
 * Has a scripted player, or the game's auto-battle, play sample battles until the finish message
 * is sent, and condenses each into a BattleResult. Play does this for both tests: one asserts that
 * every listed battle ends without idling units or logged errors, the other repeats battles with
 * different seeds and writes a table for judging balance. Each run gets a SoloTestGame of its own,
 * and the static game state that Play reads belongs to that game, so runs must follow one another.
 */
using System.Globalization;
using System.Text;
using Netprotocol;
using static Frameward.App.Tests.Levels.SoloTestGame;

namespace Frameward.App.Tests.Levels;

/// <summary>Lets a <see cref="ScriptedPlayer"/> play the levels of the sample game.</summary>
public sealed class ScriptedPlayerTests
{
    private const int TeaItemId = 1;

    private static readonly string[] _battles =
    [
        "Causeway:Blade", "Causeway:Lamplighter", "Lesson:Blade", "Lesson:Lamplighter", "Undercroft", "Dragon:Blade", "Dragon:Lamplighter", "Cindral",
        "Endless:Blade", "Endless:Lamplighter", "Duel:Blade", "Duel:Lamplighter", "Team:Blade", "Team:Lamplighter", "Tavern:Blade", "Tavern:Lamplighter",
    ];

    /// <summary>All battles for one player that can be won, with each hero that can be selected on the title screen.</summary>
    public static TheoryData<string> Battles => [.. _battles];

    [Theory, MemberData(nameof(Battles))]
    public void PlayerFinishesBattle(string battle)
    {
        using var game = new SoloTestGame();
        var idleDetector = new IdleDetector();
        // The check runs on each step, so a unit that idles fails the test at that moment and not
        // after the battle.
        var result = Play(game, battle, seed: 1, onStep: () => Assert.Null(idleDetector.UpdateAndDescribeIdleUnit(Scene)));
        if (!ClientPlayer.IsPvp) // the opponents in PvP battles are as strong as the player
            Assert.Equal(FinishType.Win, result.Type);
        Assert.Empty(Errors);
    }

    /// <summary>
    /// Plays each battle several times, by players who hold or tap the attack key and in auto-battle, and writes a table of the results to the file BALANCE_TO. BALANCE_SEEDS is the
    /// number of times.
    /// </summary>
    [Fact(Explicit = true)]
    public void ReportBalance()
    {
        int seeds = int.Parse(Environment.GetEnvironmentVariable("BALANCE_SEEDS") ?? "8", CultureInfo.InvariantCulture);
        var table = new StringBuilder("| battle | played by | wins | time of a win | HP left | tea | revivals |\n|---|---|---|---|---|---|---|\n");
        foreach (string battle in _battles)
        {
            foreach (string playedBy in new[] { "player", "player who taps", "AUTO" })
            {
                // ToList plays the battles once. Without it the query would be lazy, and each
                // statistic below would play them all again.
                var results = Enumerable.Range(1, seeds).Select(seed =>
                {
                    using var game = new SoloTestGame(seed: (uint)seed);
                    return Play(game, battle, seed, playedBy == "AUTO", playedBy == "player who taps");
                }).ToList();
                // The time is taken from wins only, whereas HP, tea and revivals are taken from
                // all results, lost battles included.
                var wins = results.FindAll(result => result.Type == FinishType.Win);
                table.Append(CultureInfo.InvariantCulture, $"| {battle} | {playedBy} | {wins.Count}/{seeds} ")
                    .Append(CultureInfo.InvariantCulture, $"| {GetMedian(wins.Select(win => win.Steps * Arena.StepMs / 1000))} s ")
                    .Append(CultureInfo.InvariantCulture, $"| {GetMedian(results.Select(result => result.HpPercent))} % ")
                    .Append(CultureInfo.InvariantCulture, $"| {results.Average(result => result.Tea):0.0} | {results.Average(result => result.Revivals):0.0} |\n");
            }
        }
        File.WriteAllText(Environment.GetEnvironmentVariable("BALANCE_TO") ?? throw new InvalidOperationException("BALANCE_TO is not set"), table.ToString());
    }

    /// <summary>
    /// For an even count this is the upper of the two middle values: 9, 1, 3, 2 sorts to 1, 2, 3,
    /// 9, and index 4 / 2 = 2 gives 3. Without values, as when no battle was won, it is 0.
    /// </summary>
    private static int GetMedian(IEnumerable<int> values) => values.Order().ToList() is { Count: > 0 } sorted ? sorted[sorted.Count / 2] : 0;

    private static BattleResult Play(SoloTestGame game, string battle, int seed, bool isAuto = false, bool tapsAttackKey = false, Action? onStep = null)
    {
        var player = new ScriptedPlayer(seed, tapsAttackKey);
        game.EnterBattle(battle, isAuto);
        int teaCount = Hero.GetItem(TeaItemId)?.Count ?? 0;
        // Adding delegates skips null, so auto-battle runs only onStep, and with neither there is
        // no callback. When both exist, the player acts before the check.
        game.OnFrame = (isAuto ? null : player.Update) + onStep;
        game.RunUntil(Manager.IsSendFinishBattle);
        // Multiplying by 100L first keeps the fraction that integer division would drop, and does
        // so in 64 bits: 333 of 1000 HP gives 33. Frame, HP and items are read before FinishBattle
        // is called below.
        var (steps, hpPercent) = ((int)FrameSyncMgr.Instance.GetCurRunFrame, (int)(Hero.Attr.HP * 100L / Hero.Attr.GetMaxHp()));
        int remainingTea = Hero.GetItem(TeaItemId)?.Count ?? 0, revivals = game.LuaBridgeCalls.Count(call => call.Contains("ShowRevivePopView"));
        return new BattleResult(game.FinishBattle().FinishType, steps, hpPercent, ClientPlayer.IsPvp ? 0 : teaCount - remainingTea, revivals);
    }

    private sealed record BattleResult(FinishType Type, int Steps, int HpPercent, int Tea, int Revivals);
}
