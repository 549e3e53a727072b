/*
 * Plays whole player-versus-player battles in step-driven arenas and checks rounds, results,
 * energy, votes and bots. A test takes a setup from PvpFixture, opens an Arena or a LuaTestBattle,
 * runs until a round starts, then steers the battle with kills, commands or timeouts.
 * LuaTestBattle is used where scripted UI calls must be recorded or a hero's death awaited.
 * Manager, CurrentBattle and Statistics read global singletons, so they describe the battle that
 * is current at that moment. Values written to GlobalConfig go into shared configuration and must
 * be set before the code that reads them runs.
 */
using Netprotocol;
using Newtonsoft.Json.Linq;
using static Frameward.Game.Tests.Battle.Flow.LuaTestBattle;

namespace Frameward.Game.Tests.Battle.Flow;

public sealed class PvpTests
{
    /// <summary>
    /// With three heroes a side, a uid is 10001 plus the seat: seat 0 has 10001 and seat 3 has
    /// 10004.
    /// </summary>
    private const ulong FirstRedUid = 10001, FirstBlueUid = 10004;
    private const int MonsterSpawnerId = 301; // creates three monsters, one after another

    private static ScuffleBattle Scuffle => (ScuffleBattle)CurrentBattle;
    private static TavernBattle Tavern => (TavernBattle)CurrentBattle;
    private static BattleGlobalConfig GlobalConfig => DataManager.GetContainer<BattleGlobalsConfig>().Global;

    /// <summary>
    /// The blue hero dies in both cases. Only the local seat changes, and the result is told from
    /// that seat's side.
    /// </summary>
    [Theory]
    [InlineData(0, FinishType.Win)]
    [InlineData(1, FinishType.Failure)]
    public void DuelEndsWhenHeroDies(int seat, FinishType result)
    {
        var host = new LuaTestBattle(PvpFixture.CreateSetup("Duel") with { LocalSeat = seat });
        host.Arena.RunUntilRoundStarts();
        host.KillHeroAndRunUntilDeathEvent(host.Arena.GetBlueHero());
        Assert.Equal(result, RunUntilFinishedAndGetResult(host));
    }

    /// <summary>
    /// The HP ratio decides first: in the first row the rival lacks 1 HP, so its 9 points of damage
    /// do not help it. With equal ratios the higher damage wins, 9 against 8. If that is equal too,
    /// the duel is a tie, except in a rank match, where the local player fails.
    /// </summary>
    [Theory]
    [InlineData(0, 1, 0, 9, 20, FinishType.Win)]
    [InlineData(1, 0, 9, 0, 20, FinishType.Failure)]
    [InlineData(0, 0, 9, 8, 20, FinishType.Win)]
    [InlineData(0, 0, 9, 9, 20, FinishType.Tie)]
    [InlineData(0, 0, 9, 9, (int)BATTLE_LEVEL_TYPE.RankMatch, FinishType.Failure)]
    public void TimedOutDuelIsDecidedByHpRatioThenDamage(int lost, int rivalLost, int dealt, int rivalDealt, int levelType, FinishType result)
    {
        var host = new LuaTestBattle(PvpFixture.CreateSetup("Duel") with
        {
            ModifyLevelConfig = level =>
            (level.limitTime, level.levelType) = (5, levelType)
        });
        var (own, rival) = (host.Arena.GetRedHero(), host.Arena.GetBlueHero());
        host.Arena.RunSteps(5000 / Arena.StepMs); // wait first, because HP regenerates over time
        own.Attr.SetHp(own.Attr.GetMaxHp() - lost); // the hero has much more maximum HP than its opponent
        rival.Attr.SetHp(rival.Attr.GetMaxHp() - rivalLost);
        // Damage is entered in the statistics only, so the HP ratios set above stay as they are.
        Statistics.AccumulateHurtAmount(own.GetUid(), dealt);
        Statistics.AccumulateHurtAmount(rival.GetUid(), rivalDealt);
        Assert.Equal(result, RunUntilFinishedAndGetResult(host));
    }

    /// <summary>
    /// Once the end of the battle has been sent, even a forced kill must leave the winner alive, or
    /// the result could be contradicted.
    /// </summary>
    [Fact]
    public void WinnerOfDuelCannotDieAfterwards()
    {
        var arena = new Arena(PvpFixture.CreateSetup("Duel"));
        arena.RunUntilRoundStarts();
        arena.GetBlueHero().ForceKill();
        Assert.True(arena.RunStepsUntil(Manager.IsSendFinishBattle));
        arena.GetRedHero().ForceKill();
        Assert.False(arena.GetRedHero().IsDead());
    }

