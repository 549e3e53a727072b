/*
 * Tests how a battle ends by victory, defeat, time limit or surrender, and how revival offers and
 * the countdown of a defeated team delay that end. LuaTestBattle wraps an Arena and records calls
 * of the named functions; TakeRecordedCalls returns them and empties the record. Typically a hero
 * is killed up to his death event, players send commands by seat, and RunUntilFinished returns the
 * number of steps to the end. Manager, Statistics, CurrentBattle and BattleView give access to the
 * battle that was set up last. A step lasts 32 ms.
 */
using Netprotocol;
using static Frameward.Game.Tests.Battle.Flow.LuaTestBattle;

namespace Frameward.Game.Tests.Battle.Flow;

public class BattleEndAndRevivalTests
{
    private const int WardenMonsterId = 1101;

    /// <summary>
    /// Shared by many tests, which vary it using "with" and so get a copy instead of changing it.
    /// </summary>
    private static readonly ArenaSetup TwoPlayerSetup = new() { Heroes = ["Blade", "Lamplighter"] };

    [Fact]
    public void PauseDuringBlackScreenDelaysFightStart()
    {
        // The 20 paused steps do not count. The transition needs six running steps, so after five
        // it must still be in progress.
        var arena = new Arena(new ArenaSetup { ShowInitialBlackScreen = true });
        Manager.Pause(true);
        arena.RunSteps(20);
        Manager.Pause(false);
        arena.RunSteps(5);
        Assert.Equal(BATTLE_FLOW_TYPE.Transition, CurrentFlow);
        arena.RunSteps();
        Assert.Equal((BATTLE_FLOW_TYPE.Battle, true), (CurrentFlow, CurrentBattle.IsFinishBattleBlackScreen));
    }

    [Fact]
    public void GivingUpWhilePausedFinishesBattle()
    {
        var host = new LuaTestBattle(new ArenaSetup { ShowInitialBlackScreen = true }, "GiveUpBattle", "DoFinishBattle");
        // Giving up must also lift the pause: the time scale returns to 1 and the battle ends
        // without a call to resume it.
        Manager.Pause(true);
        Manager.FlowGiveUp();
        host.Arena.RunSteps(20);
        Assert.Equal((BATTLE_FLOW_TYPE.Finish, 1, "GiveUpBattle, DoFinishBattle"), (CurrentFlow, Clock.TimeScale, host.TakeRecordedCalls()));
    }

    [Fact]
    public void RequestedPauseTakesEffectAfterOneStep()
    {
        _ = new Arena();
        CurrentBattle.PauseAfterStep();
        // The update would cover ten steps, but the requested pause stops it after the first.
        BattleMain.Instance.Update(10 * Arena.StepMs);
        Assert.Equal((BATTLE_FLOW_TYPE.Pause, Arena.StepMs), (CurrentFlow, Manager.GetBattleTime()));
    }

    [Fact]
    public void DefeatAfterWinIsIgnored()
    {
        var host = new LuaTestBattle(null, "DoFinishBattle");
        // While this flag is set, the finish is held back, which gives the test time between the
        // verdict and the end of the battle.
        BattleMain.Instance.LevelData!.IsPlayedBubbletTime = true;
        Manager.ReqWinBattle();
        Manager.AllDeadLoseFight();
        host.Arena.RunSteps(3);
        var verdict = CurrentBattle.FinishBattleRspCache!;
        // The win stands although the death of the whole team was reported after it, and
        // DoFinishBattle has not been called yet.
        Assert.Equal((FinishType.Win, 4, "", true), (verdict.FinishType, verdict.ScoreType, host.TakeRecordedCalls(), Statistics.IsWinBattle()));
        // A battle accepts one verdict, and a second one throws.
        Assert.Throws<InvalidOperationException>(() => CurrentBattle.SetReceiveFinishBattleCache(new FinishBattleRspNet()));

        BattleMain.Instance.LevelData.IsPlayedBubbletTime = false;
        host.Arena.RunSteps(3);
        Assert.Equal((BATTLE_FLOW_TYPE.Finish, "DoFinishBattle"), (CurrentFlow, host.TakeRecordedCalls()));
    }

