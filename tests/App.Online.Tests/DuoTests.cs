using Google.Protobuf;
using Netprotocol;

namespace Frameward.App.Tests.Online;

/// <summary>Two players on a bad network, the second with half the frame rate.</summary>
public sealed class DuoTests : IDisposable
{
    private const string Duo = "CausewayDuo";
    private const int PlaySeconds = 600;

    private readonly Party _party = new(new()
    {
        ["Config/Server/GateDuo"] = SampleFiles.Read("Config/Server/CausewayDuo")!.Replace("\"startRoomId\": 10001", "\"startRoomId\": 10003"),
    });
    private readonly Client _first, _second;

    public DuoTests()
    {
        (_first, _second) = (_party.Join(), _party.Join());
        _second.TurnsPerFrame = 2;
        foreach (var wire in (Wire[])[_first.Wire, _second.Wire])
            (wire.Loss, wire.JitterMs) = (0.1, 80);
    }

    public void Dispose() => _party.Dispose();

    [Fact]
    public void TheyStayInStepThroughLostLinksAndNoResultIsLost()
    {
        _party.Start(Duo, _first, _second);
        WalkAbout();

        _second.Wire.HoldsNewLinks = true;
        _second.Wire.Loss = 1;
        _second.Wire.CutBattleLink();
        _first.Walk(0, 1);
        _party.Steps(100, _first);
        (_second.Wire.HoldsNewLinks, _second.Wire.Loss) = (false, 0.1);
        WalkAbout();

        _first.Wire.RefusesDatagrams = true;
        _party.Steps(100, _second);
        _first.Wire.RefusesDatagrams = false;
        WalkAbout();
        Assert.InRange(_first.Wire.Requests.Count(id => id == CSMsgId.CsReconnectBattle), 2, 5);

        // Sessions that ended took their last checksums with them, and so does the finish.
        var battle = _party.Battle;
        Assert.Null(battle.Checksums.FirstDifference);
        Assert.InRange(battle.Checksums.Compared, (int)_first.Step - 250, int.MaxValue);
        Assert.Equal(FirstFrames(_first), FirstFrames(_second));

        _first.Wire.CutBattleLink();
        foreach (var client in (Client[])[_first, _second])
            client.Do(() => NetLogicBattle.Instance.C2S_FinishBattle(BATTLE_FINISHTYPE.Win));
        _party.Until(() => battle.Results.Count == 2);
        Assert.All(battle.Results.Values, result => Assert.Equal((battle.Uid, FinishType.Win), (result.BattleUid, result.FinishType)));
        Assert.All(_first.Errors.Concat(_second.Errors), error => Assert.Matches("^UDP connect fail:|- Disconnect", error));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void TheyWinTheCausewayByAutoFightWithEqualChecksumsInEveryStep(bool losesLinks)
    {
        Client[] both = [_first, _second];
        _party.Start(Duo, both);
        _party.Until(() => both.All(client => Flow(client) == "Battle"));
        foreach (var client in both)
        {
            client.Do(() => ((ScriptHost)ApplicationHost.Instance!).GetLua()!.DoString("CsharpBridge.PickUpItem = note"));
            client.Do(() => BattleManager.Instance.SetAutoFight(true));
        }
        var battle = _party.Battle;

        if (losesLinks)
        {
            _party.Steps(150, both);
            _second.Wire.CutBattleLink();
            _party.Steps(300, both);
            _first.Wire.RefusesDatagrams = true;
            _party.Steps(60, _second);
            _first.Wire.RefusesDatagrams = false;
            PlayUntil(() => _first.Ask(() => BattleMain.Instance.BattleScene!.GetAllMonster().Exists(IsNearlyBeatenBoss)));
            _first.Wire.CutBattleLink();
        }
        PlayUntil(() => battle.Results.Count == 2 && both.All(client => Flow(client) == "Finish"));

        Assert.All(battle.Results.Values, result => Assert.Equal(FinishType.Win, result.FinishType));
        Assert.Null(battle.Checksums.FirstDifference);
        var (step, checksum) = Finish(_first);
        Assert.Equal((step, checksum), Finish(_second));
        Assert.InRange(battle.Checksums.Compared, (int)step - (losesLinks ? 250 : 50), int.MaxValue); // ended sessions take some with them

        // The slow motion at the end holds up the display, but not the battle.
        _party.Until(() => both.All(client => client.Ask(() => Clock.TimeScale == 1)));
        long later = _party.NowMs + 2400;
        _party.Until(() => _party.NowMs >= later);
        foreach (var client in both)
        {
            string found = client.Ask(() => ((ScriptHost)ApplicationHost.Instance!).Notes());
            var counted = battle.Results[client == _first ? 0 : 1].DeathEntityList;
            var left = battle.Info.DropList.Where(listed => counted.Contains(listed.Uid)).SelectMany(listed => listed.Drops);
            Assert.Equal(left.Select(drop => $"{drop.Type} {drop.Id} {drop.Count}").Order(), found.Split(", ").Order());
        }
        Assert.All(_first.Errors.Concat(_second.Errors), error => Assert.Matches("^UDP connect fail:|- Disconnect", error));
    }

    [Theory]
    [InlineData(CSMsgId.ScHeartBeat)] // the first comes as the loading begins
    [InlineData(CSMsgId.ScEndLoading)]
    [InlineData(CSMsgId.ScReconnectBattle)]
    public void ALinkThatBreaksWithAnAnswerOnItCostsNobodyTheStart(CSMsgId answer)
    {
        bool isLost = false;
        _second.Wire.Tamper = message =>
        {
            bool isFirstCut = answer == CSMsgId.ScReconnectBattle && !_second.Wire.Requests.Contains(CSMsgId.CsReconnectBattle)
                && message.Id == (int)CSMsgId.ScEndLoading;
            if (!isFirstCut && (isLost || message.Id != (int)answer))
                return message;
            isLost = !isFirstCut;
            _second.Wire.CutBattleLink();
            return null;
        };
        _party.Start(Duo, _first, _second);
        WalkAbout();
        Assert.True(isLost);
        Assert.Null(_party.Battle.Checksums.FirstDifference);
    }

    [Fact]
    public void TheWardenWakesAlsoWhenOnePlayerHasReadItsWordsBeforeTheOtherComesToThem()
    {
        Client[] both = [_first, _second];
        _party.Start("GateDuo", both);
        _second.Wire.Loss = 1;
        _party.Until(() => Flow(_first) == "Talking");
        _party.Steps(30, _first);
        _first.Do(() => BattleManager.Instance.FinishDialog(1));
        _party.Until(() => Flow(_first) == "Battle");
        Assert.NotEqual("Battle", Flow(_second));
        _second.Wire.Loss = 0;
        _party.Steps(150, both);
        Assert.All(both, client => Assert.True(client.Ask(() => Assert.Single(BattleMain.Instance.BattleScene!.GetAllMonster()).AIEnable)));
        Assert.Null(_party.Battle.Checksums.FirstDifference);
    }

    [Fact]
    public void AStickThatIsMovedWhileTheLinkIsLostCountsAfterwards()
    {
        _party.Start(Duo, _first, _second);
        foreach (int way in (int[])[1, 0])
        {
            (_first.Wire.HoldsNewLinks, _first.Wire.Loss) = (true, 1);
            _first.Wire.CutBattleLink();
            _party.Steps(5, _second);
            _first.Walk(way, 0);
            _party.Steps(30, _second);
            (_first.Wire.HoldsNewLinks, _first.Wire.Loss) = (false, 0.1);
            _party.Until(() => _second.Ask(() => BattlePlayerManager.Instance.GetPlayerBySeat(0)!.Hero!.IsWillMove()) == (way == 1), seconds: 10);
        }
    }

    [Fact]
    public void AnItemCountsOnceWhereverTheLinkBreaksOnItsWayToTheServerAndBack()
    {
        const int tea = 1, uses = 4;
        _party.Start(Duo, _first, _second);
        int before = _first.Ask(() => BattleMain.Instance.BattleScene!.MainActor!.GetItem(tea)!.Count);
        for (int use = 0; use < uses; use++)
        {
            _first.Do(() => FrameSyncMgr.Instance.SendFrameCommand(new UseItemFrame { ConfigId = tea, Count = 1 }));
            for (int turns = 4 * use; turns > 0; turns--)
                _party.Turn();
            _first.Wire.Loss = 1;
            _first.Wire.CutBattleLink();
            _party.Steps(5, _second);
            _first.Wire.Loss = 0.1;
            _party.Steps(60, _first, _second);
        }
        foreach (var client in (Client[])[_first, _second])
            Assert.Equal(before - uses, client.Ask(() => BattlePlayerManager.Instance.GetPlayerBySeat(0)!.Hero!.GetItem(tea)!.Count));
    }

    [Fact]
    public void AHeldStickIsToldOnceOverASlowLinkAndAgainWhenTheServerHasDroppedThat()
    {
        const int chaos = 1015;
        _party.Start(Duo, _first, _second);
        _party.Until(() => Flow(_first) == "Battle");
        _first.Walk(1, 0);
        _party.Until(() => Faces(1));
        var confusion = new FrameSyncAddBuffNet { BuffList = { new BattleBuffInfo { AttachType = 1, BuffId = chaos, Count = 1 } } };
        _party.Battle.Relay(new FrameSyncPackage { Id = Netprotocol.FRAMESYNC_CMD_ID.SystemAddBuff, Body = confusion.ToByteString() });
        _party.Until(() => Faces(-1));
        _party.Until(() => Faces(1));
        Assert.Equal(3, Moves());

        // Nothing else of him may be on its way now, nor come back later: the next sign of life is due in ten seconds.
        (_first.Wire.Loss, _first.Wire.JitterMs) = (0, 0);
        _first.Do(() => BattleUdpNetwork.Instance.KeepAliveAtOnce());
        _party.Steps(30, _first);
        _first.Do(() =>
        {
            // Together they leave no room for the shortest command.
            foreach (int length in (int[])[16_000, 16_000, 16_000, 16_000, 1000, 500, 250, 120, 60, 30, 10, 10])
                FrameSyncMgr.Instance.SendFrameCommand(new CustomMsgFrame { MsgType = FRAME_CUSTOM_TYPE.UdpKeepAlive, Args = new string('x', length) });
        });
        _first.Frame(0.002);
        _first.Walk(0, 0);
        _first.Do(() => FrameSyncMgr.Instance.SendFrameCommand(new CustomMsgFrame { MsgType = FRAME_CUSTOM_TYPE.KillAllMonster }));
        // The server's time stands still until it has heard all that: each frame would make room.
        Assert.True(SpinWait.SpinUntil(() =>
        {
            _first.Wire.Carry(_party.NowMs);
            _party.Server.Poll(_party.NowMs);
            return _party.ServerLog.Exists(line => line.Text.Contains("may not give"));
        }, 10_000));
        long dropped = _party.NowMs;
        _party.Until(() => !_second.Ask(() => Walker().IsWillMove()), seconds: 8);
        Assert.InRange(_party.NowMs - dropped, 4900, 6000);

        static BattleHero Walker() => BattlePlayerManager.Instance.GetPlayerBySeat(0)!.Hero!;

        bool Faces(int side) => _second.Ask(() => Walker().IsWillMove() && Walker().GetFaceDirection() == side);

        int Moves() => _second.Ask(() => FrameSyncMgr.Instance.GetServerFrameList.SelectMany(frame => frame.Package)
            .Count(command => command.Id == Netprotocol.FRAMESYNC_CMD_ID.Move));
    }

    [Fact]
    public void AButtonThatIsLetGoWhileTheLinkIsLostIsNotHeldForEver()
    {
        _party.Start(Duo, _first, _second);
        _party.Until(() => Flow(_first) == "Battle");
        _first.Do(() => BattleManager.Instance.FreeSkill(SKILL_SLOT.Normal, InputStatus.Down, 0));
        _party.Until(() => IsHeld(_first) && IsHeld(_second));
        (_first.Wire.HoldsNewLinks, _first.Wire.Loss) = (true, 1);
        _first.Wire.CutBattleLink();
        _party.Steps(5, _second);
        _first.Do(() => BattleManager.Instance.FreeSkill(SKILL_SLOT.Normal, InputStatus.Up, 0));
        _party.Steps(30, _second);
        (_first.Wire.HoldsNewLinks, _first.Wire.Loss) = (false, 0.1);
        _party.Until(() => !IsHeld(_second), seconds: 10);
    }

    [Fact]
    public void AReleaseWhoseEchoWasOnALostLinkIsNotToldAgain()
    {
        (_first.Wire.Loss, _first.Wire.JitterMs) = (0, 0);
        _party.Start(Duo, _first, _second);
        _party.Until(() => Flow(_first) == "Battle");
        _first.Do(() => BattleManager.Instance.FreeSkill(SKILL_SLOT.Normal, InputStatus.Down, 0));
        _party.Until(() => IsHeld(_first) && IsHeld(_second));
        _first.Do(() => BattleManager.Instance.FreeSkill(SKILL_SLOT.Normal, InputStatus.Up, 0));
        _party.Turn();
        _first.Wire.Loss = 1;
        _party.Until(() => !IsHeld(_second), seconds: 2);
        Assert.True(IsHeld(_first));

        _first.Wire.CutBattleLink();
        _party.Until(() => _first.Wire.Requests.Contains(CSMsgId.CsReconnectBattle));
        _first.Wire.Loss = 0;
        _party.Until(() => !IsHeld(_first));
        _party.Steps(30, _first, _second);
        Assert.Equal(1, _second.Ask(() => FrameSyncMgr.Instance.GetServerFrameList.SelectMany(frame => frame.Package).Count(IsRelease)));

        static bool IsRelease(FrameSyncPackage command) =>
            command.Id == Netprotocol.FRAMESYNC_CMD_ID.FreeSkill && FrameSyncFreeSkillNet.Parser.ParseFrom(command.Body).Action == (int)FREE_SKILL_ACTION.Up;
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void WhoGivesUpOrStaysAwayLeavesAndTheOtherPlaysOn(bool givesUp)
    {
        _party.Start(Duo, _first, _second);
        long left = _party.NowMs;
        _second.Wire.HoldsNewLinks = true;
        if (givesUp)
            _second.Do(() => NetLogicBattle.Instance.C2S_FinishBattle(BATTLE_FINISHTYPE.GiveUp));
        else
            _second.Wire.CutBattleLink();

        _party.Until(() => _first.Ask(() => BattlePlayerManager.Instance.GetPlayerCount()) == 1);
        Assert.InRange(_party.NowMs - left, givesUp ? 0 : 10_000, givesUp ? 2000 : 12_000);
        _party.Steps(30, _first);
        Assert.Empty(_first.Errors);
    }

    [Fact]
    public void ThePauseOfTheServerHoldsBothForAsLongAsItLikes()
    {
        _party.Start(Duo, _first, _second);
        _party.Until(() => ((Client[])[_first, _second]).All(client => Flow(client) == "Battle"));
        foreach (int pause in (int[])[1, 0])
        {
            _party.Battle.Relay(new BattlePauseFrame { IsPaused = pause == 1 }.ToPackage(0, 0));
            _party.Until(() => Flow(_first) == "Pause" == (pause == 1) && Flow(_second) == Flow(_first));
            var (step, later) = (_first.Step, _party.NowMs + 15_000 * pause);
            _party.Until(() => _party.NowMs >= later);
            Assert.Equal(step, _first.Step);
        }
        _party.Steps(500, _first, _second); // they hurry through the frames that came meanwhile
        WalkAbout();
        Assert.Null(_party.Battle.Checksums.FirstDifference);
    }

    [Fact]
    public void TheServerNamesTheStepAfterWhichTheyDiffer()
    {
        _party.Start(Duo, _first, _second);
        uint step = _second.Step;
        _second.Do(() => BattleMain.Instance.BattleScene!.MainActor!.Attr.SetHp(7));
        _party.Steps(60, _first, _second);
        Assert.Equal(step + 1, _party.Battle.Checksums.FirstDifference);
    }

    private static bool IsHeld(Client client) =>
        client.Ask(() => BattlePlayerManager.Instance.GetPlayerBySeat(0)!.Hero!.GetComboSkill((int)SKILL_SLOT.Normal)!.IsPressing);

    private static string Flow(Client client) => client.Ask(() => BattleMain.Instance.Battle!.GetBattleFlow().ToString());

    private static bool IsNearlyBeatenBoss(BattleMonster monster) => monster.monsterType == MONSTER_TYPE.Boss && monster.Attr.HP < monster.Attr.GetMaxHp() / 20;

    private static (uint Step, string? Checksum) Finish(Client client) =>
        client.Ask(() => (FrameSyncMgr.Instance.FinishFrame!.Value, (string?)FrameSyncMgr.Instance.FinishChecksum));

    private static FrameSyncRspNet[] FirstFrames(Client client) => client.Ask(() => FrameSyncMgr.Instance.GetServerFrameList.Take(400).ToArray());

    /// <summary>Both walk there and half the way back; each must see the other do it.</summary>
    private void WalkAbout()
    {
        const int nearGate = -28_000;
        _party.Steps(30, _first, _second);
        var before = (_second.PlaceOf(0), _first.PlaceOf(1));
        int way = Math.Max(before.Item1.X, before.Item2.X) > nearGate ? -1 : 1;
        // Monsters may hold a hero for a while.
        _party.Until(() =>
        {
            _first.Walk(way, 0);
            _second.Walk(way, 0);
            return way * (_second.PlaceOf(0).X - before.Item1.X) > 10_000 && way * (_first.PlaceOf(1).X - before.Item2.X) > 10_000;
        }, seconds: 20);
        foreach (var (x, steps) in ((float, int)[])[(-way, 10), (0, 30)])
        {
            _first.Walk(x, 0);
            _second.Walk(x, 0);
            _party.Steps(steps, _first, _second);
        }
    }

    /// <summary>The first player clicks dialogues away, which ends them for both.</summary>
    private void PlayUntil(Func<bool> holds) => _party.Until(() =>
    {
        if (Flow(_first) == "Talking")
            _first.Do(() => BattleManager.Instance.FinishDialog(1));
        return holds();
    }, PlaySeconds);
}
