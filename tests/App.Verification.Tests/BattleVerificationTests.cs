using System.Text.RegularExpressions;
using Frameward.App.Tests.Online;

namespace Frameward.App.Tests.Verification;

/// <summary>Plays complete battles on the local server and checks that the verification server calculates the same result for every logic step.</summary>
public sealed class BattleVerificationTests
{
    private const string SetupFolder = "Config/Server/";

    /// <summary>All battle setups whose results are verified, except Causeway, which has its own test.</summary>
    public static TheoryData<string> SetupsRequiringVerification => [.. Directory.GetFiles($"{ContentPackage.FindContentSourceFolder()}/{SetupFolder}")
        .Select(file => Path.GetFileNameWithoutExtension(file))
        .Where(name => name != "Causeway" && BattleSetup.Read(name, SampleFiles.Read).RequiresVerification)];

    [Theory]
    [MemberData(nameof(SetupsRequiringVerification))]
    public void WonBattlePassesVerification(string setup)
    {
        // Only battles that the player has won are verified, so replace the opposing bots with weak ones.
        string weakenedSetup = Regex.Replace(SampleFiles.Read(SetupFolder + setup)!, """("camp": 1,.*"robot": )\d+""", "${1}1001");
        using var session = new TestSession(new() { [SetupFolder + setup] = weakenedSetup });
        Client[] players = [.. Enumerable.Range(0, BattleSetup.Read(setup, SampleFiles.Read).HumanPlayerCount).Select(_ => session.StartFullGame(setup))];
        session.RunUntil(() => players.All(player => player.Get(() => ClientPlayer.IsInBattle())));
        FinishBattleAndAssertVerified(session, players);
    }

    [Fact]
    public void BattleWithPauseAndRevivalPassesVerification()
    {
        using var session = new TestSession();
        Client player = session.StartFullGameAndWaitForBattle("Causeway");
        session.RunUntil(() => player.Get(() => BattleMain.Instance.Battle?.OpenDialogIds.Count > 0));
        session.RunUntil(() => player.Get(() => Hero.AIEnable && Hero.Attr.HP < Hero.Attr.GetMaxHp()), seconds: 200);

        player.Run(() => BattleManager.Instance.Pause(true));
        long resumeAt = session.NowMs + 500;
        session.RunUntil(() => session.NowMs > resumeAt);
        player.Run(() => BattleManager.Instance.Pause(false));

        int previousPotionCount = player.Get(() => PotionCount);
        player.Run(() => BattleManager.Instance.UseItemOfType(BATTLEITEM_MAINTYPE.Medicine));
        session.RunUntil(() => player.Get(() => PotionCount) < previousPotionCount);

        player.Run(() => BattleManager.Instance.SetAutoFight(false));
        session.RunUntil(() => player.Get(() => BattleManager.Instance.GetSelfRebornCount() > 0), seconds: 300);
        player.Run(() => BattleManager.Instance.SetAutoFight(true));

        FinishBattleAndAssertVerified(session, player);
    }

    private static BattleHero Hero => BattleMain.Instance.BattleScene!.MainActor!;
    private static int PotionCount => Hero.GetItem(BATTLEITEM_MAINTYPE.Medicine)!.Count;

    private static void FinishBattleAndAssertVerified(TestSession session, params Client[] players)
    {
        var battle = session.Battle;
        session.RunUntil(() => battle.Results.Count == players.Length, seconds: 600);
        session.RunTick();
        Assert.True(session.Server.HasPendingVerifications, "No won battle is waiting for verification");

        using var verifier = new TestVerificationServer(new { syncLogEnable = true }, session);
        verifier.RunUntil(() => !session.Server.HasPendingVerifications);

        string verdicts = string.Join(", ", battle.Results.Keys.Order().Select(seat => $"role {10001 + seat} Valid"));
        Assert.Contains("Server: battle 1: " + verdicts, verifier.LogLines);
        Assert.DoesNotContain(verifier.LogLines, line => line.Contains("not match")); // also checks the version and the damage, which may differ slightly
        Assert.Equal("", verifier.ErrorOutput);
        var lastFrame = battle.Results.Values.Max(result => result.MaxFrameId); // if players fight each other, only the winner reports the last frame
        Assert.InRange(ReadSyncLog(verifier.UserDataFolder).Count(), lastFrame - 1, lastFrame);
        foreach (var player in players)
            Assert.Equal(ReadSyncLog(player.UserDataFolder), ReadSyncLog(verifier.UserDataFolder));
    }

    private static IEnumerable<string> ReadSyncLog(string home) => File.ReadLines(Assert.Single(Directory.GetFiles(home + "/gameres/syncLog"))).Skip(1);
}
