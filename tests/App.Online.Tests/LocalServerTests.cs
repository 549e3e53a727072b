using Frameward.LocalServer;
using Netprotocol;

namespace Frameward.App.Tests.Online;

public sealed class LocalServerTests : IDisposable
{
    private readonly TestSession _session = new();

    public void Dispose() => _session.Dispose();

    [Fact]
    public void SetupIsConvertedToBattleInfo()
    {
        var files = new Dictionary<string, string>
        {
            ["Config/Server/Yard"] = """
                { "levelInfo": { "levelId": 1, "roomConfig": "Yard", "startRoomId": 2, "roomInfos": [{ "roomId": 3, "sceneInfo": { "normalList": [
                    { "entityList": [{ "monsterGroupList": [{ "monsterList": [{ "configId": 7, "baseInfo": { "uid": 900001 } }] }] }] }] } }] },
                  "drops": { "7": [{ "id": 4 }], "30": [{ "id": 5 }] },
                  "seats": [{ "hero": "Man" }, { "hero": "Robot", "camp": 1 }] }
                """,
            ["Config/Server/Heroes/Man"] = """{ "roleBaseInfo": { "jobId": 1 } } // a comment""",
            ["Config/Server/Heroes/Robot"] = """{ "roleBaseInfo": { "jobId": 2 }, "battleRobotInfo": {} }""",
            ["Config/Json/MonsterGroupsConfig"] = """[{ "id": 1, "monsters": [6] }, { "id": 2, "monsters": [7, 8] }]""",
            ["Config/LevelRoom/Yard"] = """
                { "Rooms": [{ "GlobalId": 1, "SceneJson": "Yard", "RoomType": 1 }, { "GlobalId": 2, "SceneJson": "Yard", "RoomType": 2, "Pos": [10, 0, 0] }] }
                """,
            ["Config/LevelScene/Yard"] = """
                { "BirthPosition": [{}, { "Position": [1.5, 0, -2], "Angle": 270 }], "ShopPhases": [{ "GlobalId": 8 }],
                  "BossPhases": [{ "GlobalId": 9, "entityIds": [1, 2] }],
                  "Entitys": [{ "Globalid": 1, "Type": 1, "Waves": [{ "Groups": [{ "ID": 1 }, { "ID": 2, "Weight": 5 }] }] },
                              { "Globalid": 2, "Type": 2, "Resid": 30 }] }
                """,
        };
        var setup = BattleSetup.Read("Yard", files.GetValueOrDefault);
        Assert.Empty(setup.Errors);
        var info = BattleInfoBuilder.Build(setup, 1);

        var (shopRoom, bossRoom) = (info.LevelInfo.RoomInfos[1].SceneInfo, info.LevelInfo.RoomInfos[2].SceneInfo);
        Assert.Equal((BattleSceneType.Npc, 8, BattleSceneType.Boss, 9),
            (shopRoom.SceneType, shopRoom.NpcList[0].Id, bossRoom.SceneType, bossRoom.BossList[0].Id));
        var (monsters, destructible) = (bossRoom.BossList[0].EntityList[0].MonsterGroupList[0].MonsterList, bossRoom.BossList[0].EntityList[1].DestructInfo);
        Assert.Equal([7, 8], monsters.Select(monster => monster.ConfigId));
        Assert.Equal([(900001, 4), (monsters[0].BaseInfo.Uid, 4), (destructible.BaseInfo.Uid, 5)], info.DropList.Select(drop => (drop.Uid, drop.Drops[0].Id)));
        var bot = info.PlayerList[1];
        Assert.Equal((1, 1, 10002ul, 10002ul), (bot.Seat, bot.Camp, bot.RoleBaseInfo.RoleId, bot.EntityBaseInfo.Uid));
        Assert.Equal(new MapPosInfo { X = 11_500, Z = -2000, Dir = 270_000 }, bot.EntityBaseInfo.PosInfo);
    }