    [Fact]
    public void AttackThatHasJustStartedIsStoppedAtEndOfDuel()
    {
        var arena = new Arena(PvpFixture.CreateSetup("Duel"));
        arena.RunUntilRoundStarts();
        // No step runs between the start of the skill and the request to finish, so the attack is
        // still at its very beginning when the battle ends.
        arena.Hero.FreeSkillBySlotId((int)SKILL_SLOT.Normal, 0, null);
        Manager.ReqFinishBattle(BATTLE_FINISHTYPE.Tie);
        BattleMain.Instance.Update(0);
        arena.RunSteps(2);
        Assert.Equal(ACTION_STATE.Idle, arena.Hero.GetCurActionStateId());
    }

    /// <summary>
    /// The target already burns at the maximum overlay when the skill reaches it. The test shows
    /// that the freeze is still lifted although no further burn can be stacked.
    /// </summary>
    [Fact]
    public void SwarmEndsFreezeOfTargetThatCannotBurnMore()
    {
        const int burningBuffId = 1008, frozenBuffId = 1013, swarmSkillId = 21001;
        var setup = PvpFixture.CreateSetup("Tavern");
        // Only the first hero is exchanged; the slice keeps the remaining heroes of the setup in
        // their seats.
        var arena = new Arena(setup with { Heroes = ["Lamplighter", .. setup.Heroes[1..]] });
        arena.RunUntilRoundStarts();
        var (caster, target) = (arena.GetRedHero(), arena.GetBlueHero());
        TestHit.SetMaxAndCurrentHp(target, 100_000);
        // Three burns fill the overlay and the freeze comes last. The assertion below confirms
        // both, as otherwise the final check could pass without any freeze.
        foreach (int buffId in (int[])[burningBuffId, burningBuffId, burningBuffId, frozenBuffId])
            BuffControl.TryAddBuff(buffId, 0, 0, caster, target, false, null);
        Assert.True(target.BuffController.HasBuff((int)BUFF_TYPE.Frozen) && target.BuffController.GetFirstBuff((int)BUFF_TYPE.Burn)!.IsMaxOverlay());
        caster.FreeSkillBySkillId(swarmSkillId, 0, null);
        arena.RunSteps(25); // the freeze would last for 31 steps
        Assert.False(target.BuffController.HasBuff((int)BUFF_TYPE.Frozen));
    }

    /// <summary>
    /// Wins are weighed against failures and ties count for neither: WFT is 1 to 1 and so a tie,
    /// WWF is 2 to 1 and a win, TTF is 0 to 1 and a failure.
    /// </summary>
    [Theory]
    [InlineData("WFT", BATTLE_FINISHTYPE.Tie)]
    [InlineData("TT", BATTLE_FINISHTYPE.Tie)]
    [InlineData("WWF", BATTLE_FINISHTYPE.Win)]
    [InlineData("TTF", BATTLE_FINISHTYPE.Failure)]
    public void TiedRoundsAreIgnoredInBattleResult(string rounds, BATTLE_FINISHTYPE result) => Assert.Equal(result, TeamBattle.CombineRoundResults(
        [.. rounds.Select(round => round switch { 'W' => BATTLE_FINISHTYPE.Win, 'F' => BATTLE_FINISHTYPE.Failure, _ => BATTLE_FINISHTYPE.Tie })]));