    [Fact]
    public void HeroesCannotLoseHpAfterVictory()
    {
        var host = new LuaTestBattle(TwoPlayerSetup);
        // The flag keeps the battle from finishing, so the kill and the hit both arrive after the
        // verdict.
        BattleMain.Instance.LevelData!.IsPlayedBubbletTime = true;
        Manager.ReqWinBattle();
        var hero = host.Arena.GetHero(1);
        hero.SuperKill(false, true);
        Assert.False(new TestHit(100).Apply(TestHit.CreateDummy(host.Arena, 7), hero));
        host.Arena.RunSteps(100);
        Assert.Equal((true, hero.Attr.GetMaxHp()), (hero.IsAlive(), hero.Attr.HP));
    }

    [Fact]
    public void HeroWhoDiedJustBeforeVictoryIsNotOfferedRevival()
    {
        // Three revivals are allowed, so a popup would open here if the battle were not already
        // won.
        var host = new LuaTestBattle(new ArenaSetup { ModifyLevelConfig = static level => level.maxReborn = 3 }, "SendToOpenViewWithArgs");
        BattleMain.Instance.LevelData!.IsPlayedBubbletTime = true;
        host.Arena.Hero.SuperKill(false, true);
        Manager.ReqWinBattle();
        host.Arena.RunSteps(100);
        Assert.Equal((FinishType.Win, ""), (CurrentBattle.FinishBattleRspCache!.FinishType, host.TakeRecordedCalls()));
    }

    /// <summary>
    /// Mainline loses in step 94, at 3008 ms, the first step past 3 seconds. In INSTANCE_88, two
    /// deaths at 1000 ms each leave one second, which ends in step 32.
    /// </summary>
    [Theory]
    [InlineData(BATTLE_LEVEL_TYPE.Mainline, 94)]
    [InlineData(BATTLE_LEVEL_TYPE.INSTANCE_88, 32)] // two deaths reduce the time limit by one second each
    public void BattleIsLostAtTimeLimit(BATTLE_LEVEL_TYPE type, int steps)
    {
        var host = new LuaTestBattle(new ArenaSetup
        {
            ModifyLevelConfig = level =>
            (level.levelType, level.showTime, level.limitTime) = ((int)type, 1, 3)
        });
        DataManager.GetContainer<BattleGlobalsConfig>().Global.anniversaryTime001 = 1000;
        Statistics.AccumulateDeadCount(host.Arena.Hero.GetUid(), 2);
        Assert.Equal((steps, false), (host.RunUntilFinished(), Statistics.IsWinBattle()));
        // The score adds the time lost through deaths: 1024 + 2 * 1000 = 3024, which is 3008 + 16.
        Assert.Equal(3008 + (type == BATTLE_LEVEL_TYPE.Mainline ? 0 : 16), Statistics.GetScoreRank()[0].rankValue);
    }

