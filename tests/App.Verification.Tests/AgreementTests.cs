using System.Text.RegularExpressions;
using Frameward.App.Tests.Online;

namespace Frameward.App.Tests.Verification;

/// <summary>Plays complete battles on the local server and checks that the verification server calculates the same result for every logic step.</summary>
public sealed class AgreementTests
{
    private const string SetupFolder = "Config/Server/";

    /// <summary>All battle setups with verification, except Causeway, which has its own test.</summary>
    public static TheoryData<string> Setups => [.. Directory.GetFiles($"{ContentPackage.FindSourceFolder()}/{SetupFolder}")
        .Select(file => Path.GetFileNameWithoutExtension(file))
        .Where(name => name != "Causeway" && BattleSetup.Read(name, SampleFiles.Read).RequiresVerification)];

    [Theory]
    [MemberData(nameof(Setups))]
    public void HonestWinIsValidWithIdenticalSteps(string setup)
    {
        // Only won battles are verified, so the opposing bots are replaced with weak ones.
        string weakenedSetup = Regex.Replace(SampleFiles.Read(SetupFolder + setup)!, """("camp": 1,.*"robot": )\d+""", "${1}1001");
        using var party = new TestSession(new() { [SetupFolder + setup] = weakenedSetup });
        Client[] players = [.. Enumerable.Range(0, BattleSetup.Read(setup, SampleFiles.Read).HumanCount).Select(_ => party.LaunchWholeGame(setup))];
        party.RunUntil(() => players.All(player => player.Get(() => ClientPlayer.IsInBattle())));
        AssertVerified(party, players);
    }

    [Fact]
    public void BattleWithDialoguePausePotionAndRebirthIsValid()
    {
        using var party = new TestSession();
        Client player = party.StartWholeGameBattle("Causeway");
        party.RunUntil(() => player.Get(() => BattleMain.Instance.Battle?.OpenDialogIds.Count > 0));
        party.RunUntil(() => player.Get(() => Hero.AIEnable && Hero.Attr.HP < Hero.Attr.GetMaxHp()), seconds: 200);

        player.Run(() => BattleManager.Instance.Pause(true));
        long resumeAt = party.NowMs + 500;
        party.RunUntil(() => party.NowMs > resumeAt);
        player.Run(() => BattleManager.Instance.Pause(false));

        int teaCount = player.Get(() => TeaCount);
        player.Run(() => BattleManager.Instance.UseItem(BATTLEITEM_MAINTYPE.Medicine));
        party.RunUntil(() => player.Get(() => TeaCount) < teaCount);

        player.Run(() => BattleManager.Instance.SetAutoFight(false));
        party.RunUntil(() => player.Get(() => BattleManager.Instance.GetSelfRebornCount() > 0), seconds: 300);
        player.Run(() => BattleManager.Instance.SetAutoFight(true));

        AssertVerified(party, player);
    }

    private static BattleHero Hero => BattleMain.Instance.BattleScene!.MainActor!;
    private static int TeaCount => Hero.GetItem(BATTLEITEM_MAINTYPE.Medicine)!.Count;

    private static void AssertVerified(TestSession party, params Client[] players)
    {
        var battle = party.Battle;
        party.RunUntil(() => battle.Results.Count == players.Length, seconds: 600);
        party.RunTurn();
        Assert.True(party.Server.HasPendingVerifications, "Nobody has won");

        using var verifier = new TestVerificationServer(new { syncLogEnable = true }, party);
        verifier.RunUntil(() => !party.Server.HasPendingVerifications);

        string verdicts = string.Join(", ", battle.Results.Keys.Order().Select(seat => $"role {10001 + seat} Valid"));
        Assert.Contains("Server: battle 1: " + verdicts, verifier.LogLines);
        Assert.DoesNotContain(verifier.LogLines, line => line.Contains("not match")); // checks the version and the damage, which has a tolerance
        Assert.Equal("", verifier.ErrorOutput);
        var lastFrame = battle.Results.Values.Max(result => result.MaxFrameId); // if players fight each other, only the winner reports the last frame
        Assert.InRange(ReadStepLog(verifier.Home).Count(), lastFrame - 1, lastFrame);
        foreach (var player in players)
            Assert.Equal(ReadStepLog(player.HomeFolder), ReadStepLog(verifier.Home));
    }

    private static IEnumerable<string> ReadStepLog(string home) => File.ReadLines(Assert.Single(Directory.GetFiles(home + "/gameres/syncLog"))).Skip(1);
}