    /// <summary>
    /// The recovery is 200 permille of the maximum HP: 300 becomes 500, while 900 would become 1100
    /// and is capped at 1000. The row with three fade times needs 41 more steps until the
    /// countdown, 135 instead of 94.
    /// </summary>
    [Theory]
    [InlineData(300, 500, new[] { 500, 300, 400 }, 135)]
    [InlineData(900, 1000, new int[0], 94)]
    public void SurvivorRecoversPartOfHpBetweenRounds(int hpPermille, int healed, int[] fadeTimes, int steps)
    {
        var host = new LuaTestBattle(PvpFixture.CreateSetup("Team"));
        var arena = host.Arena;
        (GlobalConfig.scuffleHpRcover, GlobalConfig.sceneTranss) = (200, fadeTimes);
        arena.RunUntilRoundStarts();
        var (survivor, fallen) = (arena.GetRedHero(), arena.GetBlueHero());
        int max = survivor.Attr.GetMaxHp();
        survivor.Attr.SetHp(max * hpPermille / 1000);
        host.KillHeroAndRunUntilDeathEvent(fallen);
        survivor.ForceKill(); // ignored between two rounds

        // Counting starts when the death has been reported, not when the hero was killed.
        int decided = arena.StepCount;
        arena.RunStepsUntil(() => BTimerManager.Instance.CountDountWaitTime > 0);
        Assert.Equal(steps, arena.StepCount - decided);
        // One HP of tolerance allows for the integer divisions here and in the recovery.
        Assert.InRange(survivor.Attr.HP, max * healed / 1000 - 1, max * healed / 1000);
        // The survivor stays in the scene, and the second blue hero has taken the place of the
        // fallen one.
        Assert.Equal([FirstRedUid, FirstBlueUid + 1], arena.Scene.GetAllHeros().Select(hero => hero.GetUid()));
        // The two current fighters, seats 0 and 4, come first, then the waiting seats 1, 2 and 5,
        // and the defeated seat 3 is last.
        Assert.Equal([0, 4, 1, 2, 5, 3], Scuffle.GetOtherHeroUIInfo().Select(info => info.seat));
        survivor.ShieldController.AddShield(1, 90, 1000, 9000, 90, default, 0);
        Assert.Equal(90, Scuffle.GetOtherHeroUIInfo()[0].shiled);
        Assert.DoesNotContain(arena.Scene.GetAllHeros(), hero => hero.CanAction());
        Assert.False(fallen.IsExist());
        Assert.Empty(arena.Errors);
    }

    /// <summary>
    /// If the red hero dies while the first death is still playing, the round is a tie and 0 is the
    /// only result. If it dies later, its win stands as 1 and the next round is lost as 2. Either
    /// way the second heroes of both teams must meet alive.
    /// </summary>
    [Theory]
    [InlineData("Team", 5, "0")] // during the death animation of the first hero
    [InlineData("Tavern", 60, "1, 2")] // during the pause after the round
    [InlineData("Team", 200, "1, 2")] // during the next countdown
    public void NextRoundNeverStartsWithDeadHero(string setup, int steps, string results)
    {
        var host = new LuaTestBattle(PvpFixture.CreateSetup(setup));
        host.Lua.DoString("function CsharpBridge.Pvp3RoundResult(result) note(result) end");
        var arena = host.Arena;
        GlobalConfig.scuffleHpRcover = 0;
        arena.RunUntilRoundStarts();
        var (red, blue) = (arena.GetRedHero(), arena.GetBlueHero());
        blue.ForceKill();
        arena.RunSteps(steps);
        red.ForceKill();
        if (red.IsAlive()) // the HP are locked between rounds, but scripts can still kill the hero
            red.Dead(false);
        // Waiting for CanAction as well as for the uid makes sure that the round has really begun
        // and is not still in its countdown.
        Assert.True(arena.RunStepsUntil(() => arena.Scene.GetAllHeros().Exists(hero => hero.GetUid() == FirstRedUid + 1 && hero.CanAction())));
        Assert.Equal((FirstRedUid + 1, FirstBlueUid + 1, results), (arena.GetRedHero().GetUid(), arena.GetBlueHero().GetUid(), host.TakeRecordedCalls()));
        Assert.True(arena.GetRedHero().IsAlive() && arena.GetBlueHero().IsAlive());
        Assert.Empty(arena.Errors);
    }

    [Fact]
    public void WinnerCannotLoseHpBetweenRounds()
    {
        var arena = new Arena(PvpFixture.CreateSetup("Tavern"));
        arena.RunUntilRoundStarts();
        var (winner, loser) = (arena.GetRedHero(), arena.GetBlueHero());
        loser.ForceKill();
        // The winner losing its ability to act marks the moment when the round is closed and its
        // HP become locked.
        Assert.True(arena.RunStepsUntil(() => !winner.CanAction()));
        winner.ForceKill();
        Assert.True(winner.IsAlive());
        Assert.False(new TestHit(100).Apply(loser, winner)); // for example by a projectile that is still in flight
        // The lock must outlast the change of opponent, so the kill is tried again as soon as a
        // new hero of the losing camp is in the scene.
        Assert.True(arena.RunStepsUntil(() => arena.Scene.GetAllHeros().Exists(hero => hero.Camp == loser.Camp && hero != loser)));
        winner.ForceKill();
        Assert.True(winner.IsAlive());
    }