    [Fact]
    public void LevelIsWonIfLastEnemyIsDyingAtTimeLimit()
    {
        var host = new LuaTestBattle(CreateSetupWithEnemy(level => (level.showTime, level.limitTime) = (1, 3),
            behaviors: "{ 'enterCondition': [{ 'enterCondition': 'MonstersClean' }], 'actionList': [{ 'actionType': 'BulletTime' }] }"));
        // 85 steps are 2720 ms. The limit is passed nine steps later, while the enemy is still
        // dying, so the verdict has to wait for the body.
        host.Arena.RunSteps(85);
        Assert.Single(host.Arena.Scene.GetAllMonster()).ForceKill();
        host.Arena.RunSteps(20);
        Assert.False(Manager.IsSendFinishBattle());
        host.RunUntilFinished();
        Assert.True(Statistics.IsWinBattle());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void DefeatAtTimeLimitWaitsForDyingEnemies(bool isNextEnemyComing)
    {
        var host = new LuaTestBattle(new ArenaSetup { ModifyLevelConfig = level => (level.showTime, level.limitTime) = (1, 3) });
        var enemy = host.Arena.CreateMonster(1001, x: 8);
        host.Arena.RunSteps(85);
        // The enemy is beaten 280 ms before the limit. The next 20 steps go beyond it, yet neither
        // a verdict nor a timeout may be reported while the body remains.
        DefeatWhileLying(enemy);
        host.Arena.RunSteps(20);
        Assert.Equal((false, false), (Manager.IsSendFinishBattle(), Manager.IsBattleTimeOver()));
        if (isNextEnemyComing)
            host.Arena.CreateMonster(1001, x: 8);
        // Without another enemy, the level has some time to end the battle after the body has disappeared.
        Assert.InRange(host.RunUntilFinished(), isNextEnemyComing ? 1 : 80, isNextEnemyComing ? 3 : 200);
        Assert.False(Statistics.IsWinBattle());
    }

    /// <summary>
    /// The offer lasts 10 seconds, or 313 steps after rounding up. Without an offer the battle is
    /// already finished at the death event, so 0 steps remain. SpaceTimeVortex offers a revival
    /// even with maxReborn 0.
    /// </summary>
    [Theory]
    [InlineData(BATTLE_LEVEL_TYPE.Mainline, 3, true)]
    [InlineData(BATTLE_LEVEL_TYPE.Mainline, 0, false)]
    [InlineData(BATTLE_LEVEL_TYPE.SpaceTimeVortex, 0, true)]
    public void SinglePlayerReviveOfferLastsTenSeconds(BATTLE_LEVEL_TYPE type, int rebirths, bool isOffered)
    {
        var host = new LuaTestBattle(new ArenaSetup { ModifyLevelConfig = level => (level.levelType, level.maxReborn) = ((int)type, rebirths) },
            "SendToOpenViewWithArgs");
        host.KillHeroAndRunUntilDeathEvent(host.Arena.Hero);
        Assert.Equal(isOffered, host.TakeRecordedCalls().Contains("RevivePopView"));
        Assert.InRange(host.RunUntilFinished(), isOffered ? 313 : 0, isOffered ? 314 : 0);
    }

    [Theory]
    [InlineData(false)] // the coin cannot be used at the moment
    [InlineData(true)] // the server refuses the coin
    public void FailedAutoReviveOpensRevivePopup(bool isAsked)
    {
        var host = new LuaTestBattle(new ArenaSetup { ModifyLevelConfig = static level => level.maxReborn = 3 }, "SendToOpenViewWithArgs");
        var hero = host.Arena.Hero;
        hero.PlayerData!.IsAutoUseReborn = true;
        host.Arena.SendCommand(0, new ToggleAIFrame { IsToggle = true });
        var coin = hero.GetItem(BATTLEITEM_MAINTYPE.RebornCoin)!;
        // The lock marks a coin whose use awaits the answer of the server. With it, no popup opens
        // until that answer comes.
        coin.IsNetLock = isAsked;
        host.KillHeroAndRunUntilDeathEvent(hero);
        if (isAsked)
        {
            Assert.Equal("", host.TakeRecordedCalls());
            host.Arena.RunSteps(100);
            hero.OnReceiveUseItem(new UseItemInBattleRspNet { ConfigId = coin.ConfigId, Ret = 1 });
        }
        Assert.Contains("RevivePopView", host.TakeRecordedCalls());
        // The ten seconds start with the popup, so the 100 steps spent waiting for the server are
        // not deducted.
        Assert.InRange(host.RunUntilFinished(), 313, 314);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void RevivePopupReopensIfServerRejectsCoin(bool isSolo)
    {
        string[] heroes = isSolo ? ["Blade"] : TwoPlayerSetup.Heroes;
        var host = new LuaTestBattle(new ArenaSetup { Heroes = heroes, ModifyLevelConfig = static level => level.maxReborn = 3 }, "SendToOpenViewWithArgs", "HideView");
        var hero = host.Arena.Hero;
        host.KillHeroAndRunUntilDeathEvent(hero);
        Assert.Contains("RevivePopView", host.TakeRecordedCalls());
        // The lock stands for a request under way, so another press must neither open nor hide a
        // view. The refusal, Ret = 1, brings the popup back.
        hero.GetItem(BATTLEITEM_MAINTYPE.RebornCoin)!.IsNetLock = true;
        Manager.RebirthPlayer(hero.GetUid()); // the player has pressed the button twice
        Assert.Equal("", host.TakeRecordedCalls());
        hero.OnReceiveUseItem(new UseItemInBattleRspNet { ConfigId = hero.GetItem(BATTLEITEM_MAINTYPE.RebornCoin)!.ConfigId, Ret = 1 });
        Assert.Contains("RevivePopView", host.TakeRecordedCalls());
    }

    [Fact]
    public void DecliningRevivalLosesBattleInClearedRoom()
    {
        var host = new LuaTestBattle(new ArenaSetup { ModifyLevelConfig = static level => level.maxReborn = 3 });
        host.KillHeroAndRunUntilDeathEvent(host.Arena.Hero);
        // A cleared room must not turn the declined offer into a win. The verdict comes in the
        // next step instead of after ten seconds.
        host.Arena.Scene.SceneOver();
        Manager.CancelRebirth();
        Assert.Equal((1, false), (host.RunUntilFinished(), Statistics.IsWinBattle()));
    }

    [Fact]
    public void ReviveOfferWaitsDuringDialogue()
    {
        var host = new LuaTestBattle(new ArenaSetup { ModifyLevelConfig = static level => level.maxReborn = 3 });
        host.KillHeroAndRunUntilDeathEvent(host.Arena.Hero);
        Manager.SetTalk(true);
        // 400 steps are longer than the 313 of the offer. Since about 313 remain afterwards, its
        // countdown does not run during the dialogue.
        host.Arena.RunSteps(400);
        Manager.SetTalk(false);
        Assert.InRange(host.RunUntilFinished(), 312, 314);
    }

    [Fact]
    public void DeadTeamLosesUnlessPlayerRevivesInTime()
    {
        var host = new LuaTestBattle(TwoPlayerSetup, "TeamAllDeadCountdown");
        var (own, friend) = (host.Arena.Hero, host.Arena.GetHero(1));
        host.KillHeroAndRunUntilDeathEvent(own);
        // With a living teammate, the death moves the camera but starts no countdown.
        Assert.Equal((friend, ""), (BattleView.Followed, host.TakeRecordedCalls()));

        host.KillHeroAndRunUntilDeathEvent(friend);
        host.Arena.RunSteps(100);
        // A rebirth command needs a coin that was used before it, so this first attempt changes
        // nothing, and the one after UseItemFrame succeeds.
        host.Arena.SendCommand(0, new PlayerRebornFrame { TargetUid = own.GetUid() });
        Assert.True(own.IsDead()); // the player has not used a revive coin
        host.Arena.SendCommand(0, new UseItemFrame { ConfigId = own.GetItem(BATTLEITEM_MAINTYPE.RebornCoin)!.ConfigId });
        host.Arena.SendCommand(0, new PlayerRebornFrame { TargetUid = own.GetUid() });
        host.Arena.RunSteps(400);
        // The countdown is shown with 10 and withdrawn with 0. It would have ended the battle
        // within the 400 steps if the revival had not stopped it.
        Assert.Equal((own, "TeamAllDeadCountdown 10, TeamAllDeadCountdown 0"), (BattleView.Followed, host.TakeRecordedCalls()));

        host.KillHeroAndRunUntilDeathEvent(own);
        // After the second wipe the countdown starts anew and runs its full 320 steps, as each of
        // its ten seconds takes 32 steps. Three deaths and one revival have been counted by then.
        Assert.Equal((320, 3, 1), (host.RunUntilFinished(), Manager.GetAllDeadCount(), Manager.GetTeamRebornNum()));
    }

    [Fact]
    public void SpectatorFollowsSurvivor()
    {
        var host = new LuaTestBattle(TwoPlayerSetup with { ModifyLevelConfig = static level => level.maxReborn = 3 }, "TeamAllDeadCountdown",
            "SendToOpenViewWithArgs");
        // For a spectator, the camera stays on the survivor when the first hero returns, and
        // neither popup nor countdown may open, even when both heroes are dead.
        Manager.m_BattleEntrance = new WatchBattleEntrance();
        host.KillHeroAndRunUntilDeathEvent(host.Arena.Hero);
        Assert.Equal(host.Arena.GetHero(1), BattleView.Followed);
        host.Arena.Hero.Rebirth();
        Assert.Equal(host.Arena.GetHero(1), BattleView.Followed);
        host.Arena.RunSteps(100); // until the protection after the revival has ended
        host.KillHeroAndRunUntilDeathEvent(host.Arena.Hero);
        host.KillHeroAndRunUntilDeathEvent(host.Arena.GetHero(1));
        Assert.Equal("", host.TakeRecordedCalls());
        Manager.m_BattleEntrance = null;
    }

    [Fact]
    public void ReplayFollowsMainHeroAgainAfterRevival()
    {
        var host = new LuaTestBattle(TwoPlayerSetup);
        // Unlike the view of a spectator, a replay goes back to the main hero once he lives again.
        ClientPlayer.IsPlayRecord = true;
        host.KillHeroAndRunUntilDeathEvent(host.Arena.Hero);
        Assert.Equal(host.Arena.GetHero(1), BattleView.Followed);
        host.Arena.Hero.Rebirth();
        Assert.Equal(host.Arena.Hero, BattleView.Followed);
    }

    [Fact]
    public void SpectatorOfSinglePlayerIsNotOfferedRevival()
    {
        var host = new LuaTestBattle(new ArenaSetup { ModifyLevelConfig = static level => level.maxReborn = 3 }, "SendToOpenViewWithArgs");
        Manager.m_BattleEntrance = new WatchBattleEntrance();
        // For a player, the same settings would open the popup.
        host.KillHeroAndRunUntilDeathEvent(host.Arena.Hero);
        Assert.Equal("", host.TakeRecordedCalls());
        Manager.m_BattleEntrance = null;
    }

    [Theory]
    [InlineData(4)]
    [InlineData(null)]
    public void UsingReviveCoinExtendsPartyWipeCountdown(int? arrivesAfter)
    {
        // A countdown second takes 32 steps, since 1000 / 32 is 31 in integer division and the
        // started step counts as well.
        const int second = 1000 / Arena.StepMs + 1;
        var host = new LuaTestBattle(TwoPlayerSetup);
        BattleHero[] heroes = [host.Arena.Hero, host.Arena.GetHero(1)];
        Array.ForEach(heroes, host.KillHeroAndRunUntilDeathEvent);
        // Only 5 steps of the countdown are left when the coin is used. The battle goes on if the
        // rebirth arrives 4 seconds later; without it, the battle is lost 4 to 5 seconds after the
        // coin.
        host.Arena.RunSteps(10 * second - 5);
        host.Arena.SendCommand(1, new UseItemFrame { ConfigId = heroes[1].GetItem(BATTLEITEM_MAINTYPE.RebornCoin)!.ConfigId });
        if (arrivesAfter is { } seconds)
        {
            host.Arena.RunSteps(seconds * second);
            host.Arena.SendCommand(1, new PlayerRebornFrame { TargetUid = heroes[1].GetUid() });
            // Ten more seconds show that the countdown has been cancelled and not merely extended.
            host.Arena.RunSteps(10 * second);
            Assert.Equal(BATTLE_FLOW_TYPE.Battle, CurrentFlow);
        }
        else
        {
            Assert.InRange(host.RunUntilFinished(), 4 * second, 5 * second);
        }
    }

    [Fact]
    public void PartyWipeCountdownExtensionIsLimited()
    {
        const int second = 1000 / Arena.StepMs + 1;
        var host = new LuaTestBattle(TwoPlayerSetup);
        BattleHero[] heroes = [host.Arena.Hero, host.Arena.GetHero(1)];
        Array.ForEach(heroes, host.KillHeroAndRunUntilDeathEvent);
        int coin = heroes[1].GetItem(BATTLEITEM_MAINTYPE.RebornCoin)!.ConfigId;
        host.Arena.RunSteps(4 * second);
        // The coins are used 8 and 12 seconds after the wipe. The uid 0 revives nobody, so the
        // countdown goes on. The first coin carries it past 10 seconds, and the second must not
        // prolong it further.
        for (int i = 0; i < 2; i++)
        {
            host.Arena.RunSteps(4 * second);
            host.Arena.SendCommand(1, new UseItemFrame { ConfigId = coin });
            host.Arena.SendCommand(1, new PlayerRebornFrame { TargetUid = 0 });
        }
        Assert.InRange(host.RunUntilFinished(), 2 * second, 3 * second); // 12 of 15 seconds have passed: 10 for the countdown and 5 for its extension
    }

    [Theory]
    [InlineData(false, false)]
    [InlineData(true, false)] // the second coin is used after the first rebirth
    [InlineData(false, true)]
    [InlineData(true, true)]
    public void ConcurrentRevivalRequestsConsumeOneCoin(bool isLate, bool isForOne)
    {
        // Either both heroes are dead and compete for a single revival, or two players try to
        // revive the same hero.
        var host = new LuaTestBattle(TwoPlayerSetup with { ModifyLevelConfig = level => level.maxReborn = isForOne ? 3 : 1 }, "ShowNormalTip");
        BattleHero[] heroes = [host.Arena.Hero, host.Arena.GetHero(1)];
        Array.ForEach(isForOne ? [heroes[1]] : heroes, host.KillHeroAndRunUntilDeathEvent);
        int coin = heroes[0].GetItem(BATTLEITEM_MAINTYPE.RebornCoin)!.ConfigId;
        FrameSyncCmd[] CreateRebirthCommands(int seat) =>
            [new UseItemFrame { ConfigId = coin }, new PlayerRebornFrame { TargetUid = heroes[isForOne ? 1 : seat].GetUid() }];
        // Seat 1 completes its rebirth first in both orders. In the late one, seat 0 uses its coin
        // after that; otherwise both coins are used before either rebirth.
        var (first, second) = (CreateRebirthCommands(1), CreateRebirthCommands(0));
        (int, FrameSyncCmd)[] order = isLate
            ? [(1, first[0]), (1, first[1]), (0, second[0])]
            : [(1, first[0]), (0, second[0]), (1, first[1]), (0, second[1])];
        foreach (var (seat, command) in order)
            host.Arena.SendCommand(seat, command);
        host.Arena.RunSteps();
        // Seat 1 pays one of three coins. Seat 0 still has all three, because its attempt found
        // the limit used up or the target already alive.
        Assert.Equal([(!isForOne, 3), (false, 2)], heroes.Select(hero => (hero.IsDead(), hero.GetItem(coin)!.Count)));
        // With a limit of 3, one revival leaves 2. With a limit of 1 nothing is left, and a tip
        // says so.
        Assert.Equal(isForOne ? (2, "") : (0, "ShowNormalTip AlreadyMaxRebirth"), (Manager.GetLevelRebornLeftCount(), host.TakeRecordedCalls()));
    }

    [Fact]
    public void RefundedReviveCoinCanBeUsedOnAnotherHero()
    {
        var arena = new LuaTestBattle(new ArenaSetup
        {
            Heroes = ["Blade", "Blade", "Blade"],
            ModifyLevelConfig = static level => level.maxReborn = 3
        }).Arena;
        BattleHero[] defeated = [arena.GetHero(1), arena.GetHero(2)];
        Array.ForEach(defeated, static hero => hero.Dead(false));
        var coin = arena.Hero.GetItem(BATTLEITEM_MAINTYPE.RebornCoin)!;
        int before = coin.Count;
        coin.m_AffectTargets.Add(defeated[0]);
        arena.SendCommand(0, new UseItemFrame { ConfigId = coin.ConfigId });
        arena.SendCommand(1, new UseItemFrame { ConfigId = coin.ConfigId });
        arena.SendCommand(1, new PlayerRebornFrame { TargetUid = defeated[0].GetUid() }); // another player revives the target first
        coin.m_AffectTargets.Add(defeated[1]);
        // In this step the first coin is given back, as its target already lives. The second use
        // then revives the other hero, so one coin is gone, not two.
        arena.RunSteps();
        arena.SendCommand(0, new UseItemFrame { ConfigId = coin.ConfigId });
        arena.RunSteps();
        Assert.Equal((false, before - 1), (defeated[1].IsDead(), coin.Count));
    }

    /// <summary>
    /// Seat 0 is dead when seat 1 leaves, so nobody is left to fight. This counts as a wipe and
    /// starts the 320 steps, from the view of either player.
    /// </summary>
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void PartyWipeCountdownStartsWhenLastLivingPlayerLeaves(int ownSeat)
    {
        var host = new LuaTestBattle(TwoPlayerSetup with { LocalSeat = ownSeat });
        host.KillHeroAndRunUntilDeathEvent(host.Arena.Hero);
        BattleView.ChangeFollowTarget(host.Arena.GetHero(ownSeat));
        host.Arena.SendCommand(1, new PlayerLeaveFrame());
        Assert.Equal(320, host.RunUntilFinished());
    }

    [Fact]
    public void DeathsOfPlayersWhoHaveLeftStillCount()
    {
        var host = new LuaTestBattle(TwoPlayerSetup);
        host.KillHeroAndRunUntilDeathEvent(host.Arena.GetHero(1));
        host.Arena.SendCommand(1, new PlayerLeaveFrame());
        Assert.Equal(1, Manager.GetAllDeadCount());
    }

    [Fact]
    public void DragonConferenceRoundIsLostAtTimeLimitIfBossFromEarlierRoundReturns()
    {
        var host = new LuaTestBattle(new ArenaSetup
        {
            ModifyLevelConfig = level => (level.levelType, level.showTime) = ((int)BATTLE_LEVEL_TYPE.DragonConference, 1),
        });
        host.Arena.CreateMonster(WardenMonsterId, x: 20).ForceKill();
        CurrentBattle.ActionCountDownTimeToDo();
        host.Arena.RunSteps(100);
        Assert.True(Assert.Single(host.Arena.Scene.GetAllMonster()).IsDead()); // the bodies of bosses stay in the room
        // A dead boss from the earlier round does not make the timeout a defeat. A living one with
        // the same id does, although the body of the first is still present.
        CurrentBattle.BattleTimeOver();
        Assert.False(Manager.IsQinglongNetFinish());
        host.Arena.CreateMonster(WardenMonsterId, x: 20);
        CurrentBattle.BattleTimeOver();
        Assert.True(Manager.IsQinglongNetFinish());
    }

    /// <summary>
    /// The boss decides the round: a living guard does not prevent success, nor does a boss who is
    /// still lying without HP. While the boss lives the result is 0, whether or not the hero has
    /// died.
    /// </summary>
    [Theory]
    [InlineData("none", 0)]
    [InlineData("boss", 1)]
    [InlineData("boss", 1, true)]
    [InlineData("boss, but not the guard", 1)]
    [InlineData("boss on the ground", 1)] // the boss has no HP left but is not dead yet
    [InlineData("boss on the ground, but not the guard", 1)]
    [InlineData("hero", 0)]
    public void DefeatingBossWinsDragonConferenceRound(string defeated, int success, bool isGivingUp = false)
    {
        var host = new LuaTestBattle(CreateSetupWithEnemy(level => (level.levelType, level.showTime) = ((int)BATTLE_LEVEL_TYPE.DragonConference, 1)));
        host.Arena.RunSteps(10);
        CurrentBattle.ActionCountDownTimeToDo();
        var bossMonster = Assert.Single(host.Arena.Scene.GetAllMonster());
        // The countdown is set to one step, which RunSteps uses up below, so the kill before it
        // falls into the countdown.
        BTimerManager.Instance.CountDountWaitTime = Arena.StepMs;
        host.Arena.Hero.ForceKill();
        Assert.True(host.Arena.Hero.IsAlive()); // heroes lose no HP during the countdown, even if the boss is already there
        host.Arena.RunSteps();
        // Matches both cases that name the guard, an extra monster who stays alive.
        if (defeated.EndsWith("guard"))
            host.Arena.CreateMonster(1001, x: 20);
        if (defeated == "hero")
            host.KillHeroAndRunUntilDeathEvent(host.Arena.Hero);
        if (defeated == "boss")
        {
            bossMonster.SuperKill(false, true);
            host.Arena.RunSteps();
            host.Arena.Hero.ForceKill();
            Assert.True(host.Arena.Hero.IsAlive()); // heroes lose no HP between rounds
        }
        if (defeated == "boss, but not the guard")
            bossMonster.ForceKill();
        if (defeated.StartsWith("boss on the ground"))
            DefeatWhileLying(bossMonster);
        CurrentBattle.BattleTimeOver();

        Assert.Equal((success, success == 0), (Manager.GetDragonConferenceResult()![0], Manager.IsQinglongNetFinish()));
        Assert.Equal(success == 0, Statistics.IsWinBattle());

        // The first result stays.
        Manager.ReqFinishBattle(isGivingUp ? BATTLE_FINISHTYPE.GiveUp : BATTLE_FINISHTYPE.Win);
        host.Arena.Hero.SuperKill(false, true);
        host.Arena.RunSteps(100);
        // Giving up afterwards turns 1 into 0. Neither a later win request nor the death of the
        // hero changes the result.
        Assert.Equal(isGivingUp ? 0 : success, Manager.GetDragonConferenceResult()![0]);
    }

    /// <summary>Returns the setup of a level with a single enemy, which comes from a spawn point.</summary>
    private static ArenaSetup CreateSetupWithEnemy(Action<LevelConfig> modifyLevelConfig, string behaviors = "")
    {
        // The id 7 links the entity in the scene file with its entry in the battle info. Their two
        // waves match by position: the first is empty, and the second holds this enemy.
        var enemy = new MonsterGroupInfo { MonsterList = { new MonsterInfo { ConfigId = 1001, BaseInfo = new EntityBaseInfo { Uid = 70 } } } };
        return new ArenaSetup
        {
            ModifyLevelConfig = modifyLevelConfig,
            Files = new MemorySource
            {
                ["Config/LevelScene/Arena.json"] = $$"""
                    {
                      "PrefabPath": "Scene/Arena", "XSize": [0, 30], "YSize": [5, -5],
                      "PhaseGroups": [{ "Phases": [{ "entityIds": [7], "behaviors": [{{behaviors}}] }] }],
                      "Entitys": [{ "Globalid": 7, "Type": 1, "Position": [25, 0, 0], "IsDisabledAIOnCreat": true, "Waves": [{}, { "Groups": [{ "ID": 1 }] }] }]
                    }
                    """,
            },
            ModifyBattleInfo = info => info.LevelInfo.RoomInfos[0].SceneInfo.NormalList[0].EntityList.Add(
                new BattleEntityInfo { Id = 7, MonsterGroupList = { new MonsterGroupInfo(), enemy } }),
        };
    }
}
