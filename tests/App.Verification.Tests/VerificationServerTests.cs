/*
 * Covers both ends of the registration protocol. The first tests let a TestVerificationServer
 * register with the test and check its repeated requests, its script classes and its exit with an
 * error message. The last one reverses the roles: clients finish battles on a session's local
 * server, and a further client registers as the verifier to draw the queued jobs one by one.
 */
using Frameward.App.Tests.Online;
using Netprotocol;

namespace Frameward.App.Tests.Verification;

/// <summary>Tests the startup and registration of the verification server, and the distribution of jobs by the local server.</summary>
public sealed class VerificationServerTests
{
    [Fact]
    public void IdleServerRepeatsRegistration()
    {
        using var verifier = new TestVerificationServer(new { coreSample = 5 });
        // The first registration carries no id. Later ones must repeat the id from the first
        // reply, even over a new connection.
        var known = new RegisterVerifyReqNet { Secret = "sesame", Id = TestVerificationServer.Uid };
        Assert.Equal(new() { Secret = "sesame" }, verifier.ReplyToRegistration());
        Assert.Equal(10, Clock.TimeScale);

        double startTime = Clock.RealTime;
        Assert.Equal(known, verifier.ReplyToRegistration());
        Assert.InRange(Clock.RealTime - startTime, 29, 60);

        // Closing the connection makes the next ReplyToRegistration accept a new one. The server
        // must come back within 29 seconds, sooner than the repeat on an open connection.
        verifier.Connection.Dispose();
        startTime = Clock.RealTime;
        Assert.Equal(known, verifier.ReplyToRegistration());
        Assert.InRange(Clock.RealTime - startTime, 5, 29);
        Assert.DoesNotContain(verifier.LogLines, line => line.Contains("sesame"));
    }

    [Fact]
    public void ScriptsCanUseSameClassesAsInGame()
    {
        using var verifier = new TestVerificationServer();
        verifier.ReplyToRegistration();
        using var game = new LuaRuntime(_ => null, _ => { }, _ => { });
        GameLuaBindings.Bind(game);
        // The first argument is the larger set: each class bound for the game must also exist in
        // the verifier's runtime, which may have more.
        Assert.Subset(ApplicationHost.Instance!.GetLua()!.Classes.Keys.ToHashSet(), game.Classes.Keys.ToHashSet());
    }

    [Fact]
    public void RejectedRegistrationStopsServer()
    {
        using var verifier = new TestVerificationServer(new { logEnable = false });
        verifier.ReplyToRegistration(retCode: 9);
        Assert.Equal(1, TestVerificationServer.RunUntilExit());
        Assert.Contains("register replay failed! retCode: 9", verifier.ErrorOutput);
    }

    [Theory]
    [InlineData("", null, null, "init appConfig.json err!")]
    [InlineData("{ \"coreSample\": ", null, null, "JSON Deserialize object: Frameward.VerifyServer.AppConfig err: ")]
    [InlineData("{}", "Lua/verify/verifymain.lua", "error('no luck')", "no luck")]
    [InlineData("{}", "Lua/verify/verifymain.lua", "VerifyMain = {}", "no function VerifyMain.Start")]
    [InlineData("{}", "Config/DBLoad.json", """{ "isDbConfig": false }""", "JobsConfig cannot be read")]
    public void StartupErrorIsPrintedWhenLogIsDisabled(string settings, string? file, string? text, string reason)
    {
        // The constructor has only created the server. The settings are read once frames run, so
        // the file can still be replaced here.
        using var verifier = new TestVerificationServer();
        File.WriteAllText(verifier.SettingsFile, settings);
        // Placed first, the memory source hides the packaged file of the same name. The broken
        // JobsConfig text matters to the last row, whose expected error names that table.
        if (file != null)
            Assets.AddSource(new MemorySource { [file] = text!, ["Config/Json/JobsConfig.json"] = "[{" }, first: true);
        Assert.Equal(1, TestVerificationServer.RunUntilExit());
        Assert.Contains(reason, verifier.ErrorOutput);
    }

    /// <summary>
    /// Battles 1 to 17 are wins that qualify. Battle 18 uses the "Lesson" setup and battle 19 is
    /// lost, so neither is queued. The queue keeps 16 jobs, so battle 1 is dropped and battles 2 to
    /// 17 remain.
    /// </summary>
    [Fact]
    public void VerificationQueueKeepsNewestJobs()
    {
        using var session = new TestSession();
        var warnings = new List<string>();
        Log.Received += line => warnings.Add(line.Text);
        for (int battle = 1; battle <= 19; battle++)
            FinishBattle(session, battle == 18 ? "Lesson" : "Causeway", battle == 19 ? FinishType.Failure : FinishType.Win);
        Assert.Contains("Server: battle 1 is not verified, because too many battles are waiting", warnings);
        using var verifier = new ProtocolClient(session);
        BattleVerifyReqNet RequestJob()
        {
            verifier.Connection.Send(CSMsgId.CsRegisterVerify, new RegisterVerifyReqNet());
            return verifier.WaitFor<BattleVerifyReqNet>(CSMsgId.CsVerifyBattle);
        }

        var job = RequestJob();
        // The 9 and the 7 come from the claim in FinishBattle. The server has moved the recorded
        // frames from the claim into the job's FrameList.
        Assert.Equal((2L, 9u, 7u), (job.RecordInfo.BattleUid, job.RecordInfo.MaxFrameId, Assert.Single(job.RecordInfo.FrameList).Id));
        Assert.Empty(Assert.Single(job.ResultInfos).SubmitInfo.RecordFrames);

        // A busy answer returns the job to the queue, so the loop must receive battle 2 again
        // before the others.
        verifier.Connection.Send(CSMsgId.ScVerifyBattle, new BattleVerifyRspNet { RetCode = (int)VerificationStatus.Busy });
        for (int uid = 2; uid <= 17; uid++)
        {
            Assert.Equal(uid, RequestJob().RecordInfo.BattleUid);
            verifier.Connection.Send(CSMsgId.ScVerifyBattle, new BattleVerifyRspNet { BattleUid = uid });
        }
        session.RunUntil(() => !session.Server.HasPendingVerifications);
    }

    private static void FinishBattle(TestSession session, string setup, FinishType outcome)
    {
        using var player = new ProtocolClient(session);
        int level = BattleSetup.Read(setup, SampleFiles.Read).LevelInfo.LevelId;
        player.Connection.Send(CSMsgId.CsEnterBattle, new EnterBattleReqNet { LevelId = level, MatchToken = setup });
        var battle = player.WaitFor<EnterBattleRspNet>(CSMsgId.ScEnterBattle);
        player.Connection.Send(CSMsgId.CsEnterLevel, new EnterLevelReqNet { BattleUid = battle.BattleUid, Token = battle.Token });
        player.Connection.Send(CSMsgId.CsFinishBattle,
            new FinishBattleReqNet { FinishType = outcome, MaxFrameId = 9, RecordFrames = { new FrameSyncRspNet { Id = 7 } } });
        // Waiting for the reply finishes this battle before the next one starts, which keeps the
        // battle ids in the order of the calls.
        player.WaitFor<FinishBattleRspNet>(CSMsgId.ScFinishBattle);
    }
}