    /// <summary>
    /// A servant and a spawner belong to the loser, another servant to the winner. After the round
    /// only the winner's servant may be left, and nothing from the spawner.
    /// </summary>
    [Fact]
    public void MonstersOfDefeatedHeroAreRemoved()
    {
        var arena = new Arena(PvpFixture.CreateSetup("Tavern"));
        arena.RunUntilRoundStarts();
        var (winner, loser) = (arena.GetRedHero(), arena.GetBlueHero());
        BattleMonster[] servants = [.. new[] { loser, winner }.Select(master =>
        {
            var servant = arena.CreateMonster(1001, 20);
            servant.SetMasterId(master.EntityIndex, ENTITY_TYPE.Hero);
            // Without the live link the servant outlives its master at first, so its later death
            // comes from the clean-up after the round.
            servant.SetLiveLink(false);
            return servant;
        })];
        // The spawner must not end with its master by configuration, or the clean-up would have
        // nothing to prove. It has to be changed before the spawner is created.
        DataManager.GetContainer<UnitCreatersConfig>().GetData(MonsterSpawnerId)!.isDeadWhenActorDead = false;
        arena.Scene.CreateUnitCreater(MonsterSpawnerId, winner.GetPosition(), default)!.SetMasterActor(loser);
        loser.ForceKill();
        Assert.True(servants[0].IsAlive());
        Assert.True(arena.RunStepsUntil(() => !winner.CanAction()));
        // The extra steps give the spawner time to bring out further monsters, in case it is still
        // running.
        arena.RunSteps(80);
        Assert.Equal([servants[1]], arena.Scene.GetAllMonster().FindAll(servant => servant.IsAlive()));
    }

    /// <summary>
    /// The servant keeps its AI right after the kill and loses it only when the round closes. The
    /// movement begun by hand must be cancelled too, as switching off the AI alone might let it
    /// walk on.
    /// </summary>
    [Fact]
    public void MonsterOfWinnerDoesNothingBetweenRounds()
    {
        var arena = new Arena(PvpFixture.CreateSetup("Tavern"));
        arena.RunUntilRoundStarts();
        var winner = arena.GetRedHero();
        var servant = arena.CreateMonster(1001, 20, isAiEnabled: true);
        servant.SetMasterId(winner.EntityIndex, ENTITY_TYPE.Hero);
        arena.GetBlueHero().ForceKill();
        Assert.True(servant.AIEnable);
        servant.Move(FFactor.zero, true, false);
        Assert.True(arena.RunStepsUntil(() => !winner.CanAction()));
        Assert.Equal((false, false), (servant.AIEnable, servant.IsWillMove()));
    }

    /// <summary>
    /// Seat 1 sends the message in both cases, and the blue hero dies while the red one lives. The
    /// local seat must not matter, or the two clients would drift apart.
    /// </summary>
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void KillAllMonsterMessageHasSameEffectOnBothClients(int seat)
    {
        var arena = new Arena(PvpFixture.CreateSetup("Duel") with { LocalSeat = seat });
        arena.RunUntilRoundStarts();
        arena.SendCommand(1, new CustomMsgFrame { MsgType = FRAME_CUSTOM_TYPE.KillAllMonster });
        Assert.Equal((true, false), (arena.GetRedHero().IsAlive(), arena.GetBlueHero().IsAlive()));
    }

