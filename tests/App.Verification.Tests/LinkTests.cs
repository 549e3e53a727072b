using Frameward.App.Tests.Online;
using Netprotocol;

namespace Frameward.App.Tests.Verification;

/// <summary>How the verification server starts and registers, and how the local server deals out jobs.</summary>
public sealed class LinkTests
{
    [Fact]
    public void ItAsksAgainWhileIdleAndAfterTheReplayServerWasGone()
    {
        using var verifier = new Verifier(new { coreSample = 5 });
        var known = new RegisterVerifyReqNet { Secret = "sesame", Id = Verifier.Uid };
        Assert.Equal(new() { Secret = "sesame" }, verifier.Admit());
        Assert.Equal(10, Clock.TimeScale);

        double since = Clock.RealNow;
        Assert.Equal(known, verifier.Admit());
        Assert.InRange(Clock.RealNow - since, 29, 60);

        verifier.Link.Dispose();
        since = Clock.RealNow;
        Assert.Equal(known, verifier.Admit());
        Assert.InRange(Clock.RealNow - since, 5, 29);
        Assert.DoesNotContain(verifier.Lines, line => line.Contains("sesame"));
    }

    [Fact]
    public void ARefusalEndsIt()
    {
        using var verifier = new Verifier(new { logEnable = false });
        verifier.Admit(retCode: 9);
        Assert.Equal(1, Verifier.RunToEnd());
        Assert.Contains("register replay failed! retCode: 9", verifier.Complaints);
    }

    [Theory]
    [InlineData("", null, null, "init appConfig.json err!")]
    [InlineData("{ \"coreSample\": ", null, null, "JSON Deserialize object: Frameward.VerifyServer.AppConfig err: ")]
    [InlineData("{}", "Lua/verify/verifymain.lua", "error('no luck')", "no luck")]
    [InlineData("{}", "Lua/verify/verifymain.lua", "VerifyMain = {}", "no function VerifyMain.Start")]
    [InlineData("{}", "Config/DBLoad.json", """{ "isDbConfig": false }""", "JobsConfig cannot be read")]
    public void AStartThatFailsSaysWhyAlsoWithTheLogOff(string settings, string? file, string? text, string reason)
    {
        using var verifier = new Verifier();
        File.WriteAllText(verifier.SettingsFile, settings);
        if (file != null)
            Assets.AddSource(new MemorySource { [file] = text!, ["Config/Json/JobsConfig.json"] = "[{" }, first: true);
        Assert.Equal(1, Verifier.RunToEnd());
        Assert.Contains(reason, verifier.Complaints);
    }

    [Fact]
    public void TheNewestWinsWaitAndARefusedJobComesAgain()
    {
        using var party = new Party();
        for (int battle = 1; battle <= 19; battle++)
            Finish(party, battle == 18 ? "Lesson" : "Causeway", battle == 19 ? FinishType.Failure : FinishType.Win);
        using var verifier = new Caller(party);
        BattleVerifyReqNet Ask()
        {
            verifier.Link.Send(CSMsgId.CsRegisterVerify, new RegisterVerifyReqNet());
            return verifier.Await<BattleVerifyReqNet>(CSMsgId.CsVerifyBattle);
        }

        var job = Ask();
        Assert.Equal((2L, 9u, 7u), (job.RecordInfo.BattleUid, job.RecordInfo.MaxFrameId, Assert.Single(job.RecordInfo.FrameList).Id));
        Assert.Empty(Assert.Single(job.ResultInfos).SubmitInfo.RecordFrames);

        verifier.Link.Send(CSMsgId.ScVerifyBattle, new BattleVerifyRspNet { RetCode = (int)VerifyRetCode.Busy });
        for (int uid = 2; uid <= 17; uid++)
        {
            Assert.Equal(uid, Ask().RecordInfo.BattleUid);
            verifier.Link.Send(CSMsgId.ScVerifyBattle, new BattleVerifyRspNet { BattleUid = uid });
        }
        party.Until(() => !party.Server.OwesVerdict);
    }

    private static void Finish(Party party, string setup, FinishType outcome)
    {
        using var player = new Caller(party);
        int level = BattleSetup.Read(setup, SampleFiles.Read).LevelInfo.LevelId;
        player.Link.Send(CSMsgId.CsEnterBattle, new EnterBattleReqNet { LevelId = level, MatchToken = setup });
        var battle = player.Await<EnterBattleRspNet>(CSMsgId.ScEnterBattle);
        player.Link.Send(CSMsgId.CsEnterLevel, new EnterLevelReqNet { BattleUid = battle.BattleUid, Token = battle.Token });
        player.Link.Send(CSMsgId.CsFinishBattle,
            new FinishBattleReqNet { FinishType = outcome, MaxFrameId = 9, RecordFrames = { new FrameSyncRspNet { Id = 7 } } });
        player.Await<FinishBattleRspNet>(CSMsgId.ScFinishBattle);
    }
}
