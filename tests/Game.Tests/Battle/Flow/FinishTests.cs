using Netprotocol;
using static Frameward.Game.Tests.Battle.Flow.Host;

namespace Frameward.Game.Tests.Battle.Flow;

public class FinishTests
{
    private static readonly ArenaSetup Duo = new() { Heroes = ["Blade", "Lamplighter"] };

    [Fact]
    public void TheFightBeginsAfterAThirdOfTheBlackScreenAndAPauseDoesNotHastenIt()
    {
        var arena = new Arena(new ArenaSetup { ShowsOpening = true });
        Manager.Pause(true);
        arena.Steps(20);
        Manager.Pause(false);
        arena.Steps(5);
        Assert.Equal(BATTLE_FLOW_TYPE.Transition, FlowNow);
        arena.Steps();
        Assert.Equal((BATTLE_FLOW_TYPE.Battle, true), (FlowNow, Mode.IsFinishBattleBlackScreen));
    }

    [Fact]
    public void ABattleGivenUpBehindItsBlackScreenAndInAPauseStaysFinished()
    {
        var host = new Host(new ArenaSetup { ShowsOpening = true }, "GiveUpBattle", "DoFinishBattle");
        Manager.Pause(true);
        Manager.FlowGiveUp();
        host.Arena.Steps(20);
        Assert.Equal((BATTLE_FLOW_TYPE.Finish, 1, "GiveUpBattle, DoFinishBattle"), (FlowNow, Clock.TimeScale, host.Told()));
    }

    [Fact]
    public void ALevelsPauseEndsTheFrameWithItsStep()
    {
        _ = new Arena();
        Mode.PauseAfterStep();
        BattleMain.Instance.Update(10 * Arena.Step);
        Assert.Equal((BATTLE_FLOW_TYPE.Pause, Arena.Step), (FlowNow, Manager.GetBattleTime()));
    }

    [Fact]
    public void TheFirstRequestCountsAndAWinWaitsForTheSlowMotion()
    {
        var host = new Host(null, "DoFinishBattle");
        BattleMain.Instance.LevelData!.IsPlayedBubbletTime = true;
        Manager.ReqWinBattle();
        Manager.AllDeadLoseFight();
        host.Arena.Steps(3);
        var verdict = Mode.FinishBattleRspCache!;
        Assert.Equal((FinishType.Win, 4, "", true), (verdict.FinishType, verdict.ScoreType, host.Told(), Statistics.IsWinBattle()));
        Assert.Throws<InvalidOperationException>(() => Mode.SetReceiveFinishBattleCache(new FinishBattleRspNet()));

        BattleMain.Instance.LevelData.IsPlayedBubbletTime = false;
        host.Arena.Steps(3);
        Assert.Equal((BATTLE_FLOW_TYPE.Finish, "DoFinishBattle"), (FlowNow, host.Told()));
    }

    [Theory]
    [InlineData(BATTLE_LEVEL_TYPE.Mainline, 94)]
    [InlineData(BATTLE_LEVEL_TYPE.INSTANCE_88, 32)] // two deaths have cost a second each
    public void TheTimeLimitLosesTheBattle(BATTLE_LEVEL_TYPE type, int steps)
    {
        var host = new Host(new ArenaSetup { ChangeLevel = level => (level.levelType, level.showTime, level.limitTime) = ((int)type, 1, 3) });
        DataManager.GetContainer<BattleGlobalsConfig>().Global.anniversaryTime001 = 1000;
        Statistics.AccumulateDeadCount(host.Arena.Hero.GetUid(), 2);
        Assert.Equal((steps, false), (host.StepsToFinish(), Statistics.IsWinBattle()));
        Assert.Equal(3008 + (type == BATTLE_LEVEL_TYPE.Mainline ? 0 : 16), Statistics.GetScoreRank()[0].rankValue);
    }

    [Theory]
    [InlineData(BATTLE_LEVEL_TYPE.Mainline, 3, true)]
    [InlineData(BATTLE_LEVEL_TYPE.Mainline, 0, false)]
    [InlineData(BATTLE_LEVEL_TYPE.SpaceTimeVortex, 0, true)]
    public void ALonePlayerHasTenSecondsToComeBackWhereItMay(BATTLE_LEVEL_TYPE type, int rebirths, bool isOffered)
    {
        var host = new Host(new ArenaSetup { ChangeLevel = level => (level.levelType, level.maxReborn) = ((int)type, rebirths) }, "SendToOpenViewWithArgs");
        host.Fell(host.Arena.Hero);
        Assert.Equal(isOffered, host.Told().Contains("RevivePopView"));
        Assert.InRange(host.StepsToFinish(), isOffered ? 313 : 0, isOffered ? 314 : 0);
    }