    /// <summary>
    /// Red wins three rounds in three ways: seat 3 is killed, seat 4 has left and dies when its
    /// round starts, and seat 5 has 1 HP at the timeout. Seen from seat 0 that is a win, from seat
    /// 3 a failure. Leaving and quitting have to count alike.
    /// </summary>
    [Theory]
    [InlineData(0, FinishType.Win)]
    [InlineData(3, FinishType.Failure)]
    public void RoundIsLostByDeathOrLeavingOrLowerHpAtTimeout(int seat, FinishType result)
    {
        var host = new LuaTestBattle(PvpFixture.CreateSetup("Team") with { LocalSeat = seat }, "Pvp3RoundResult");
        var arena = host.Arena;
        // Red never loses a round, so this third hero never fights. It is kept to check that
        // leaving the battle removes waiting heroes as well.
        var waiting = arena.GetHero(2);
        GlobalConfig.sceneTranss = [];
        arena.RunUntilRoundStarts();
        arena.SendCommand(4, seat == 0 ? new PlayerLeaveFrame() : new PlayerQuitFrame()); // the hero is waiting, so it dies when its round starts
        new TestHit(100).Apply(arena.GetRedHero(), arena.GetBlueHero());
        host.KillHeroAndRunUntilDeathEvent(arena.GetBlueHero());
        CurrentBattle.BattleTimeOver(); // ignored, because no round is running
        // The first call reaches the round that seat 4 loses at once, the second the round of seat
        // 5.
        arena.RunUntilRoundStarts();
        arena.RunUntilRoundStarts();
        arena.GetBlueHero().Attr.SetHp(1);
        CurrentBattle.BattleTimeOver();

        Assert.Equal(result, RunUntilFinishedAndGetResult(host));
        // Splitting at the name gives one piece more than there are calls, so 4 pieces mean 3
        // reported rounds.
        Assert.Equal(3, host.TakeRecordedCalls().Split("Pvp3RoundResult").Length - 1);
        var scores = JArray.Parse(Scuffle.GetBattleResult());
        Assert.Equal("""{"m_iRoleId":10001,"m_iLastScore":0,"m_iGetBuffScore":0,"m_iMaxHurtScore":3,"m_iKillScore":2,"m_IsOffline":false}""",
            scores[0].ToString(Newtonsoft.Json.Formatting.None));
        // Scores are listed by seat, so index 4 is the player who left.
        Assert.Equal((0, true), ((int)scores[3]["m_iMaxHurtScore"]!, (bool)scores[4]["m_IsOffline"]!));
        arena.LeaveBattle();
        Assert.False(waiting.IsExist());
        Assert.Empty(arena.Errors);
    }

    [Fact]
    public void AutoFightDoesNotResumeBetweenRounds()
    {
        var arena = new Arena(PvpFixture.CreateSetup("Team"));
        arena.RunUntilRoundStarts();
        var hero = arena.GetRedHero();
        // Full HP against 1 HP lets red win the timeout, so the hero under test survives into the
        // pause.
        hero.Attr.SetHp(hero.Attr.GetMaxHp());
        arena.GetBlueHero().Attr.SetHp(1);
        arena.SendCommand(0, new ToggleAIFrame { IsToggle = true });
        // Automatic fighting stays toggled on and is only suspended here. It could therefore come
        // back by itself later, which must not happen once the round is over.
        hero.OnAiEnableCommand(false); // the player uses a skill
        arena.RunSteps(20);
        CurrentBattle.BattleTimeOver();
        // The state is checked after each run, so that even a brief return of the AI is noticed.
        for (int i = 0; i < 90; i++)
        {
            arena.RunSteps();
            Assert.False(hero.AIEnable);
        }
    }

