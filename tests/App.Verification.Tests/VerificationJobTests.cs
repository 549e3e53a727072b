/*
 * Sends variants of one recorded victory through the verification server and compares its
 * verdicts. WinBattleAndGetJob plays the battle in a local session and fetches the job as a
 * verifier would. WonBattleJob keeps that job and hands out copies, which the helpers shorten,
 * forge or damage before a TestVerificationServer passes them on. FormatResults turns an answer
 * into the short text that most assertions compare. Many tests shorten the recording to 10 steps,
 * so that the server need not replay the whole battle.
 */
using Frameward.App.Tests.Online;
using Google.Protobuf;
using Netprotocol;
using static Frameward.Game.Battle.Flow.Entrances.VerifyBattleEntrance;

namespace Frameward.App.Tests.Verification;

/// <summary>Tests the verification results for legitimate wins, tampered results and invalid jobs.</summary>
public sealed class VerificationJobTests
{
    private const ulong PlayerRoleId = 10001, AllyRoleId = 10002, UnknownUid = 4711;

    /// <summary>
    /// Static, because xUnit creates a new instance of the class for each test, and the battle
    /// should be played only once.
    /// </summary>
    private static BattleVerifyReqNet? _wonBattleJob;

    /// <summary>The verification job for a won battle. Each access returns a copy, so that tests can modify it.</summary>
    private static BattleVerifyReqNet WonBattleJob => (_wonBattleJob ??= WinBattleAndGetJob()).Clone();

    /// <summary>
    /// The two damage cases enclose the tolerance: 4 % too much still passes and 6 % does not. A
    /// claim made with other tables counts as valid even though 10 steps cannot confirm the win, so
    /// a version difference is not reported as cheating. The untouched job follows a forged one,
    /// which shows that a verdict does not carry over to the next job.
    /// </summary>
    [Fact]
    public void OnlyTamperedResultIsReportedAsCheating()
    {
        (string What, Action<BattleVerifyReqNet> Forge, VerifyResultType Verdict)[] cases =
        [
            ("a death", job => GetSubmittedResult(job).DeathEntityList.Add(UnknownUid), VerifyResultType.MemoryCheat),
            ("nothing", _ => { }, VerifyResultType.Valid),
            ("6 % more", job => ScaleSubmittedDamage(job, 106), VerifyResultType.MemoryCheat),
            ("4 % more", job => ScaleSubmittedDamage(job, 104), VerifyResultType.Valid),
            ("a win before the last step", job => job.RecordInfo.MaxFrameId -= 3, VerifyResultType.MemoryCheat),
            ("a win without deaths and damage", ForgeWinWithoutDetails, VerifyResultType.MemoryCheat),
            ("a win without a step", job => job.RecordInfo.MaxFrameId = 0, VerifyResultType.MemoryCheat),
            ("other tables", job => (GetSubmittedResult(job).ConfigVersion, job.RecordInfo.MaxFrameId) = ("other", 10), VerifyResultType.Valid),
            ("the submitting player has quit", job => TruncateRecordingAndAddQuitCommand(job, seat: 0), VerifyResultType.Valid),
            ("the other player has quit", job => TruncateRecordingAndAddQuitCommand(job, seat: 1), VerifyResultType.MemoryCheat),
        ];
        // Fetched before the verifier starts, because the first access may play a whole battle in
        // a session of its own.
        var win = WonBattleJob;
        using var verifier = new TestVerificationServer();
        foreach (var (what, forge, verdict) in cases)
        {
            // Each case forges a fresh copy, so that the changes do not add up.
            var job = win.Clone();
            forge(job);
            verifier.LogLines.Clear();
            // The case name stands on both sides so that a failure message shows which case it
            // was.
            Assert.Equal((what, $"role {PlayerRoleId} {verdict}"), (what, FormatResults(verifier.Verify(job))));
            // A suspicious job is expected to start twice, so cheating is reported only after a
            // second run, while a valid job needs one. Clearing the log above makes the count
            // apply to this case alone.
            Assert.Equal(verdict == VerifyResultType.MemoryCheat ? 2 : 1, verifier.LogLines.Count(line => line.StartsWith("start verify battle")));
            // GetFiles throws if the folder is missing, so this also requires that the folder
            // exists.
            Assert.Empty(Directory.GetFiles(verifier.UserDataFolder + "/gameres/record/localSample"));
        }
    }