    [Theory]
    [InlineData(false)] // the coin cannot be used now
    [InlineData(true)] // the server is asked, and refuses
    public void WhoCannotReviveByItselfIsAsked(bool isAsked)
    {
        var host = new Host(new ArenaSetup { ChangeLevel = static level => level.maxReborn = 3 }, "SendToOpenViewWithArgs");
        var hero = host.Arena.Hero;
        hero.PlayerData!.IsAutoUseReborn = true;
        host.Arena.Command(0, new ToggleAIFrame { IsToggle = true });
        var coin = hero.GetItem(BATTLEITEM_MAINTYPE.RebornCoin)!;
        coin.IsNetLock = isAsked;
        host.Fell(hero);
        if (isAsked)
        {
            Assert.Equal("", host.Told());
            host.Arena.Steps(100);
            hero.OnReceiveUseItem(new UseItemInBattleRspNet { ConfigId = coin.ConfigId, Ret = 1 });
        }
        Assert.Contains("RevivePopView", host.Told());
        Assert.InRange(host.StepsToFinish(), 313, 314);
    }

    [Fact]
    public void WhoseCoinIsRefusedInATeamIsAskedAgain()
    {
        var host = new Host(Duo with { ChangeLevel = static level => level.maxReborn = 3 }, "SendToOpenViewWithArgs");
        var hero = host.Arena.Hero;
        host.Fell(hero);
        Assert.Contains("RevivePopView", host.Told());
        hero.OnReceiveUseItem(new UseItemInBattleRspNet { ConfigId = hero.GetItem(BATTLEITEM_MAINTYPE.RebornCoin)!.ConfigId, Ret = 1 });
        Assert.Contains("RevivePopView", host.Told());
    }

    [Fact]
    public void AFallenPartyLosesUnlessSomebodyComesBackInTime()
    {
        var host = new Host(Duo, "TeamAllDeadCountdown");
        var (own, friend) = (host.Arena.Hero, host.Arena.HeroAt(1));
        host.Fell(own);
        Assert.Equal((friend, ""), (BattleView.Followed, host.Told()));

        host.Fell(friend);
        host.Arena.Steps(100);
        host.Arena.Command(0, new PlayerRebornFrame { TargetUid = own.GetUid() });
        host.Arena.Steps(400);
        Assert.Equal((own, "TeamAllDeadCountdown 10, TeamAllDeadCountdown 0"), (BattleView.Followed, host.Told()));

        host.Fell(own);
        Assert.Equal((320, 3, 1), (host.StepsToFinish(), Manager.GetAllDeadCount(), Manager.GetTeamRebornNum()));
    }

    [Theory]
    [InlineData(4)]
    [InlineData(null)]
    public void TheCountDownWaitsForARebirthThatIsPaidButNotForEver(int? arrivesAfter)
    {
        const int second = 1000 / Arena.Step + 1;
        var host = new Host(Duo);
        BattleHero[] heroes = [host.Arena.Hero, host.Arena.HeroAt(1)];
        Array.ForEach(heroes, host.Fell);
        host.Arena.Steps(10 * second - 5);
        host.Arena.Command(1, new UseItemFrame { ConfigId = heroes[1].GetItem(BATTLEITEM_MAINTYPE.RebornCoin)!.ConfigId });
        if (arrivesAfter is { } seconds)
        {
            host.Arena.Steps(seconds * second);
            host.Arena.Command(1, new PlayerRebornFrame { TargetUid = heroes[1].GetUid() });
            host.Arena.Steps(10 * second);
            Assert.Equal(BATTLE_FLOW_TYPE.Battle, FlowNow);
        }
        else
        {
            Assert.InRange(host.StepsToFinish(), 4 * second, 5 * second);
        }
    }

    [Fact]
    public void RebirthsForUnknownPlayersExtendCountdownByFiveSecondsInTotal()
    {
        const int second = 1000 / Arena.Step + 1;
        var host = new Host(Duo);
        BattleHero[] heroes = [host.Arena.Hero, host.Arena.HeroAt(1)];
        Array.ForEach(heroes, host.Fell);
        int ember = heroes[1].GetItem(BATTLEITEM_MAINTYPE.RebornCoin)!.ConfigId;
        host.Arena.Steps(4 * second);
        for (int i = 0; i < 2; i++)
        {
            host.Arena.Steps(4 * second);
            host.Arena.Command(1, new UseItemFrame { ConfigId = ember });
            host.Arena.Command(1, new PlayerRebornFrame { TargetUid = 0 });
        }
        Assert.InRange(host.StepsToFinish(), 2 * second, 3 * second); // 12 of 10 + 5 seconds have passed
    }