    /// <summary>
    /// The team with more votes gets one buff, and 3 to 3 gives none. Ten votes for a side settle
    /// the vote at once, and 14 bring no more than 10 do.
    /// </summary>
    [Theory]
    [InlineData(10, 0, 1, 0)]
    [InlineData(14, 0, 1, 0)]
    [InlineData(2, 3, 0, 1)]
    [InlineData(3, 3, 0, 0)]
    public void TeamWithMoreVotesGetsSupportBuff(int redVotes, int blueVotes, int redBuffs, int blueBuffs)
    {
        var host = new LuaTestBattle(PvpFixture.CreateSetup("Team") with { LocalSeat = 1 }, "ShowSupportBuff", "StartSupportBuff",
            "SnatchBuffResult",
            "HideSupportBuff");
        var arena = host.Arena;
        arena.RunUntilRoundStarts();
        // Twenty votes are twice what would decide a running vote, so a single leak into the later
        // count would show in the results.
        for (int i = 0; i < 20; i++)
            Scuffle.GroupPvpSupport(5); // ignored, because the vote has not started
        // The first term rounds the waiting time up to whole steps, and one step is subtracted.
        // With 100 ms and steps of 30 ms it would be 4 - 1 = 3.
        Assert.Equal((GlobalConfig.scuffleBuffBegin + Arena.StepMs - 1) / Arena.StepMs - 1, RunUntilCalled(host, "ShowSupportBuff"));
        RunUntilCalled(host, "StartSupportBuff");
        // The first votes come from seat 1 for red, the remaining ones from seat 5 for blue.
        for (int i = 0; i < redVotes + blueVotes; i++)
            arena.SendCommand(i < redVotes ? 1 : 5, new CustomMsgFrame { MsgType = FRAME_CUSTOM_TYPE.GroupPvpSupport });
        // Zero steps mean that the result was already recorded when the last vote had been sent;
        // with fewer than ten votes the battle has to run on first.
        Assert.Equal(redVotes >= 10, RunUntilCalled(host, "SnatchBuffResult") == 0);

        // Which of the candidate buffs is granted is not fixed, so the counts of all candidates
        // are added up.
        int CountSupportBuffs(BattleHero hero) => GlobalConfig.scuffleRandomBuffs!.Sum(candidate => hero.BuffController.GetBuffCount(candidate.buff));
        Assert.Equal((redBuffs, blueBuffs), (CountSupportBuffs(arena.GetRedHero()), CountSupportBuffs(arena.GetBlueHero())));
        Assert.Equal((redBuffs, blueBuffs), (Scuffle.OwnSideGetBuffNum(UNIT_CAMP.Hero), Scuffle.OwnSideGetBuffNum(UNIT_CAMP.Enemy)));
        RunUntilCalled(host, "HideSupportBuff");
        // The vote is not a single event: after it has been hidden, another one must open in the
        // same battle.
        RunUntilCalled(host, "ShowSupportBuff");
    }

    /// <summary>
    /// The numbers follow from 5000 energy per bean and at most three beans. After the hit red has
    /// 500; 11000 more make 11500, which is 2 beans and 1500. Another 4000 make 5500, the third
    /// bean, and the surplus of 500 is dropped because the store is full.
    /// </summary>
    [Fact]
    public void HitsGenerateEnergyForTavernSkills()
    {
        const int tavernSkillSlot = 6;
        var host = new LuaTestBattle(PvpFixture.CreateSetup("Tavern"));
        var arena = host.Arena;
        string energy = "";
        host.Lua.DoString("function CsharpBridge.UpdateTavrenEnergy(_, line, _, beans) note(line .. '/' .. beans) end");
        // The pattern with var matches in every case; it only names the text within the
        // expression. The text is also kept in energy, which the assertions show when they fail.
        bool WasRecorded(params string[] states) => (energy = host.TakeRecordedCalls()) is var told && states.All(told.Contains);
        arena.RunUntilRoundStarts();
        var red = arena.GetRedHero();
        Assert.False(Tavern.GetTavrenSkillStatus()[tavernSkillSlot]);
        Assert.Contains(tavernSkillSlot, red.SkillController.m_SlotDisableIconList);

        new TestHit(1000).Apply(red, arena.GetBlueHero());
        Assert.True(WasRecorded("500/0", "400/0"), energy);
        Tavern.TavrenEnergyChange(red.EntityIndex, 0, 11_000, skillId: 10101);
        Assert.True(WasRecorded("1500/2"), energy);
        Tavern.AddEnergy(red.EntityIndex, 4000);
        // The text 500/3 contains 0/3 as well, so it must be ruled out separately to prove that
        // the surplus is gone.
        Assert.True(WasRecorded("0/3") && !energy.Contains("500/3"), energy);
        Assert.DoesNotContain(tavernSkillSlot, red.SkillController.m_SlotDisableIconList);

        red.FreeSkillBySlotId(tavernSkillSlot, 0, null);
        arena.RunSteps(2);
        // Using the skill costs one of the three beans.
        Assert.True(WasRecorded("0/2"), energy);
        // Two beans cannot pay for three, so the request must leave the skill available.
        Tavern.CostEnergyBean(red.EntityIndex, 3);
        Assert.True(Tavern.GetTavrenSkillStatus()[tavernSkillSlot]);
        Assert.Empty(arena.Errors);
    }