    /// <summary>
    /// Keeps the rest of the claim, including its finish type, so that the claimed win itself is
    /// what 10 replayed steps contradict.
    /// </summary>
    private static void ForgeWinWithoutDetails(BattleVerifyReqNet job)
    {
        job.RecordInfo.MaxFrameId = 10;
        GetSubmittedResult(job).DeathEntityList.Clear();
        GetSubmittedResult(job).RankConditions.Clear();
    }

    [Fact]
    public void ResultEchoesRequestFields()
    {
        var job = TruncateRecordingAndClearResult(WonBattleJob);
        job.VerifyType = 3;
        var claim = new FinishBattleReqNet { ConfigVersion = "old" };
        // Inserted only after the helper has run, because the helper changes the entry at index 0,
        // which must still be the player's own result then. The answer must keep this order, with
        // the ally first.
        job.ResultInfos.Insert(0,
            new BattleSubmitResultInfo { RoleId = AllyRoleId, StartBattleMs = 1, EndBattleMs = 2, VerifyBack = true, GameServerId = 4, SubmitInfo = claim });
        using var verifier = new TestVerificationServer();

        var answer = verifier.Verify(job);

        // Protobuf messages compare by value, so SourceInfo must match the whole job that was
        // sent.
        Assert.Equal((0, 1L, 1003, 3, job), (answer.RetCode, answer.BattleUid, answer.LevelId, answer.VerifyType, answer.SourceInfo));
        Assert.Equal((TestVerificationServer.Uid, TestVerificationServer.ReplayServerId, "sample"),
            (answer.VerifyId, answer.ReplayServerId, answer.VerifyVersion));
        Assert.Equal([AllyRoleId, PlayerRoleId], answer.ResultInfos.Select(result => result.RoleId));
        // Fields that are not listed must hold their default values, since the whole message is
        // compared. ClientVersion is expected to come from the claim's ConfigVersion.
        Assert.Equal(new()
        {
            RoleId = AllyRoleId,
            StartBattleMs = 1,
            EndBattleMs = 2,
            VerifyBack = true,
            GameServerId = 4,
            SubmitInfo = claim,
            ClientVersion = "old"
        },
            answer.ResultInfos[0]);
    }