    [Fact]
    public void ChosenHeroReplacesFirstPlayer()
    {
        string file = SampleFiles.Read("Config/Server/Undercroft")!
            .Replace("""[{ "hero": "Veteran", "camp": 0 }, { "hero": "Ally", "camp": 0 }]""", """[{ "hero": "Ally" }, { "hero": "Veteran", "name": "Ash" }]""");
        var setup = BattleSetup.Read("Undercroft", path => path == "Config/Server/Undercroft" ? file : SampleFiles.Read(path), "Blade");
        Assert.Empty(setup.Errors);
        int bladeJob = setup.TryReadHeroForSeat("Blade", 1)!.RoleBaseInfo.JobId;
        Assert.Equal([(true, "Maren"), (false, "Ash")], setup.HeroesBySeat.Select(hero => (hero.BattleRobotInfo != null, hero.RoleBaseInfo.Name)));
        Assert.Equal(bladeJob, setup.HeroesBySeat[1].RoleBaseInfo.JobId);
    }

    [Theory]
    [InlineData("Blade", "Ren")]
    [InlineData("Lamplighter", "Isa 2")]
    public void OnlyPlayersWithSameVersionAreMatched(string hero, string name)
    {
        using ProtocolClient first = new(_session), other = new(_session), second = new(_session);
        first.EnterBattle("CausewayDuo:Lamplighter:1.0");
        long later = _session.NowMs + 12_000;
        _session.RunUntil(() => _session.NowMs > later);
        Assert.Equal(0, first.WaitFor<LoadingLevelRspNet>(CSMsgId.ScLoadingLevel).Progress);
        Assert.Equal(0ul, other.RequestBattle("CausewayDuo:Blade:1.1").Token);
        second.EnterBattle($"CausewayDuo:{hero}:1.0");
        foreach (var client in (ProtocolClient[])[first, second])
        {
            client.FinishLoading();
            Assert.Equal(["Isa", name], client.LevelInfo.BattleInfo.PlayerList.Select(player => player.RoleBaseInfo.Name));
        }
        Assert.Contains("\"1.0\"", Assert.Single(_session.ServerLog).Text);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ReturningPlayerIsMatchedWithWaitingPlayer(bool hasLoaded)
    {
        using ProtocolClient waitingClient = new(_session), leavingClient = new(_session), returningClient = new(_session);
        leavingClient.EnterBattle("CausewayDuo");
        if (hasLoaded)
        {
            waitingClient.EnterBattle("CausewayDuo");
            leavingClient.FinishLoading();
        }
        leavingClient.Dispose();
        _session.RunTick();
        if (!hasLoaded)
            waitingClient.EnterBattle("CausewayDuo");
        returningClient.EnterBattle("CausewayDuo");
        ProtocolClient[] clients = [waitingClient, returningClient];
        Array.ForEach(clients, client => client.FinishLoading());
        Array.ForEach(clients, client => client.StartFrameSync());
        Assert.All(clients, client => Assert.True(client.WaitFor<StartFrameSyncRspNet>(CSMsgId.ScStartFrameSync).AllFinished));
        Assert.Single(_session.Server.Battles);
    }

    [Fact]
    public void ReturningPlayerWaitsForPartner()
    {
        using ProtocolClient leavingClient = new(_session), returningClient = new(_session), partner = new(_session);
        leavingClient.EnterBattle("CausewayDuo:Blade");
        _session.RunTick();
        leavingClient.Dispose();
        _session.RunTick();
        returningClient.EnterBattle("CausewayDuo:Lamplighter");
        for (int i = 0; i < 10; i++)
        {
            _session.RunTick();
            Assert.NotEqual((int)CSMsgId.ScEnterLevel, returningClient.Receive()?.Id);
        }
        partner.EnterBattle("CausewayDuo:Lamplighter");
        partner.FinishLoading();
        Assert.Equal(["Isa", "Isa 2"], partner.LevelInfo.BattleInfo.PlayerList.Select(player => player.RoleBaseInfo.Name));
    }

    [Fact]
    public void PlayerCanPickAnotherHeroAfterAllHaveLeftDuringLoading()
    {
        ProtocolClient[] leavingClients = [new(_session), new(_session)];
        Array.ForEach(leavingClients, client => client.EnterBattle("CausewayDuo:Blade"));
        _session.RunTick();
        Array.ForEach(leavingClients, client => client.Dispose());
        _session.RunTick();
        using ProtocolClient first = new(_session), second = new(_session);
        first.EnterBattle("CausewayDuo:Lamplighter");
        second.EnterBattle("CausewayDuo:Blade");
        second.FinishLoading();
        Assert.Equal(["Isa", "Ren"], second.LevelInfo.BattleInfo.PlayerList.Select(player => player.RoleBaseInfo.Name));
    }

    [Fact]
    public void PlayerCanReturnWithAnotherVersion()
    {
        using ProtocolClient leavingClient = new(_session), returningClient = new(_session);
        leavingClient.RequestBattle("Causeway:Blade:1.1");
        leavingClient.Dispose();
        returningClient.EnterBattle("Causeway:Blade:1.0");
        Assert.Empty(_session.ServerLog);
    }

    [Fact]
    public void OnlyCurrentlyDisconnectedPlayersAreReportedAtStart()
    {
        using ProtocolClient first = new(_session), leavingClient = new(_session), second = new(_session);
        first.EnterBattle("CausewayDuo");
        leavingClient.EnterBattle("CausewayDuo");
        leavingClient.FinishLoading();
        leavingClient.Dispose();
        _session.RunTick();
        second.EnterBattle("CausewayDuo");
        first.FinishLoading();
        second.FinishLoading();
        second.StartFrameSync();
        for (int i = 0; i < 10; i++)
        {
            second.Receive();
            _session.RunTick();
        }
        second.Connection.Dispose();
        first.StartFrameSync();
        var command = Assert.Single(first.WaitFor<FrameSyncRspNet>(CSMsgId.ScFrameSync).Package);
        Assert.Equal((FRAMESYNC_CMD_ID.ReconnectBegin, 1u), (command.Id, command.SeatPos));
    }

    [Fact]
    public void BattleCanBeWatchedDespiteNewerSoloBattle()
    {
        ProtocolClient.StartDuoBattle(_session);
        using ProtocolClient soloPlayer = new(_session), spectator = new(_session);
        soloPlayer.EnterBattle("Causeway");
        _session.RunTick();
        spectator.Connection.Send(CSMsgId.CsObEnter, new OBEnterReqNet());
        Assert.NotEqual("", spectator.WaitFor<OBEnterRspNet>(CSMsgId.ScObEnter).TcpAddr);
    }

    [Fact]
    public void SpectatorWithOtherVersionIsRefused()
    {
        ProtocolClient.StartDuoBattle(_session);
        using ProtocolClient spectator = new(_session);
        spectator.Connection.Send(CSMsgId.CsObEnter, new OBEnterReqNet { MatchToken = _session.Battle.Version + "2" });
        Assert.Equal("", spectator.WaitFor<OBEnterRspNet>(CSMsgId.ScObEnter).TcpAddr);
    }

    [Fact]
    public void SilentClientIsDisconnectedDuringLoading()
    {
        using ProtocolClient waitingClient = new(_session), silentClient = new(_session);
        waitingClient.EnterBattle("CausewayDuo");
        silentClient.EnterBattle("CausewayDuo");
        _session.RunUntil(() =>
        {
            waitingClient.Connection.Send(CSMsgId.CsHeartBeat, new Int64Net());
            waitingClient.Receive();
            silentClient.Receive();
            return !silentClient.Connection.IsOpen;
        }, seconds: 16);
        Assert.True(waitingClient.Connection.IsOpen);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ResultsStayPendingUntilClientsDisconnect(bool haveAllFinished)
    {
        var clients = ProtocolClient.StartDuoBattle(_session);
        Assert.False(_session.Server.HasPendingResults);
        Finish(clients[0]);
        if (haveAllFinished)
            Finish(clients[1]);
        Assert.True(_session.Server.HasPendingResults);
        Array.ForEach(clients, client => client.Dispose());
        _session.RunUntil(() => !_session.Server.HasPendingResults, seconds: haveAllFinished ? 1 : 11);

        static void Finish(ProtocolClient client)
        {
            client.Connection.Send(CSMsgId.CsFinishBattle, new FinishBattleReqNet { FinishType = FinishType.Win });
            client.WaitFor<FinishBattleRspNet>(CSMsgId.ScFinishBattle);
        }
    }

    [Fact]
    public void ServerRelaysOnlyAllowedCommandsInOrder()
    {
        var clients = ProtocolClient.StartDuoBattle(_session);
        FrameSyncCmd[] forbidden =
        [
            new BattlePauseFrame(), new PlayerLeaveFrame(), new SystemAddBuffFrame(), new FinishBattleFrame(), new CheckSumFrame { FrameIndex = 1 },
            new CustomMsgFrame { MsgType = FRAME_CUSTOM_TYPE.KillAllMonster }, new CustomMsgFrame { Args = new string('x', 40_000) },
        ];
        Array.ForEach(forbidden, clients[1].SendCommand);
        // Send more commands than fit into a single network frame.
        for (int i = 0; i < 6; i++)
            clients[1].SendCommand(new CustomMsgFrame { Args = i + new string('x', 9000) });

        var relayed = new List<FrameSyncPackage>();
        for (uint id = 1; relayed.Count < 6; id++)
        {
            clients[1].Receive();
            var frame = clients[0].WaitFor<FrameSyncRspNet>(CSMsgId.ScFrameSync);
            Assert.Equal(id, frame.Id);
            Assert.True(id < 100);
            relayed.AddRange(frame.Package);
        }
        Assert.Equal("012345", string.Concat(relayed.Select(command => FrameSyncSendCustomMsg.Parser.ParseFrom(command.Body).Args[0])));
        Assert.All(relayed, command => Assert.Equal(1u, command.SeatPos));
        Assert.Equal(2, _session.ServerLog.Count);
    }

    [Theory]
    [InlineData("01002000")] // a frame larger than 2 MiB
    [InlineData("FFFFFFFF")]
    [InlineData("01000000" + "FF")] // an invalid envelope
    [InlineData("06000000" + "08E907" + "1201FF")] // a heartbeat with an invalid body
    [InlineData("09000000" + "088B27" + "1204" + "08011001")] // a request to enter battle 1 with a wrong token
    public void InvalidMessageClosesOnlyItsConnection(string bytes)
    {
        using ProtocolClient validClient = new(_session), invalidClient = new(_session);
        var battle = validClient.RequestBattle("Causeway");
        invalidClient.Connection.SendRaw(Convert.FromHexString(bytes));
        _session.RunUntil(() => invalidClient.Receive() == null && !invalidClient.Connection.IsOpen, seconds: 1);

        validClient.Connection.Send(CSMsgId.CsEnterLevel, new EnterLevelReqNet { BattleUid = battle.BattleUid, Token = battle.Token });
        var level = validClient.WaitFor<EnterLevelRspNet>(CSMsgId.ScEnterLevel);
        Assert.Equal((2, 1, 0L), (level.SyncMode, level.RecordMode, level.KcpInfo.KcpUid));
    }

    [Fact]
    public void CommandLineSelectsRemoteOrLocalServer()
    {
        Assert.Throws<FormatException>(() => CommandLineOptions.Parse(["--server", "host:1", "--port", "2"]));
        Assert.Throws<FormatException>(() => CommandLineOptions.Parse(["--server", "host"]));
        Assert.Throws<FormatException>(() => CommandLineOptions.Parse(["--port", "65536"]));
        Assert.False(LocalServerHost.TrySetUpServer(CommandLineOptions.Parse(["--port", _session.Server.Address.Split(':')[1]])));

        Assert.True(LocalServerHost.TrySetUpServer(CommandLineOptions.Parse(["--server", "host:1"])));
        Assert.Equal("host:1", GameUtil.ServerAddress);
        const string released = "game:8000"; // the server of a released game
        Assert.Equal(released, CommandLineOptions.Parse([], released).RemoteServerAddress);
        Assert.Equal("host:1", CommandLineOptions.Parse(["--server", "host:1"], released).RemoteServerAddress);
        Assert.Null(CommandLineOptions.Parse(["--port", "2", "--await-verdict"], released).RemoteServerAddress);

        Assets.AddSource(new FolderSource(ContentPackage.FindContentSourceFolder()!));
        Assert.True(LocalServerHost.TrySetUpServer(CommandLineOptions.Parse([])));
        using var connection = MessageSocket.Connect(GameUtil.ServerAddress);
        connection.Send(CSMsgId.CsEnterBattle, new EnterBattleReqNet { LevelId = 1001, MatchToken = "Causeway" });
        Clock.TimeScale = 0;
        byte[]? answer = null;
        _session.RunUntil(() => MainLoop.RunFrame(0.01) && (answer = connection.Receive()) != null);
        Assert.Equal(GameUtil.ServerAddress, EnterBattleRspNet.Parser.ParseFrom(PackageNet.Parser.ParseFrom(answer).Body).BattleServer.Addr);
    }
}