    /// <summary>
    /// Red wins the first round and blue the second, so the second heroes of both teams meet in the
    /// third, which blue wins on damage. The streak is read after the second round: 0 for seat 0,
    /// which has just lost, and 1 for seat 3.
    /// </summary>
    [Theory]
    [InlineData(0, FinishType.Failure, 0)]
    [InlineData(3, FinishType.Win, 1)]
    public void TavernPlayerControlsWholeTeam(int seat, FinishType result, int streak)
    {
        var host = new LuaTestBattle(PvpFixture.CreateSetup("TavernDuo", keepsBotAi: true) with { LocalSeat = seat });
        var arena = host.Arena;
        arena.RunUntilRoundStarts();
        new TestHit(700).Apply(arena.GetRedHero(), arena.GetBlueHero());
        host.KillHeroAndRunUntilDeathEvent(arena.GetBlueHero());
        arena.RunUntilRoundStarts();
        host.KillHeroAndRunUntilDeathEvent(arena.GetRedHero());
        Assert.Equal(streak, Tavern.GetBeatNumber());
        arena.RunUntilRoundStarts();
        // The second heroes have their own uids but carry the seat of the player who controls the
        // team, hence 0 and 3 again.
        Assert.Equal((0, 3), (arena.GetRedHero().GetSeat(), arena.GetBlueHero().GetSeat()));
        Assert.DoesNotContain(arena.Scene.GetAllHeros(), hero => hero.AIEnable);
        Assert.Same(seat == 0 ? arena.GetRedHero() : arena.GetBlueHero(), arena.Scene.MainActor);

        // With equal HP, the damage dealt in this round determines the winner.
        arena.GetBlueHero().Attr.ResetHpAndMp();
        Statistics.AccumulateHurtAmount(arena.GetBlueHero().GetUid(), 1);
        CurrentBattle.BattleTimeOver();
        Assert.Equal([true, false], new[] { FirstRedUid + 1, FirstBlueUid + 1 }.Select(role => Tavern.GetOtherHeroUIInfo()
            .Single(info => info.roleId == role).isDead));
        arena.RunStepsUntil(() => CurrentFlow == BATTLE_FLOW_TYPE.Transition);
        arena.RunSteps(2);
        // The battle is already decided when seat 0 leaves during the transition, so neither the
        // result nor the main player may change.
        arena.SendCommand(0, new PlayerLeaveFrame());

        Assert.Equal(result, RunUntilFinishedAndGetResult(host));
        Assert.All(JArray.Parse(Tavern.BattleResult!), card => Assert.False((bool)card["isRedSide"]!));
        Assert.Equal(FirstRedUid + (ulong)seat, BattlePlayerManager.Instance.GetMainPlayer()!.Data!.Uid);
        Assert.Empty(arena.Errors);
    }

    /// <summary>
    /// The opponent leaves after the own hero has been removed. The camera must then follow
    /// nothing, as keeping the old target would tie it to a hero that no longer exists.
    /// </summary>
    [Fact]
    public void CameraDoesNotFollowRemovedHeroWhenOpponentLeaves()
    {
        var arena = new Arena(PvpFixture.CreateSetup("TavernDuo"));
        arena.RunUntilRoundStarts();
        var own = arena.GetRedHero();
        own.ForceKill();
        Assert.True(arena.RunStepsUntil(() => !own.IsExist()));
        arena.SendCommand(3, new PlayerLeaveFrame());
        Assert.Null(BattleView.Followed);
    }

    /// <summary>
    /// The AI has to be off after 30 steps and on after 33, which encloses the one second with
    /// little slack.
    /// </summary>
    [Theory]
    [InlineData("Duel")]
    [InlineData("Team")]
    public void BotWaitsOneSecondBeforeFighting(string setup)
    {
        var arena = new Arena(PvpFixture.CreateSetup(setup, keepsBotAi: true));
        arena.RunUntilRoundStarts();
        var bot = arena.GetBlueHero();
        arena.RunSteps(30);
        Assert.False(bot.AIEnable);
        arena.RunSteps(3);
        Assert.True(bot.AIEnable);
    }

    /// <summary>
    /// Twelve seeds vary the fights, and at least 7 wins are demanded so that single lucky duels do
    /// not matter. The player only repeats the basic attack, while the bot must show variety and
    /// finish within 15 to 90 seconds.
    /// </summary>
    [Fact]
    public void BotUsuallyWinsAgainstBasicAttacks()
    {
        int wins = 0;
        for (uint seed = 1; seed <= 12; seed++)
        {
            var arena = new Arena(PvpFixture.CreateSetup("Duel", keepsBotAi: true) with { Seed = seed });
            arena.RunUntilRoundStarts();
            var (player, bot) = (arena.GetRedHero(), arena.GetBlueHero());
            var skills = new HashSet<int>();
            while (!Manager.IsSendFinishBattle())
            {
                arena.SendCommand(0, new FreeSkillFrame());
                arena.RunSteps(5);
                if (bot.SkillController.m_CurFreeSkill is { } skill)
                    skills.Add(skill.RealSkillId / 100);
            }
            wins += player.IsDead() && bot.IsAlive() ? 1 : 0;
            Assert.True(skills.Count >= 4);
            Assert.InRange(CurrentBattle.GetBattlePastTime(), 15_000, 90_000);
            Assert.Empty(arena.Errors);
            // The battle is left before the next seed, because the following arena uses the same
            // singletons.
            arena.LeaveBattle();
        }
        Assert.InRange(wins, 7, 12);
    }

