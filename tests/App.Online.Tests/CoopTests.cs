using Google.Protobuf;
using Netprotocol;

namespace Frameward.App.Tests.Online;

/// <summary>Tests two-player battles over an unreliable network. The second client runs at half the frame rate.</summary>
public sealed class CoopTests : IDisposable
{
    private const string DuoSetup = "CausewayDuo";
    private const int MaxPlaySeconds = 600;

    private readonly TestSession _session = new(new()
    {
        ["Config/Server/GateDuo"] = SampleFiles.Read("Config/Server/CausewayDuo")!.Replace("\"startRoomId\": 10001", "\"startRoomId\": 10003"),
    });
    private readonly Client _firstClient, _secondClient;

    public CoopTests()
    {
        (_firstClient, _secondClient) = (_session.ConnectClient(), _session.ConnectClient());
        _secondClient.TicksPerFrame = 2;
        foreach (var network in (NetworkProxy[])[_firstClient.Network, _secondClient.Network])
            (network.LossRate, network.JitterMs) = (0.1, 80);
    }

    public void Dispose() => _session.Dispose();

    [Fact]
    public void PlayersStayInSyncThroughReconnects()
    {
        _session.StartBattle(DuoSetup, _firstClient, _secondClient);
        AssertBothCanWalk();

        _secondClient.Network.StallNewConnections = true;
        _secondClient.Network.LossRate = 1;
        _secondClient.Network.CloseBattleConnection();
        _firstClient.SetStickDirection(0, 1);
        _session.RunSteps(100, _firstClient);
        (_secondClient.Network.StallNewConnections, _secondClient.Network.LossRate) = (false, 0.1);
        AssertBothCanWalk();

        _firstClient.Network.RefuseDatagrams = true;
        _session.RunSteps(100, _secondClient);
        _firstClient.Network.RefuseDatagrams = false;
        AssertBothCanWalk();
        Assert.InRange(_firstClient.Network.ClientMessageIds.Count(id => id == CSMsgId.CsReconnectBattle), 2, 5);

        // Verify the checksums now: the next disconnect may drop some of them, and they are not resent.
        var battle = _session.Battle;
        Assert.Null(battle.Checksums.FirstMismatchedStep);
        Assert.InRange(battle.Checksums.ComparisonCount, (int)_firstClient.Step - 250, int.MaxValue);
        Assert.Equal(GetFirstFrames(_firstClient), GetFirstFrames(_secondClient));

        _firstClient.Network.CloseBattleConnection();
        foreach (var client in (Client[])[_firstClient, _secondClient])
            client.Run(() => NetLogicBattle.Instance.C2S_FinishBattle(BATTLE_FINISHTYPE.Win));
        _session.RunUntil(() => battle.Results.Count == 2);
        Assert.All(battle.Results.Values, result => Assert.Equal((battle.Uid, FinishType.Win), (result.BattleUid, result.FinishType)));
        Assert.All(_firstClient.Errors.Concat(_secondClient.Errors), error => Assert.Matches("^UDP connect fail:|- Disconnect", error));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AutoBattleClientsStayInSyncUntilVictory(bool disconnects)
    {
        Client[] clients = [_firstClient, _secondClient];
        _session.StartBattle(DuoSetup, clients);
        _session.RunUntil(() => clients.All(client => GetBattleFlow(client) == "Battle"));
        foreach (var client in clients)
        {
            client.Run(() => ((TestScriptHost)ApplicationHost.Instance!).GetLua()!.DoString("CsharpBridge.PickUpItem = note"));
            client.Run(() => BattleManager.Instance.SetAutoFight(true));
        }
        var battle = _session.Battle;

        if (disconnects)
        {
            _session.RunSteps(150, clients);
            _secondClient.Network.CloseBattleConnection();
            _session.RunSteps(300, clients);
            _firstClient.Network.RefuseDatagrams = true;
            _session.RunSteps(60, _secondClient);
            _firstClient.Network.RefuseDatagrams = false;
            PlayUntil(() => _firstClient.Get(() => BattleMain.Instance.BattleScene!.GetAllMonster().Exists(IsNearlyDefeatedBoss)));
            _firstClient.Network.CloseBattleConnection();
        }
        bool wasSlow = false;
        uint previousStep = _firstClient.Step;
        PlayUntil(() =>
        {
            // During the victory slow motion, each step must be visible, although the server sends frames at the normal speed.
            uint currentStep = _firstClient.Step;
            bool isSlow = _firstClient.Get(() => Clock.TimeScale < 1);
            if (wasSlow && isSlow)
                Assert.InRange(currentStep - previousStep, 0u, 1u);
            (wasSlow, previousStep) = (isSlow, currentStep);
            return battle.Results.Count == 2 && clients.All(client => GetBattleFlow(client) == "Finish");
        });

        Assert.All(battle.Results.Values, result => Assert.Equal(FinishType.Win, result.FinishType));
        Assert.Null(battle.Checksums.FirstMismatchedStep);
        var (step, checksum) = GetFinalStepAndChecksum(_firstClient);
        Assert.Equal((step, checksum), GetFinalStepAndChecksum(_secondClient));
        // Lost checksums are not resent, so the server cannot compare every step.
        Assert.InRange(battle.Checksums.ComparisonCount, (int)step - (disconnects ? 250 : 50), int.MaxValue);

        // Wait until the victory slow motion has ended and all drops have been collected.
        _session.RunUntil(() => clients.All(client => client.Get(() => Clock.TimeScale == 1)));
        long later = _session.NowMs + 2400;
        _session.RunUntil(() => _session.NowMs >= later);
        foreach (var client in clients)
        {
            string found = client.Get(() => ((TestScriptHost)ApplicationHost.Instance!).TakeRecordedCalls());
            var counted = battle.Results[client == _firstClient ? 0 : 1].DeathEntityList;
            var left = battle.Info.DropList.Where(listed => counted.Contains(listed.Uid)).SelectMany(listed => listed.Drops);
            Assert.Equal(left.Select(drop => $"{drop.Type} {drop.Id} {drop.Count}").Order(), found.Split(", ").Order());
        }
        Assert.All(_firstClient.Errors.Concat(_secondClient.Errors), error => Assert.Matches("^UDP connect fail:|- Disconnect", error));
    }

    [Theory]
    [InlineData(CSMsgId.ScHeartBeat)] // the first heartbeat is sent when loading starts
    [InlineData(CSMsgId.ScEndLoading)]
    [InlineData(CSMsgId.ScReconnectBattle)]
    public void BattleStartsDespiteLostServerResponse(CSMsgId lostMessage)
    {
        bool isLost = false;
        _secondClient.Network.ServerMessageFilter = message =>
        {
            bool isFirstCut = lostMessage == CSMsgId.ScReconnectBattle && !_secondClient.Network.ClientMessageIds.Contains(CSMsgId.CsReconnectBattle)
                && message.Id == (int)CSMsgId.ScEndLoading;
            if (!isFirstCut && (isLost || message.Id != (int)lostMessage))
                return message;
            isLost = !isFirstCut;
            _secondClient.Network.CloseBattleConnection();
            return null;
        };
        _session.StartBattle(DuoSetup, _firstClient, _secondClient);
        AssertBothCanWalk();
        Assert.True(isLost);
        Assert.Null(_session.Battle.Checksums.FirstMismatchedStep);
    }

    [Fact]
    public void ClientWaitsForResponseBeforeItRequestsAnotherKcpConnection()
    {
        _session.StartBattle(DuoSetup, _firstClient, _secondClient);
        _firstClient.Network.ServerMessageFilter = static message => message.Id == (int)CSMsgId.ScReconnectBattle ? null : message;
        _firstClient.Network.RefuseDatagrams = true;
        _session.RunSteps(100, _secondClient);
        Assert.Single(_firstClient.Network.ClientMessageIds, CSMsgId.CsReconnectBattle);
    }

    [Fact]
    public void BossActivatesEvenIfPartnerMissesDialogue()
    {
        Client[] clients = [_firstClient, _secondClient];
        _session.StartBattle("GateDuo", clients);
        _secondClient.Network.LossRate = 1;
        _session.RunUntil(() => GetBattleFlow(_firstClient) == "Talking");
        _session.RunSteps(30, _firstClient);
        _firstClient.Run(() => BattleManager.Instance.FinishDialog(1));
        _session.RunUntil(() => GetBattleFlow(_firstClient) == "Battle");
        Assert.NotEqual("Battle", GetBattleFlow(_secondClient));
        _secondClient.Network.LossRate = 0;
        _session.RunSteps(150, clients);
        Assert.All(clients, client => Assert.True(client.Get(() => Assert.Single(BattleMain.Instance.BattleScene!.GetAllMonster()).AIEnable)));
        Assert.Null(_session.Battle.Checksums.FirstMismatchedStep);
    }

    [Fact]
    public void HeldStickDoesNotMoveHeroDuringDialogueDespiteHighLatency()
    {
        (_firstClient.Network.LossRate, _firstClient.Network.JitterMs) = (0, 600);
        _session.StartBattle("GateDuo", _firstClient, _secondClient);
        RunWithHeldStick(() => _secondClient.Step >= 100);
        Assert.Equal(("Talking", false), (GetBattleFlow(_secondClient), IsFirstHeroRunning()));

        _secondClient.Run(() => BattleManager.Instance.FinishDialog(1));
        RunWithHeldStick(IsFirstHeroRunning);

        bool IsFirstHeroRunning() => _secondClient.Get(() => BattlePlayerManager.Instance.GetPlayerBySeat(0)!.Hero!.IsWillMove());

        void RunWithHeldStick(Func<bool> condition) => _session.RunUntil(() =>
        {
            _firstClient.SetStickDirection(1, 0);
            return condition();
        });
    }

    [Fact]
    public void StickInputDuringDisconnectIsAppliedAfterReconnect()
    {
        _session.StartBattle(DuoSetup, _firstClient, _secondClient);
        foreach (int direction in (int[])[1, 0])
        {
            (_firstClient.Network.StallNewConnections, _firstClient.Network.LossRate) = (true, 1);
            _firstClient.Network.CloseBattleConnection();
            _session.RunSteps(5, _secondClient);
            _firstClient.SetStickDirection(direction, 0);
            _session.RunSteps(30, _secondClient);
            (_firstClient.Network.StallNewConnections, _firstClient.Network.LossRate) = (false, 0.1);
            _session.RunUntil(() => _secondClient.Get(() => BattlePlayerManager.Instance.GetPlayerBySeat(0)!.Hero!.IsWillMove()) == (direction == 1),
                seconds: 10);
        }
    }

    [Fact]
    public void ItemIsConsumedOnceDespiteDisconnect()
    {
        const int itemId = 1, uses = 4;
        _session.StartBattle(DuoSetup, _firstClient, _secondClient);
        int before = _firstClient.Get(() => BattleMain.Instance.BattleScene!.MainActor!.GetItem(itemId)!.Count);
        for (int use = 0; use < uses; use++)
        {
            _firstClient.Run(() => FrameSyncMgr.Instance.SendFrameCommand(new UseItemFrame { ConfigId = itemId, Count = 1 }));
            for (int turns = 4 * use; turns > 0; turns--)
                _session.RunTick();
            _firstClient.Network.LossRate = 1;
            _firstClient.Network.CloseBattleConnection();
            _session.RunSteps(5, _secondClient);
            _firstClient.Network.LossRate = 0.1;
            _session.RunSteps(60, _firstClient, _secondClient);
        }
        foreach (var client in (Client[])[_firstClient, _secondClient])
            Assert.Equal(before - uses, client.Get(() => BattlePlayerManager.Instance.GetPlayerBySeat(0)!.Hero!.GetItem(itemId)!.Count));
    }

    [Fact]
    public void MoveCommandIsResentOnlyIfServerDropsIt()
    {
        const int confusionBuffId = 1015;
        _session.StartBattle(DuoSetup, _firstClient, _secondClient);
        _session.RunUntil(() => GetBattleFlow(_firstClient) == "Battle");
        _firstClient.SetStickDirection(1, 0);
        _session.RunUntil(() => IsMovingTowards(1));
        var confusion = new FrameSyncAddBuffNet { BuffList = { new BattleBuffInfo { AttachType = 1, BuffId = confusionBuffId, Count = 1 } } };
        _session.Battle.AddServerCommand(new FrameSyncPackage { Id = Netprotocol.FRAMESYNC_CMD_ID.SystemAddBuff, Body = confusion.ToByteString() });
        _session.RunUntil(() => IsMovingTowards(-1));
        _session.RunUntil(() => IsMovingTowards(1));
        Assert.Equal(3, CountMoveCommands());

        // Disable packet loss, so that nothing has to be resent later.
        (_firstClient.Network.LossRate, _firstClient.Network.JitterMs) = (0, 0);
        _firstClient.Run(() => BattleUdpNetwork.Instance.RequestKeepAlive());
        _session.RunSteps(30, _firstClient);
        _firstClient.Run(() =>
        {
            // Fill the player's command queue on the server up to its size limit, so that no more commands fit.
            foreach (int length in (int[])[16_000, 16_000, 16_000, 16_000, 1000, 500, 250, 120, 60, 30, 10, 10])
                FrameSyncMgr.Instance.SendFrameCommand(new CustomMsgFrame { MsgType = FRAME_CUSTOM_TYPE.UdpKeepAlive, Args = new string('x', length) });
        });
        _firstClient.RunFrame(0.002);
        _firstClient.SetStickDirection(0, 0);
        _firstClient.Run(() => FrameSyncMgr.Instance.SendFrameCommand(new CustomMsgFrame { MsgType = FRAME_CUSTOM_TYPE.KillAllMonster }));
        // Do not advance the server clock here. The messages only reach the size limit if they arrive in the same server frame.
        Assert.True(SpinWait.SpinUntil(() =>
        {
            _firstClient.Network.Relay(_session.NowMs);
            _session.Server.Poll(_session.NowMs);
            return _session.ServerLog.Exists(line => line.Text.Contains("not allowed to send"));
        }, 10_000));
        long dropped = _session.NowMs;
        _session.RunUntil(() => !_secondClient.Get(() => GetFirstPlayersHero().IsWillMove()), seconds: 8);
        Assert.InRange(_session.NowMs - dropped, 4900, 6000);

        static BattleHero GetFirstPlayersHero() => BattlePlayerManager.Instance.GetPlayerBySeat(0)!.Hero!;

        bool IsMovingTowards(int side) => _secondClient.Get(() => GetFirstPlayersHero().IsWillMove() && GetFirstPlayersHero().GetFaceDirection() == side);

        int CountMoveCommands() => _secondClient.Get(() => FrameSyncMgr.Instance.GetServerFrameList.SelectMany(frame => frame.Package)
            .Count(command => command.Id == Netprotocol.FRAMESYNC_CMD_ID.Move));
    }

    [Fact]
    public void ButtonReleaseDuringDisconnectIsSentLater()
    {
        _session.StartBattle(DuoSetup, _firstClient, _secondClient);
        _session.RunUntil(() => GetBattleFlow(_firstClient) == "Battle");
        _firstClient.Run(() => BattleManager.Instance.FreeSkill(SKILL_SLOT.Normal, InputStatus.Down, 0));
        _session.RunUntil(() => IsFirstPlayerHoldingAttack(_firstClient) && IsFirstPlayerHoldingAttack(_secondClient));
        (_firstClient.Network.StallNewConnections, _firstClient.Network.LossRate) = (true, 1);
        _firstClient.Network.CloseBattleConnection();
        _session.RunSteps(5, _secondClient);
        _firstClient.Run(() => BattleManager.Instance.FreeSkill(SKILL_SLOT.Normal, InputStatus.Up, 0));
        _session.RunSteps(30, _secondClient);
        (_firstClient.Network.StallNewConnections, _firstClient.Network.LossRate) = (false, 0.1);
        _session.RunUntil(() => !IsFirstPlayerHoldingAttack(_secondClient), seconds: 10);
    }

    [Fact]
    public void ButtonReleaseReceivedByServerIsNotResent()
    {
        (_firstClient.Network.LossRate, _firstClient.Network.JitterMs) = (0, 0);
        _session.StartBattle(DuoSetup, _firstClient, _secondClient);
        _session.RunUntil(() => GetBattleFlow(_firstClient) == "Battle");
        _firstClient.Run(() => BattleManager.Instance.FreeSkill(SKILL_SLOT.Normal, InputStatus.Down, 0));
        _session.RunUntil(() => IsFirstPlayerHoldingAttack(_firstClient) && IsFirstPlayerHoldingAttack(_secondClient));
        _firstClient.Run(() => BattleManager.Instance.FreeSkill(SKILL_SLOT.Normal, InputStatus.Up, 0));
        _session.RunTick();
        _firstClient.Network.LossRate = 1;
        _session.RunUntil(() => !IsFirstPlayerHoldingAttack(_secondClient), seconds: 2);
        Assert.True(IsFirstPlayerHoldingAttack(_firstClient));

        _firstClient.Network.CloseBattleConnection();
        _session.RunUntil(() => _firstClient.Network.ClientMessageIds.Contains(CSMsgId.CsReconnectBattle));
        _firstClient.Network.LossRate = 0;
        _session.RunUntil(() => !IsFirstPlayerHoldingAttack(_firstClient));
        _session.RunSteps(30, _firstClient, _secondClient);
        Assert.Equal(1, _secondClient.Get(() => FrameSyncMgr.Instance.GetServerFrameList.SelectMany(frame => frame.Package).Count(IsSkillButtonRelease)));

        static bool IsSkillButtonRelease(FrameSyncPackage command) =>
            command.Id == Netprotocol.FRAMESYNC_CMD_ID.FreeSkill && FrameSyncFreeSkillNet.Parser.ParseFrom(command.Body).Action == (int)FREE_SKILL_ACTION.Up;
    }

    [Theory]
    [InlineData("gives up", 0, 2000)]
    [InlineData("loses the connection", 10_000, 12_000)]
    [InlineData("is silent", 24_000, 27_000)] // for example after a power cut, which does not close the connection
    public void RemainingPlayerContinuesWhenPartnerLeaves(string reason, int minMs, int maxMs)
    {
        _session.StartBattle(DuoSetup, _firstClient, _secondClient);
        long left = _session.NowMs;
        _secondClient.Network.StallNewConnections = true;
        if (reason == "gives up")
            _secondClient.Run(() => NetLogicBattle.Instance.C2S_FinishBattle(BATTLE_FINISHTYPE.GiveUp));
        else if (reason == "loses the connection")
            _secondClient.Network.CloseBattleConnection();
        else
            _secondClient.TicksPerFrame = int.MaxValue;

        _session.RunUntil(() => _firstClient.Get(() => BattlePlayerManager.Instance.GetPlayerCount()) == 1);
        Assert.InRange(_session.NowMs - left, minMs, maxMs);
        _session.RunSteps(30, _firstClient);
        Assert.Empty(_firstClient.Errors);
    }

    [Theory]
    [InlineData("Transition")]
    [InlineData("Battle")]
    public void ServerPauseStopsBothPlayers(string flow)
    {
        _session.EnterBattle(DuoSetup, 1001, _firstClient, _secondClient);
        _session.RunUntil(() => ((Client[])[_firstClient, _secondClient]).All(client => GetBattleFlow(client) == flow));
        foreach (int pause in (int[])[1, 0])
        {
            _session.Battle.AddServerCommand(new BattlePauseFrame { IsPaused = pause == 1 }.ToPackage(0, 0));
            _session.RunUntil(() => GetBattleFlow(_firstClient) == "Pause" == (pause == 1) && GetBattleFlow(_secondClient) == GetBattleFlow(_firstClient));
            var (step, later) = (_firstClient.Step, _session.NowMs + 15_000 * pause);
            _session.RunUntil(() => _session.NowMs >= later);
            Assert.Equal(step, _firstClient.Step);
        }
        var (resumedStep, resumedAt) = (_firstClient.Step, _session.NowMs);
        _session.RunUntil(() => _session.NowMs >= resumedAt + 1000);
        Assert.InRange(_firstClient.Step - resumedStep, 20u, 45u); // the pause is not made up for
        _session.RunUntil(() => GetBattleFlow(_firstClient) == "Battle");
        AssertBothCanWalk();
        Assert.Null(_session.Battle.Checksums.FirstMismatchedStep);
    }

    [Fact]
    public void ServerFindsFirstChecksumMismatch()
    {
        _session.StartBattle(DuoSetup, _firstClient, _secondClient);
        uint step = _secondClient.Step;
        _secondClient.Run(() => BattleMain.Instance.BattleScene!.MainActor!.Attr.SetHp(7));
        _session.RunSteps(60, _firstClient, _secondClient);
        Assert.Equal(step + 1, _session.Battle.Checksums.FirstMismatchedStep);
    }

    private static bool IsFirstPlayerHoldingAttack(Client client) =>
        client.Get(() => BattlePlayerManager.Instance.GetPlayerBySeat(0)!.Hero!.GetComboSkill((int)SKILL_SLOT.Normal)!.IsPressing);

    private static string GetBattleFlow(Client client) => client.Get(() => BattleMain.Instance.Battle?.GetBattleFlow().ToString() ?? "");

    private static bool IsNearlyDefeatedBoss(BattleMonster monster) =>
        monster.monsterType == MONSTER_TYPE.Boss && monster.Attr.HP < monster.Attr.GetMaxHp() / 20;

    private static (uint Step, string? Checksum) GetFinalStepAndChecksum(Client client) =>
        client.Get(() => (FrameSyncMgr.Instance.FinishRequestedAtFrame!.Value, (string?)FrameSyncMgr.Instance.LastChecksum));

    private static FrameSyncRspNet[] GetFirstFrames(Client client) => client.Get(() => FrameSyncMgr.Instance.GetServerFrameList.Take(400).ToArray());

    /// <summary>Moves both heroes and checks that each client sees the other player's hero move.</summary>
    private void AssertBothCanWalk()
    {
        const int minXToWalkLeft = -28_000;
        _session.RunSteps(30, _firstClient, _secondClient);
        var before = (_secondClient.GetHeroPosition(0), _firstClient.GetHeroPosition(1));
        int direction = Math.Max(before.Item1.X, before.Item2.X) > minXToWalkLeft ? -1 : 1;
        // Monsters may block a hero for a while, so wait until both heroes have moved.
        _session.RunUntil(() =>
        {
            _firstClient.SetStickDirection(direction, 0);
            _secondClient.SetStickDirection(direction, 0);
            return direction * (_secondClient.GetHeroPosition(0).X - before.Item1.X) > 10_000
                && direction * (_firstClient.GetHeroPosition(1).X - before.Item2.X) > 10_000;
        }, seconds: 20);
        foreach (var (x, steps) in ((float, int)[])[(-direction, 10), (0, 30)])
        {
            _firstClient.SetStickDirection(x, 0);
            _secondClient.SetStickDirection(x, 0);
            _session.RunSteps(steps, _firstClient, _secondClient);
        }
    }

    /// <summary>Runs until the condition is met. The first player closes all dialogues for both players.</summary>
    private void PlayUntil(Func<bool> condition) => _session.RunUntil(() =>
    {
        if (GetBattleFlow(_firstClient) == "Talking")
            _firstClient.Run(() => BattleManager.Instance.FinishDialog(1));
        return condition();
    }, MaxPlaySeconds);
}
