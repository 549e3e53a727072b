using Frameward.LocalServer;
using Netprotocol;

namespace Frameward.App.Tests.Online;

public sealed class ServerTests : IDisposable
{
    private readonly Party _party = new();

    public void Dispose() => _party.Dispose();

    [Fact]
    public void ASetupBecomesRoomsWithMonstersDropsAndPlayersInTheirPlaces()
    {
        var files = new Dictionary<string, string>
        {
            ["Config/Server/Yard"] = """
                { "levelInfo": { "levelId": 1, "roomConfig": "Yard", "startRoomId": 2 }, "drops": { "7": [{ "id": 4 }], "30": [{ "id": 5 }] },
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
        Assert.Empty(setup.Faults);
        var info = BattleBuilder.Build(setup, 1);

        var (shop, lair) = (info.LevelInfo.RoomInfos[0].SceneInfo, info.LevelInfo.RoomInfos[1].SceneInfo);
        Assert.Equal((BattleSceneType.Npc, 8, BattleSceneType.Boss, 9), (shop.SceneType, shop.NpcList[0].Id, lair.SceneType, lair.BossList[0].Id));
        var (monsters, crate) = (lair.BossList[0].EntityList[0].MonsterGroupList[0].MonsterList, lair.BossList[0].EntityList[1].DestructInfo);
        Assert.Equal([7, 8], monsters.Select(monster => monster.ConfigId));
        Assert.Equal([(monsters[0].BaseInfo.Uid, 4), (crate.BaseInfo.Uid, 5)], info.DropList.Select(drop => (drop.Uid, drop.Drops[0].Id)));
        var robot = info.PlayerList[1];
        Assert.Equal((1, 1, 10002ul, 10002ul), (robot.Seat, robot.Camp, robot.RoleBaseInfo.RoleId, robot.EntityBaseInfo.Uid));
        Assert.Equal(new MapPosInfo { X = 11_500, Z = -2000, Dir = 270_000 }, robot.EntityBaseInfo.PosInfo);
    }

    [Theory]
    [InlineData("Blade", "Ren")]
    [InlineData("Lamplighter", "Isa 2")]
    public void EachHumanHasTheHeroThatHeChoseAndANameOfHisOwnAndWaitsForOneOfTheSameVersion(string hero, string name)
    {
        using Caller first = new(_party), other = new(_party), second = new(_party);
        first.Enter("CausewayDuo:Lamplighter:1.0");
        long later = _party.NowMs + 12_000;
        _party.Until(() => _party.NowMs > later);
        Assert.Equal(0, first.Await<LoadingLevelRspNet>(CSMsgId.ScLoadingLevel).Progress);
        Assert.Equal(0ul, other.Book("CausewayDuo:Blade:1.1").Token);
        second.Enter($"CausewayDuo:{hero}:1.0");
        foreach (var caller in (Caller[])[first, second])
        {
            caller.Load();
            Assert.Equal(["Isa", name], caller.Level.BattleInfo.PlayerList.Select(player => player.RoleBaseInfo.Name));
        }
        Assert.Contains("\"1.0\"", Assert.Single(_party.ServerLog).Text);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void WhoseGameEndsBeforeTheFightMeetsHisPartnerWhenHeComesBack(bool hasLoaded)
    {
        using Caller stays = new(_party), goes = new(_party), comes = new(_party);
        goes.Enter("CausewayDuo");
        if (hasLoaded)
        {
            stays.Enter("CausewayDuo");
            goes.Load();
        }
        goes.Dispose();
        _party.Turn();
        if (!hasLoaded)
            stays.Enter("CausewayDuo");
        comes.Enter("CausewayDuo");
        Caller[] both = [stays, comes];
        Array.ForEach(both, caller => caller.Load());
        Array.ForEach(both, caller => caller.Begin());
        Assert.All(both, caller => Assert.True(caller.Await<StartFrameSyncRspNet>(CSMsgId.ScStartFrameSync).AllFinished));
        Assert.Single(_party.Server.Battles);
    }

    [Fact]
    public void WhoFallsSilentBeforeTheFightLosesHisLink()
    {
        using Caller stays = new(_party), silent = new(_party);
        stays.Enter("CausewayDuo");
        silent.Enter("CausewayDuo");
        _party.Until(() =>
        {
            stays.Link.Send(CSMsgId.CsHeartBeat, new Int64Net());
            stays.Receive();
            silent.Receive();
            return !silent.Link.IsOpen;
        }, seconds: 16);
        Assert.True(stays.Link.IsOpen);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ItIsNeededUntilTheOthersHaveTheirAnswersOrAreGone(bool haveAllFinished)
    {
        var both = Caller.StartDuo(_party);
        Assert.False(_party.Server.OwesAnswer);
        Finish(both[0]);
        if (haveAllFinished)
            Finish(both[1]);
        Assert.True(_party.Server.OwesAnswer);
        Array.ForEach(both, caller => caller.Dispose());
        _party.Until(() => !_party.Server.OwesAnswer, seconds: haveAllFinished ? 1 : 11);

        static void Finish(Caller caller)
        {
            caller.Link.Send(CSMsgId.CsFinishBattle, new FinishBattleReqNet { FinishType = FinishType.Win });
            caller.Await<FinishBattleRspNet>(CSMsgId.ScFinishBattle);
        }
    }

    [Fact]
    public void ItRelaysInOrderWithTheSeatWhatAClientMaySayAndNothingElse()
    {
        var both = Caller.StartDuo(_party);
        FrameSyncCmd[] forbidden =
        [
            new BattlePauseFrame(), new PlayerLeaveFrame(), new SystemAddBuffFrame(), new FinishBattleFrame(), new CheckSumFrame { FrameIndex = 1 },
            new CustomMsgFrame { MsgType = FRAME_CUSTOM_TYPE.KillAllMonster }, new CustomMsgFrame { Args = new string('x', 40_000) },
        ];
        Array.ForEach(forbidden, both[1].Command);
        // Together they are too much for one frame.
        for (int i = 0; i < 6; i++)
            both[1].Command(new CustomMsgFrame { Args = i + new string('x', 9000) });

        var relayed = new List<FrameSyncPackage>();
        for (uint id = 1; relayed.Count < 6; id++)
        {
            both[1].Receive();
            var frame = both[0].Await<FrameSyncRspNet>(CSMsgId.ScFrameSync);
            Assert.Equal(id, frame.Id);
            Assert.True(id < 100);
            relayed.AddRange(frame.Package);
        }
        Assert.Equal("012345", string.Concat(relayed.Select(command => FrameSyncSendCustomMsg.Parser.ParseFrom(command.Body).Args[0])));
        Assert.All(relayed, command => Assert.Equal(1u, command.SeatPos));
        Assert.Equal(2, _party.ServerLog.Count);
    }

    [Theory]
    [InlineData("01002000")] // a frame above 2 MiB
    [InlineData("FFFFFFFF")]
    [InlineData("01000000" + "FF")] // no envelope
    [InlineData("06000000" + "08E907" + "1201FF")] // a heartbeat that is none
    [InlineData("09000000" + "088B27" + "1204" + "08011001")] // battle 1 with token 1
    public void NonsenseClosesItsLinkAndNoOther(string bytes)
    {
        using Caller honest = new(_party), rogue = new(_party);
        var battle = honest.Book("Causeway");
        rogue.Link.SendRaw(Convert.FromHexString(bytes));
        _party.Until(() => rogue.Receive() == null && !rogue.Link.IsOpen, seconds: 1);

        honest.Link.Send(CSMsgId.CsEnterLevel, new EnterLevelReqNet { BattleUid = battle.BattleUid, Token = battle.Token });
        var level = honest.Await<EnterLevelRspNet>(CSMsgId.ScEnterLevel);
        Assert.Equal((2, 1, 0L), (level.SyncMode, level.RecordMode, level.KcpInfo.KcpUid));
    }

    [Fact]
    public void TheSwitchesNameAServerOrAFreePort()
    {
        Assert.Throws<FormatException>(() => Switches.Read(["--server", "host:1", "--port", "2"]));
        Assert.Throws<FormatException>(() => Switches.Read(["--server", "host"]));
        Assert.Throws<FormatException>(() => Switches.Read(["--port", "65536"]));
        Assert.False(ServerHost.Begin(Switches.Read(["--port", _party.Server.Address.Split(':')[1]])));

        Assert.True(ServerHost.Begin(Switches.Read(["--server", "host:1"])));
        Assert.Equal("host:1", GameUtil.ServerAddress);

        Assets.AddSource(new FolderSource(ContentPackage.FindSources()!));
        Assert.True(ServerHost.Begin(Switches.Read([])));
        using var link = FrameSocket.To(GameUtil.ServerAddress);
        link.Send(CSMsgId.CsEnterBattle, new EnterBattleReqNet { LevelId = 1001, MatchToken = "Causeway" });
        Clock.TimeScale = 0;
        byte[]? answer = null;
        _party.Until(() => MainLoop.RunFrame(0.01) && (answer = link.Receive()) != null);
        Assert.Equal(GameUtil.ServerAddress, EnterBattleRspNet.Parser.ParseFrom(PackageNet.Parser.ParseFrom(answer).Body).BattleServer.Addr);
    }
}