    /// <summary>
    /// The punch is allowed to prolong the float and to sweep, which is the hardest case for the
    /// victim. The chain must break by itself with between a third and nine tenths of the HP left,
    /// in both seats.
    /// </summary>
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void HeroCannotBeJuggledToDeath(int seat)
    {
        var arena = new Arena(PvpFixture.CreateSetup("Duel"));
        arena.RunUntilRoundStarts();
        var (victim, attacker) = (arena.GetHero(seat), arena.GetHero(1 - seat));
        var punch = TestHit.CreateLaunchHit(400, 5000);
        (punch.Effect.hitFloatPvp, punch.Effect.canContinueFloatPvp, punch.Effect.canSweepPvp) = (true, true, true);
        // The first punch comes before the test, since a victim that still stands idle would end
        // the loop at once.
        do
        {
            punch.Apply(attacker, victim);
            arena.RunSteps(8);
        }
        while (victim.IsAlive() && victim.StateController.CanBeHit() && victim.GetCurActionStateId() != ACTION_STATE.Idle);
        Assert.InRange(victim.Attr.HP, victim.Attr.GetMaxHp() / 3, victim.Attr.GetMaxHp() * 9 / 10);
    }

    /// <summary>
    /// At 81 percent the hero is one percent away from having lost a fifth of its HP, so paying for
    /// the skill crosses the limit. A cost must not be treated like a hit, and the skill must go on
    /// to hurt the opponent.
    /// </summary>
    [Fact]
    public void HpCostOfSkillDoesNotKnockCasterDown()
    {
        var duel = PvpFixture.CreateSetup("Duel");
        // Remove the first skill of the slot, so that the slot contains only Daybreak, the skill that costs HP.
        var arena = new Arena(duel with { ModifyBattleInfo = duel.ModifyBattleInfo + (info => info.PlayerList[0].Combos[4].SkillIds.RemoveAt(0)) });
        arena.RunUntilRoundStarts();
        var hero = arena.GetRedHero();
        hero.ForceClearAllSkillCD();
        // The opponent is put close by, so that its loss of HP can show that the skill ran on to
        // its hit.
        arena.GetBlueHero().ForceSetPosition(hero.GetPosition() + new FVector3(1.5f, 0, 0), true);
        hero.Attr.SetHp(hero.Attr.GetMaxHp() * 81 / 100); // a hit would knock the hero down when it has lost a fifth of its HP
        hero.OnActorHitCheck(hero.Attr.GetMaxHp());

        hero.FreeSkillBySkillId(10701, 0, null);
        Assert.Equal(ACTION_STATE.Skill, hero.GetCurActionStateId());
        arena.RunSteps(150);
        Assert.True(arena.GetBlueHero().Attr.HP < arena.GetBlueHero().Attr.GetMaxHp());
        Assert.Empty(arena.Errors);
    }

    /// <summary>
    /// The response is read only after the flow has reached Finish. Its result is from the local
    /// player's side.
    /// </summary>
    private static FinishType RunUntilFinishedAndGetResult(LuaTestBattle host)
    {
        host.RunUntilFinished();
        return BattlePlayerManager.Instance.FinishResponse!.FinishType;
    }

    /// <summary>
    /// Returns the steps run until the call shows up in the record. The record is read before each
    /// step, so a call that is already there gives 0. After 1000 steps the test fails and names the
    /// missing call.
    /// </summary>
    private static int RunUntilCalled(LuaTestBattle host, string call)
    {
        int steps = 0;
        for (; !host.TakeRecordedCalls().Contains(call); steps++)
        {
            Assert.True(steps < 1000, call);
            host.Arena.RunSteps();
        }
        return steps;
    }
}