    [Theory]
    [InlineData(false, false)]
    [InlineData(true, false)] // the second coin is used when the first has worked
    [InlineData(false, true)]
    [InlineData(true, true)]
    public void TwoWhoAskAtOnceForOneHeroOrTheLastRebirthShareItAndOnlyOnePays(bool isLate, bool isForOne)
    {
        var host = new Host(Duo with { ChangeLevel = level => level.maxReborn = isForOne ? 3 : 1 }, "ShowNormalTip");
        BattleHero[] heroes = [host.Arena.Hero, host.Arena.HeroAt(1)];
        Array.ForEach(isForOne ? [heroes[1]] : heroes, host.Fell);
        int ember = heroes[0].GetItem(BATTLEITEM_MAINTYPE.RebornCoin)!.ConfigId;
        FrameSyncCmd[] Ask(int seat) => [new UseItemFrame { ConfigId = ember }, new PlayerRebornFrame { TargetUid = heroes[isForOne ? 1 : seat].GetUid() }];
        var (first, second) = (Ask(1), Ask(0));
        (int, FrameSyncCmd)[] order = isLate
            ? [(1, first[0]), (1, first[1]), (0, second[0])]
            : [(1, first[0]), (0, second[0]), (1, first[1]), (0, second[1])];
        foreach (var (seat, command) in order)
            host.Arena.Command(seat, command);
        host.Arena.Steps();
        Assert.Equal([(!isForOne, 3), (false, 2)], heroes.Select(hero => (hero.IsDead(), hero.GetItem(ember)!.Count)));
        Assert.Equal(isForOne ? (2, "") : (0, "ShowNormalTip AlreadyMaxRebirth"), (Manager.GetLevelRebornLeftCount(), host.Told()));
    }

    [Fact]
    public void AnEmberThatComesBackLeavesTheNextOneItsTarget()
    {
        var arena = new Host(new ArenaSetup { Heroes = ["Blade", "Blade", "Blade"], ChangeLevel = static level => level.maxReborn = 3 }).Arena;
        BattleHero[] fallen = [arena.HeroAt(1), arena.HeroAt(2)];
        Array.ForEach(fallen, static hero => hero.Dead(false));
        var ember = arena.Hero.GetItem(BATTLEITEM_MAINTYPE.RebornCoin)!;
        int before = ember.Count;
        ember.m_AffectTargets.Add(fallen[0]);
        arena.Command(0, new UseItemFrame { ConfigId = ember.ConfigId });
        arena.Command(1, new PlayerRebornFrame { TargetUid = fallen[0].GetUid() }); // a friend was faster
        ember.m_AffectTargets.Add(fallen[1]);
        arena.Steps();
        arena.Command(0, new UseItemFrame { ConfigId = ember.ConfigId });
        arena.Steps();
        Assert.Equal((false, before - 1), (fallen[1].IsDead(), ember.Count));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void WhenTheLastLivingPlayerLeavesEveryClientCountsDown(int ownSeat)
    {
        var host = new Host(Duo with { Seat = ownSeat });
        host.Fell(host.Arena.Hero);
        BattleView.ChangeFollowTarget(host.Arena.HeroAt(ownSeat));
        host.Arena.Command(1, new PlayerLeaveFrame());
        Assert.Equal(320, host.StepsToFinish());
    }

    [Theory]
    [InlineData("nobody", 0)]
    [InlineData("boss", 1)]
    [InlineData("boss on the ground", 1)] // he has no HP, and is not dead yet
    [InlineData("hero", 0)]
    public void ARoundOfAConferenceIsLostByDeathOrByTime(string fallen, int success)
    {
        var boss = new MonsterGroupInfo { MonsterList = { new MonsterInfo { ConfigId = 1001, BaseInfo = new EntityBaseInfo { Uid = 70 } } } };
        var host = new Host(new ArenaSetup
        {
            ChangeLevel = level => (level.levelType, level.showTime) = ((int)BATTLE_LEVEL_TYPE.DragonConference, 1),
            Files = new MemorySource
            {
                ["Config/LevelScene/Arena.json"] = """
                    {
                      "PrefabPath": "Scene/Arena", "XSize": [0, 30], "YSize": [5, -5], "PhaseGroups": [{ "Phases": [{ "entityIds": [7] }] }],
                      "Entitys": [{ "Globalid": 7, "Type": 1, "Position": [25, 0, 0], "IsDisabledAIOnCreat": true, "Waves": [{}, { "Groups": [{ "ID": 1 }] }] }]
                    }
                    """,
            },
            Server = info => info.LevelInfo.RoomInfos[0].SceneInfo.NormalList[0].EntityList.Add(
                new BattleEntityInfo { Id = 7, MonsterGroupList = { new MonsterGroupInfo(), boss } }),
        });
        host.Arena.Steps(10);
        Mode.ActionCountDownTimeToDo();
        var champion = Assert.Single(host.Arena.Scene.GetAllMonster());
        if (fallen == "hero")
            host.Fell(host.Arena.Hero);
        if (fallen == "boss")
            champion.SuperKill(false, true);
        if (fallen == "boss on the ground")
        {
            champion.ActionStateController.EnterState(ACTION_STATE.Lying, [], false);
            champion.HpEmpty();
            Assert.True(champion.IsAlive());
        }
        Mode.BattleTimeOver();

        Assert.Equal((success, success == 0), (Manager.GetDragonConferenceResult()![0], Manager.IsQinglongNetFinish()));
        Assert.Equal(success == 0, Statistics.IsWinBattle());
    }
}
