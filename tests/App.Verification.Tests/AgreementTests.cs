using System.Text.RegularExpressions;
using Frameward.App.Tests.Online;

namespace Frameward.App.Tests.Verification;

/// <summary>Whole games win on the local server, and the verification server plays each of their steps alike.</summary>
public sealed class AgreementTests
{
    private const string Folder = "Config/Server/";

    /// <summary>All that are to be verified, but the one that has a test of its own.</summary>
    public static TheoryData<string> Setups => [.. Directory.GetFiles($"{ContentPackage.FindSources()}/{Folder}")
        .Select(file => Path.GetFileNameWithoutExtension(file))
        .Where(name => name != "Causeway" && BattleSetup.Read(name, SampleFiles.Read).Verify)];

    [Theory]
    [MemberData(nameof(Setups))]
    public void AnHonestWinHasTheSameStepsAndIsValid(string setup)
    {
        // Only a win is verified, so the robots of the other side are as weak as barklings.
        string weakened = Regex.Replace(SampleFiles.Read(Folder + setup)!, """("camp": 1,.*"robot": )\d+""", "${1}1001");
        using var party = new Party(new() { [Folder + setup] = weakened });
        Client[] players = [.. Enumerable.Range(0, BattleSetup.Read(setup, SampleFiles.Read).Humans).Select(_ => party.Launch(setup))];
        party.Until(() => players.All(player => player.Ask(() => ClientPlayer.IsInBattle())));
        AssertVerified(party, players);
    }

    [Fact]
    public void SoHasABattleWithDialoguePausePotionDeathAndRebornCoin()
    {
        using var party = new Party();
        Client player = party.Play("Causeway");
        party.Until(() => player.Ask(() => BattleMain.Instance.Battle?.OpenDialogs.Count > 0));
        party.Until(() => player.Ask(() => Hero.AIEnable && Hero.Attr.HP < Hero.Attr.GetMaxHp()), seconds: 200);

        player.Do(() => BattleManager.Instance.Pause(true));
        long resume = party.NowMs + 500;
        party.Until(() => party.NowMs > resume);
        player.Do(() => BattleManager.Instance.Pause(false));

        int tea = player.Ask(() => Tea);
        player.Do(() => BattleManager.Instance.UseItem(BATTLEITEM_MAINTYPE.Medicine));
        party.Until(() => player.Ask(() => Tea) < tea);

        player.Do(() => BattleManager.Instance.SetAutoFight(false));
        party.Until(() => player.Ask(() => BattleManager.Instance.GetSelfRebornCount() > 0), seconds: 300);
        player.Do(() => BattleManager.Instance.SetAutoFight(true));

        AssertVerified(party, player);
    }

    private static BattleHero Hero => BattleMain.Instance.BattleScene!.MainActor!;
    private static int Tea => Hero.GetItem(BATTLEITEM_MAINTYPE.Medicine)!.Count;

    private static void AssertVerified(Party party, params Client[] players)
    {
        var battle = party.Battle;
        party.Until(() => battle.Results.Count == players.Length, seconds: 600);
        party.Turn();
        Assert.True(party.Server.OwesVerdict, "Nobody has won");

        using var verifier = new Verifier(new { syncLogEnable = true }, party);
        verifier.Until(() => !party.Server.OwesVerdict);

        string verdicts = string.Join(", ", battle.Results.Keys.Order().Select(seat => $"role {10001 + seat} Valid"));
        Assert.Contains("Server: battle 1: " + verdicts, verifier.Lines);
        Assert.DoesNotContain(verifier.Lines, line => line.Contains("not match")); // neither the version nor, within the tolerance, the damage
        Assert.Equal("", verifier.Complaints);
        var lastFrame = battle.Results.Values.Max(result => result.MaxFrameId); // of two rivals only the winner names it
        Assert.InRange(Steps(verifier.Home).Count(), lastFrame - 1, lastFrame);
        foreach (var player in players)
            Assert.Equal(Steps(player.Home), Steps(verifier.Home));
    }

    private static IEnumerable<string> Steps(string home) => File.ReadLines(Assert.Single(Directory.GetFiles(home + "/gameres/syncLog"))).Skip(1);
}