    /// <summary>
    /// The damaged jobs are all sent to one server between two verifications of the same intact
    /// job. State left behind by a failed job would show as a different verdict or a different sync
    /// log at the end.
    /// </summary>
    [Fact]
    public void InvalidJobDoesNotAffectLaterJobs()
    {
        (string What, Action<BattleVerifyReqNet> Damage)[] cases =
        [
            ("no record", job => job.RecordInfo = null),
            ("no level", job => job.RecordInfo.BattleInfo.LevelInfo = null),
            ("an unknown level", job => job.RecordInfo.BattleInfo.LevelInfo.LevelId = -1),
            ("rooms outside the content", job => job.RecordInfo.BattleInfo.LevelInfo.RoomConfig = "../../../config/appConfig"),
            ("no players", job => job.RecordInfo.BattleInfo.PlayerList.Clear()),
            ("no role", job => job.RecordInfo.BattleInfo.PlayerList[1].RoleBaseInfo = null),
            ("too many buffs", job => job.RecordInfo.BattleInfo.LevelInfo.BuffList[0].Count = int.MaxValue),
            ("too many monsters", job => AddTooManyMonsters(job.RecordInfo.BattleInfo)),
            ("too many steps", job => job.RecordInfo.MaxFrameId = uint.MaxValue),
            ("no claim", job => job.ResultInfos[0].SubmitInfo = null),
        ];
        var win = WonBattleJob;
        using var verifier = new TestVerificationServer(new { syncLogEnable = true });
        Assert.Equal($"role {PlayerRoleId} Valid", FormatResults(verifier.Verify(win)));

        foreach (var (what, damage) in cases)
        {
            var job = win.Clone();
            damage(job);
            Assert.Equal((what, "no result (Failed)"), (what, FormatResults(verifier.Verify(job))));
        }
        // Cutting off the last 7 bytes leaves a message that does not parse, which a
        // BattleVerifyReqNet object could not express. It therefore goes through the overload for
        // raw bytes.
        Assert.Equal("no result (Failed)", FormatResults(verifier.Verify(ByteString.CopyFrom(win.ToByteArray().AsSpan(..^7)))));

        // This 400 KB command exceeds the size limit, so it is ignored and does not affect the result.
        var largeCommandJob = win.Clone();
        // The arguments come to 400,003 characters: 40,000 entries of 9, 39,999 commas and the 4
        // of the prefix.
        largeCommandJob.RecordInfo.FrameList.Insert(0, new FrameSyncRspNet
        {
            Id = 1,
            Package = { new CustomMsgFrame { MsgType = FRAME_CUSTOM_TYPE.LuaAddFrame,
                Args = "a:1|" + string.Join(',', Enumerable.Repeat("buff:1005", 40_000)) }.ToPackage(0, 0) },
        });
        Assert.Equal($"role {PlayerRoleId} Valid", FormatResults(verifier.Verify(largeCommandJob)));

        // Make a job exceed its time limit during the battle.
        verifier.ReplyToRegistration();
        // Verify would wait for the result, so the job is sent by hand, and the test can step in
        // once the replay is past step 300.
        verifier.Connection.Send(CSMsgId.CsVerifyBattle, win);
        verifier.RunUntil(() => FrameSyncMgr.Instance.GetCurRunFrame > 300);
        var limit = verifier.Server.MaxJobTime;
        // With a limit of zero, the time already spent is too long at once, and the test need not
        // wait. The old limit is restored below, because the last job has to finish.
        verifier.Server.MaxJobTime = TimeSpan.Zero;
        Assert.True(verifier.ReceiveResult() is { RetCode: (int)VerificationStatus.TimedOut, BattleUid: 1 });
        verifier.Server.MaxJobTime = limit;

        Assert.Equal($"role {PlayerRoleId} Valid", FormatResults(verifier.Verify(win)));
        // Four battles left a log: the first, the one with the large command, the timed-out one
        // and the last. Sorting by length puts the one that was broken off first, at index 0. The
        // other three must agree line for line after their first line, which shows that the replay
        // is repeatable.
        var logs = new DirectoryInfo(verifier.UserDataFolder + "/gameres/syncLog").GetFiles("*.log").OrderBy(file => file.Length).ToArray();
        Assert.Equal(4, logs.Length);
        Assert.Equal(File.ReadLines(logs[1].FullName).Skip(1), File.ReadLines(logs[2].FullName).Skip(1));
        Assert.Equal(File.ReadLines(logs[1].FullName).Skip(1), File.ReadLines(logs[3].FullName).Skip(1));
    }

    [Fact]
    public void DatabaseCheckDoesNotAffectVerification()
    {
        var job = TruncateRecordingAndClearResult(WonBattleJob);
        using var verifier = new TestVerificationServer();
        // The system completes the connection while it waits in the listener's queue, so this line
        // can appear before ReplyToRegistration accepts it.
        verifier.RunUntil(() => verifier.LogLines.Contains("connect replay server success..."));
        verifier.Server.CheckDB();
        // The count is read anew at each check, so the expected line follows InitList if it
        // changes while frames run.
        verifier.RunUntil(() => verifier.LogLines.Contains("Total number of files checked " + DataManager.InitList.Count));
        Assert.Contains("JobsConfig, OK", verifier.LogLines);
        Assert.DoesNotContain(verifier.LogLines, line => line.EndsWith(", Error"));
        Assert.Equal($"role {PlayerRoleId} Valid", FormatResults(verifier.Verify(job)));
        // The shortened job kept its ConfigVersion, so a mismatch here would mean that the check
        // had disturbed the loaded tables.
        Assert.DoesNotContain(verifier.LogLines, line => line.Contains("version not match"));
    }

    [Fact]
    public void ConcurrentJobIsRejected()
    {
        var job = TruncateRecordingAndClearResult(WonBattleJob);
        // With isStopSendResult the accepted job sends no result, so the only answer is the
        // rejection of its duplicate.
        using var verifier = new TestVerificationServer(new { logEnable = false, isStopSendResult = true });
        for (int run = 0; run < 2; run++)
        {
            verifier.ReplyToRegistration(); // also checks that no result was sent before
            verifier.Connection.Send(CSMsgId.CsVerifyBattle, job);
            // Sent again without waiting, so that it arrives while the first copy is still being
            // verified.
            verifier.Connection.Send(CSMsgId.CsVerifyBattle, job);
            Assert.Equal(new() { RetCode = 1, VerifyId = TestVerificationServer.Uid }, verifier.ReceiveResult());
            Log.Exception(new InvalidOperationException("first"));
            Log.Exception(new InvalidOperationException("second"));
        }
        // Of the two exceptions in each run, just the first is saved. Two runs therefore leave two
        // lines, which also shows that the second run appends to the file instead of replacing it.
        Assert.Equal(["Exception：InvalidOperationException: first", "Exception：InvalidOperationException: first"],
            File.ReadLines($"{verifier.UserDataFolder}/gameres/syncLog/Error_{PlayerRoleId}_1.err").Where(line => line.StartsWith("Exception")));
        Assert.Equal("", verifier.ErrorOutput);
    }

    /// <summary>
    /// The files are expected in order of creation, not of name: "c" is the oldest and "a" the
    /// newest. An empty localFileName selects all of them. With the loop setting, "c" comes round
    /// again as the fourth result instead of the closing message. The damaged file is reported as
    /// battle 0, because no battle id could be read from it.
    /// </summary>
    [Theory]
    [InlineData("", false, "battle 3: role 10001 Valid|battle 0: no result (Failed)|battle 1: role 10001 MemoryCheat|No Local Record Run")]
    [InlineData("", true, "battle 3: role 10001 Valid|battle 0: no result (Failed)|battle 1: role 10001 MemoryCheat|battle 3: role 10001 Valid")]
    [InlineData("c", false, "battle 3: role 10001 Valid|No Local Record Run")]
    public void LocalModeVerifiesFilesAsConfigured(string localFileName, bool isLocalLoopRunRecord, string expected)
    {
        // Each access to WonBattleJob gives a separate copy, so the new battle id below does not
        // reach the forged job, which keeps id 1.
        BattleVerifyReqNet honest = TruncateRecordingAndClearResult(WonBattleJob), forged = TruncateRecordingAndClearResult(WonBattleJob);
        honest.RecordInfo.BattleUid = 3;
        GetSubmittedResult(forged).DeathEntityList.Add(UnknownUid);
        using var verifier = new TestVerificationServer(new { isLocalMode = true, localFileName, isLocalLoopRunRecord, recordEnable = true });
        string folder = verifier.UserDataFolder + "/gameres/record/otherSavedRecord";
        var createdAt = DateTime.UtcNow.AddDays(-1);
        string nameWithColon = OperatingSystem.IsWindows() ? "b" : "12:30"; // Windows does not allow colons in file names
        // Without its last 9 characters the JSON text is incomplete and cannot be parsed.
        foreach (var (name, text) in new[] { ("c", honest.ToString()), (nameWithColon, honest.ToString()[..^9]), ("a", forged.ToString()) })
        {
            Directory.CreateDirectory(folder);
            File.WriteAllText($"{folder}/{name}.log", text);
            File.SetCreationTimeUtc($"{folder}/{name}.log", createdAt = createdAt.AddMinutes(1));
        }
        // This query is not stored as a list, so each use below filters the log lines received up
        // to then.
        var resultLines = verifier.LogLines.Where(line => line.StartsWith("battle ") || line.StartsWith("No Local"));

        // Waits for as many lines as the expected text has parts, which also ends the wait in loop
        // mode, where results would keep coming.
        verifier.RunUntil(() => resultLines.Count() == expected.Split('|').Length);

        Assert.Equal(expected, string.Join('|', resultLines));
        Assert.NotEmpty(Directory.GetFiles(verifier.UserDataFolder + "/gameres/record", "*.record.log"));
        string[] errorFiles = localFileName == "" ? ["Error_0_0.err"] : []; // only the damaged file has an error
        Assert.Equal(errorFiles, Directory.GetFiles(verifier.UserDataFolder + "/gameres/syncLog", "*.err").Select(Path.GetFileName));
    }

    private static void AddTooManyMonsters(BattleInfo info)
    {
        // Looks for the first group that already has a monster, because that one is repeated. The
        // same object is added 1000 times, which is enough since the job is serialized before it
        // is sent.
        var phases = info.LevelInfo.RoomInfos.SelectMany(room => room.SceneInfo.NormalList);
        var group = phases.SelectMany(phase => phase.EntityList).SelectMany(entity => entity.MonsterGroupList).First(one => one.MonsterList.Count > 0);
        group.MonsterList.Add(Enumerable.Repeat(group.MonsterList[0], 1000));
    }

    private static FinishBattleReqNet GetSubmittedResult(BattleVerifyReqNet job) => job.ResultInfos[0].SubmitInfo;

    private static void ScaleSubmittedDamage(BattleVerifyReqNet job, int percent)
    {
        // Single throws unless the claim holds exactly one damage entry, so a case cannot pass
        // without changing anything.
        var damage = GetSubmittedResult(job).RankConditions.Single(rank => rank.RankType == (int)RANK_CONDITION.SelfTotalHurtAmount);
        // Multiplying first keeps the precision of whole numbers: 250 at 106 % gives 265, whereas
        // dividing first would give 212.
        damage.RankValue = damage.RankValue * percent / 100;
    }

    /// <summary>Shortens the battle to 10 logic steps, and adds a command that makes the player in the given seat quit.</summary>
    private static void TruncateRecordingAndAddQuitCommand(BattleVerifyReqNet job, uint seat)
    {
        job.RecordInfo.MaxFrameId = 10;
        // Inserted at the front with id 1, so that the player quits at the start of the shortened
        // battle. The claimed win stays as it was.
        job.RecordInfo.FrameList.Insert(0,
            new FrameSyncRspNet { Id = 1, Package = { new FrameSyncPackage { Id = FRAMESYNC_CMD_ID.PlayerQuit, SeatPos = seat } } });
    }

    /// <summary>Shortens the battle to 10 logic steps and clears the submitted result, except for the configuration version.</summary>
    private static BattleVerifyReqNet TruncateRecordingAndClearResult(BattleVerifyReqNet job)
    {
        job.RecordInfo.MaxFrameId = 10;
        // The old ConfigVersion is read before the new claim replaces it. Without it, the claim
        // would no longer name the tables it was made with.
        job.ResultInfos[0].SubmitInfo = new FinishBattleReqNet { ConfigVersion = GetSubmittedResult(job).ConfigVersion };
        return job;
    }

    /// <summary>
    /// The local server queues the won battle for verification. Registering as a verifier then
    /// makes it hand over the job, just as it would to the real server.
    /// </summary>
    private static BattleVerifyReqNet WinBattleAndGetJob()
    {
        using var session = new TestSession();
        session.StartFullGameAndWaitForBattle("Undercroft");
        session.RunUntil(() => session.Server.HasPendingVerifications, seconds: 600);
        using var caller = new ProtocolClient(session);
        caller.Connection.Send(CSMsgId.CsRegisterVerify, new RegisterVerifyReqNet());
        return caller.WaitFor<BattleVerifyReqNet>(CSMsgId.CsVerifyBattle);
    }
}
