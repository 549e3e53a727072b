using Netprotocol;
using Newtonsoft.Json.Linq;
using static Frameward.Game.Tests.Battle.Flow.Host;

namespace Frameward.Game.Tests.Battle.Flow;

public sealed class PvpTests
{
    private const ulong RedUid = 10001, BlueUid = 10004;
    private const int Seedbed = 301; // three monsters, one after the other

    private static ScuffleBattle Scuffle => (ScuffleBattle)Mode;
    private static TavernBattle Tavern => (TavernBattle)Mode;
    private static BattleGlobalConfig Global => DataManager.GetContainer<BattleGlobalsConfig>().Global;

    [Theory]
    [InlineData(0, FinishType.Win)]
    [InlineData(1, FinishType.Failure)]
    public void ADeathDecidesADuel(int seat, FinishType result)
    {
        var host = new Host(Court.Setup("Duel") with { Seat = seat });
        host.Arena.AwaitRound();
        host.Fell(host.Arena.Blue());
        Assert.Equal(result, Verdict(host));
    }

    [Theory]
    [InlineData(0, 1, 0, 9, 20, FinishType.Win)]
    [InlineData(1, 0, 9, 0, 20, FinishType.Failure)]
    [InlineData(0, 0, 9, 8, 20, FinishType.Win)]
    [InlineData(0, 0, 9, 9, 20, FinishType.Tie)]
    [InlineData(0, 0, 9, 9, (int)BATTLE_LEVEL_TYPE.RankMatch, FinishType.Failure)]
    public void ADuelOnTimeGoesByTheShareOfHpAndThenByDamage(int lost, int rivalLost, int dealt, int rivalDealt, int levelType, FinishType result)
    {
        var host = new Host(Court.Setup("Duel") with { ChangeLevel = level => (level.limitTime, level.levelType) = (5, levelType) });
        var (own, rival) = (host.Arena.Red(), host.Arena.Blue());
        host.Arena.Steps(5000 / Arena.Step); // wounds heal with time
        own.Attr.SetHp(own.Attr.GetMaxHp() - lost); // it has far more HP than its rival in any case
        rival.Attr.SetHp(rival.Attr.GetMaxHp() - rivalLost);
        Statistics.AccumulateHurtAmount(own.GetUid(), dealt);
        Statistics.AccumulateHurtAmount(rival.GetUid(), rivalDealt);
        Assert.Equal(result, Verdict(host));
    }

    [Theory]
    [InlineData("WFT", BATTLE_FINISHTYPE.Tie)]
    [InlineData("TT", BATTLE_FINISHTYPE.Tie)]
    [InlineData("WWF", BATTLE_FINISHTYPE.Win)]
    [InlineData("TTF", BATTLE_FINISHTYPE.Failure)]
    public void TiedRoundsCountForNobody(string rounds, BATTLE_FINISHTYPE result) => Assert.Equal(result, TeamBattle.SumUp(
        [.. rounds.Select(round => round switch { 'W' => BATTLE_FINISHTYPE.Win, 'F' => BATTLE_FINISHTYPE.Failure, _ => BATTLE_FINISHTYPE.Tie })]));

    [Theory]
    [InlineData(300, 500, new[] { 500, 300, 400 }, 135)]
    [InlineData(900, 1000, new int[0], 94)]
    public void TheSurvivorMeetsTheNextWithAPartOfItsWoundsHealed(int share, int healed, int[] fades, int steps)
    {
        var host = new Host(Court.Setup("Team"));
        var arena = host.Arena;
        (Global.scuffleHpRcover, Global.sceneTranss) = (200, fades);
        arena.AwaitRound();
        var (survivor, fallen) = (arena.Red(), arena.Blue());
        int max = survivor.Attr.GetMaxHp();
        survivor.Attr.SetHp(max * share / 1000);
        host.Fell(fallen);
        survivor.ForceKill(); // refused between rounds

        int decided = arena.StepsRun;
        arena.StepsUntil(() => BTimerManager.Instance.CountDountWaitTime > 0);
        Assert.Equal(steps, arena.StepsRun - decided);
        Assert.InRange(survivor.Attr.HP, max * healed / 1000 - 1, max * healed / 1000);
        Assert.Equal([RedUid, BlueUid + 1], arena.Scene.GetAllHeros().Select(hero => hero.GetUid()));
        Assert.Equal([0, 4, 1, 2, 5, 3], Scuffle.GetOtherHeroUIInfo().Select(info => info.seat));
        Assert.DoesNotContain(arena.Scene.GetAllHeros(), hero => hero.CanAction());
        Assert.False(fallen.IsExist());
        Assert.Empty(arena.Errors);
    }

    [Theory]
    [InlineData("Team", 5, "0")] // while the first still falls
    [InlineData("Tavern", 60, "1, 2")] // in the pause after the round
    [InlineData("Team", 200, "1, 2")] // in the next count-down
    public void NoRoundBeginsWithACorpse(string setup, int steps, string results)
    {
        var host = new Host(Court.Setup(setup));
        host.Lua.DoString("function CsharpBridge.Pvp3RoundResult(result) note(result) end");
        var arena = host.Arena;
        Global.scuffleHpRcover = 0;
        arena.AwaitRound();
        var (red, blue) = (arena.Red(), arena.Blue());
        blue.ForceKill();
        arena.Steps(steps);
        red.ForceKill();
        Assert.True(arena.StepsUntil(() => arena.Scene.GetAllHeros().Exists(hero => hero.GetUid() == RedUid + 1 && hero.CanAction())));
        Assert.Equal((RedUid + 1, BlueUid + 1, results), (arena.Red().GetUid(), arena.Blue().GetUid(), host.Told()));
        Assert.True(arena.Red().IsAlive() && arena.Blue().IsAlive());
        Assert.Empty(arena.Errors);
    }

    [Fact]
    public void ServantsLeaveWithABeatenMasterWhomTheyWouldOutlive()
    {
        var arena = new Arena(Court.Setup("Tavern"));
        arena.AwaitRound();
        var (winner, loser) = (arena.Red(), arena.Blue());
        BattleMonster[] servants = [.. new[] { loser, winner }.Select(master =>
        {
            var servant = arena.Monster(1001, 20);
            servant.SetMasterId(master.EntityIndex, ENTITY_TYPE.Hero);
            servant.SetLiveLink(false);
            return servant;
        })];
        DataManager.GetContainer<UnitCreatersConfig>().GetData(Seedbed)!.isDeadWhenActorDead = false;
        arena.Scene.CreateUnitCreater(Seedbed, winner.GetPosition(), default)!.SetMasterActor(loser);
        loser.ForceKill();
        Assert.True(servants[0].IsAlive());
        Assert.True(arena.StepsUntil(() => !winner.CanAction()));
        arena.Steps(80);
        Assert.Equal([servants[1]], arena.Scene.GetAllMonster().FindAll(servant => servant.IsAlive()));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void TheMessageThatKillsAllMonstersMeansTheSameToBothSides(int seat)
    {
        var arena = new Arena(Court.Setup("Duel") with { Seat = seat });
        arena.AwaitRound();
        arena.Command(1, new CustomMsgFrame { MsgType = FRAME_CUSTOM_TYPE.KillAllMonster });
        Assert.Equal((true, false), (arena.Red().IsAlive(), arena.Blue().IsAlive()));
    }

    [Theory]
    [InlineData(0, FinishType.Win)]
    [InlineData(3, FinishType.Failure)]
    public void ATeamIsBeatenByKnockoutDepartureAndTime(int seat, FinishType result)
    {
        var host = new Host(Court.Setup("Team") with { Seat = seat }, "Pvp3RoundResult");
        var arena = host.Arena;
        var waiting = arena.HeroAt(2);
        Global.sceneTranss = [];
        arena.AwaitRound();
        arena.Command(4, seat == 0 ? new PlayerLeaveFrame() : new PlayerQuitFrame()); // waits, and falls when its round begins
        new Punch(100).Strike(arena.Red(), arena.Blue());
        host.Fell(arena.Blue());
        Mode.BattleTimeOver(); // no round of its own
        arena.AwaitRound();
        arena.AwaitRound();
        arena.Blue().Attr.SetHp(1);
        Mode.BattleTimeOver();

        Assert.Equal(result, Verdict(host));
        Assert.Equal(3, host.Told().Split("Pvp3RoundResult").Length - 1);
        var scores = JArray.Parse(Scuffle.GetBattleResult());
        Assert.Equal("""{"m_iRoleId":10001,"m_iLastScore":0,"m_iGetBuffScore":0,"m_iMaxHurtScore":3,"m_iKillScore":2,"m_IsOffline":false}""",
            scores[0].ToString(Newtonsoft.Json.Formatting.None));
        Assert.Equal((0, true), ((int)scores[3]["m_iMaxHurtScore"]!, (bool)scores[4]["m_IsOffline"]!));
        arena.Leave();
        Assert.False(waiting.IsExist());
        Assert.Empty(arena.Errors);
    }

    [Theory]
    [InlineData(10, 0, 1, 0)]
    [InlineData(14, 0, 1, 0)]
    [InlineData(2, 3, 0, 1)]
    [InlineData(3, 3, 0, 0)]
    public void WatchersVoteForABuff(int redVotes, int blueVotes, int redBuffs, int blueBuffs)
    {
        var host = new Host(Court.Setup("Team") with { Seat = 1 }, "ShowSupportBuff", "StartSupportBuff", "SnatchBuffResult", "HideSupportBuff");
        var arena = host.Arena;
        arena.AwaitRound();
        for (int i = 0; i < 20; i++)
            Scuffle.GroupPvpSupport(5); // too early
        Assert.Equal((Global.scuffleBuffBegin + Arena.Step - 1) / Arena.Step - 1, StepsUntilTold(host, "ShowSupportBuff"));
        StepsUntilTold(host, "StartSupportBuff");
        for (int i = 0; i < redVotes + blueVotes; i++)
            arena.Command(i < redVotes ? 1 : 5, new CustomMsgFrame { MsgType = FRAME_CUSTOM_TYPE.GroupPvpSupport });
        Assert.Equal(redVotes >= 10, StepsUntilTold(host, "SnatchBuffResult") == 0);

        int BuffsOf(BattleHero hero) => Global.scuffleRandomBuffs!.Sum(candidate => hero.BuffController.GetBuffCount(candidate.buff));
        Assert.Equal((redBuffs, blueBuffs), (BuffsOf(arena.Red()), BuffsOf(arena.Blue())));
        Assert.Equal((redBuffs, blueBuffs), (Scuffle.OwnSideGetBuffNum(UNIT_CAMP.Hero), Scuffle.OwnSideGetBuffNum(UNIT_CAMP.Enemy)));
        StepsUntilTold(host, "HideSupportBuff");
        StepsUntilTold(host, "ShowSupportBuff");
    }

    [Fact]
    public void HitsGiveEnergyThatPaysForSpecialSkills()
    {
        const int special = 6;
        var host = new Host(Court.Setup("Tavern"));
        var arena = host.Arena;
        string energy = "";
        host.Lua.DoString("function CsharpBridge.UpdateTavrenEnergy(_, line, _, beans) note(line .. '/' .. beans) end");
        bool Heard(params string[] states) => (energy = host.Told()) is var told && states.All(told.Contains);
        arena.AwaitRound();
        var red = arena.Red();
        Assert.False(Tavern.GetTavrenSkillStatus()[special]);
        Assert.Contains(special, red.SkillController.m_SlotDisableIconList);

        new Punch(1000).Strike(red, arena.Blue());
        Assert.True(Heard("500/0", "400/0"), energy);
        Tavern.TavrenEnergyChange(red.EntityIndex, 0, 11_000, skillId: 10101);
        Assert.True(Heard("1500/2"), energy);
        Tavern.AddEnergy(red.EntityIndex, 4000);
        Assert.True(Heard("0/3") && !energy.Contains("500/3"), energy);
        Assert.DoesNotContain(special, red.SkillController.m_SlotDisableIconList);

        red.FreeSkillBySlotId(special, 0, null);
        arena.Steps(2);
        Assert.True(Heard("0/2"), energy);
        Tavern.CostEnergyBean(red.EntityIndex, 3);
        Assert.True(Tavern.GetTavrenSkillStatus()[special]);
        Assert.Empty(arena.Errors);
    }

    [Theory]
    [InlineData(0, FinishType.Failure, 0)]
    [InlineData(3, FinishType.Win, 1)]
    public void EachPlayerOfATavernLeadsItsCharactersUntilOneLeaves(int seat, FinishType result, int streak)
    {
        var host = new Host(Court.Setup("TavernDuo", robots: true) with { Seat = seat });
        var arena = host.Arena;
        arena.AwaitRound();
        new Punch(700).Strike(arena.Red(), arena.Blue());
        host.Fell(arena.Blue());
        arena.AwaitRound();
        host.Fell(arena.Red());
        Assert.Equal(streak, Tavern.GetBeatNumber());
        arena.AwaitRound();
        Assert.Equal((0, 3), (arena.Red().GetSeat(), arena.Blue().GetSeat()));
        Assert.DoesNotContain(arena.Scene.GetAllHeros(), hero => hero.AIEnable);
        Assert.Same(seat == 0 ? arena.Red() : arena.Blue(), arena.Scene.MainActor);

        // Both are unhurt, and only this round's damage counts.
        arena.Blue().Attr.ResetHpAndMp();
        Statistics.AccumulateHurtAmount(arena.Blue().GetUid(), 1);
        Mode.BattleTimeOver();
        Assert.Equal([true, false], new[] { RedUid + 1, BlueUid + 1 }.Select(role => Tavern.GetOtherHeroUIInfo().Single(info => info.roleId == role).isDead));
        arena.StepsUntil(() => FlowNow == BATTLE_FLOW_TYPE.Transition);
        arena.Steps(2);
        arena.Command(0, new PlayerLeaveFrame());

        Assert.Equal(result, Verdict(host));
        Assert.All(JArray.Parse(Tavern.BattleResult!), card => Assert.False((bool)card["isRedSide"]!));
        Assert.Equal(RedUid + (ulong)seat, BattlePlayerManager.Instance.GetMainPlayer()!.Data!.Uid);
        Assert.Empty(arena.Errors);
    }

    [Theory]
    [InlineData("Duel")]
    [InlineData("Team")]
    public void ARobotLetsASecondPassBeforeItFights(string setup)
    {
        var arena = new Arena(Court.Setup(setup, robots: true));
        arena.AwaitRound();
        var robot = arena.Blue();
        arena.Steps(30);
        Assert.False(robot.AIEnable);
        arena.Steps(3);
        Assert.True(robot.AIEnable);
    }

    [Fact]
    public void ARobotComesWithItsSkillsAndMostlyBeatsAPlayerWhoOnlyAttacks()
    {
        int wins = 0;
        for (uint seed = 1; seed <= 12; seed++)
        {
            var arena = new Arena(Court.Setup("Duel", robots: true) with { Seed = seed });
            arena.AwaitRound();
            var (player, robot) = (arena.Red(), arena.Blue());
            var skills = new HashSet<int>();
            while (!Manager.IsSendFinishBattle())
            {
                arena.Command(0, new FreeSkillFrame());
                arena.Steps(5);
                if (robot.SkillController.m_CurFreeSkill is { } skill)
                    skills.Add(skill.RealSkillId / 100);
            }
            wins += player.IsDead() && robot.IsAlive() ? 1 : 0;
            Assert.True(skills.Count >= 4);
            Assert.InRange(Mode.GetBattlePastTime(), 15_000, 90_000);
            Assert.Empty(arena.Errors);
            arena.Leave();
        }
        Assert.InRange(wins, 7, 12);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void NoHeroIsJuggledToDeath(int seat)
    {
        var arena = new Arena(Court.Setup("Duel"));
        arena.AwaitRound();
        var (victim, juggler) = (arena.HeroAt(seat), arena.HeroAt(1 - seat));
        var blow = Punch.Launch(400, 5000);
        (blow.Effect.hitFloatPvp, blow.Effect.canContinueFloatPvp, blow.Effect.canSweepPvp) = (true, true, true);
        do
        {
            blow.Strike(juggler, victim);
            arena.Steps(8);
        }
        while (victim.IsAlive() && victim.StateController.CanBeHit() && victim.GetCurActionStateId() != ACTION_STATE.Idle);
        Assert.InRange(victim.Attr.HP, victim.Attr.GetMaxHp() / 3, victim.Attr.GetMaxHp() * 9 / 10);
    }

    [Fact]
    public void ASkillWhosePriceFellsItsCasterIsNotPlayed()
    {
        var duel = Court.Setup("Duel");
        var arena = new Arena(duel with { Server = duel.Server + (info => info.PlayerList[0].Combos[4].SkillIds.RemoveAt(0)) }); // leaves Daybreak
        arena.AwaitRound();
        var hero = arena.Red();
        hero.ForceClearAllSkillCD();
        arena.Blue().ForceSetPosition(hero.GetPosition() + new FVector3(1.5f, 0, 0), true);
        hero.Attr.SetHp(hero.Attr.GetMaxHp() * 81 / 100); // it falls after losing a fifth
        hero.OnActorHitCheck(hero.Attr.GetMaxHp());

        hero.FreeSkillBySkillId(10701, 0, null);
        Assert.Equal(ACTION_STATE.Fall, hero.GetCurActionStateId());
        arena.Steps(150);
        Assert.Equal((ACTION_STATE.Idle, arena.Blue().Attr.GetMaxHp()), (hero.GetCurActionStateId(), arena.Blue().Attr.HP));
        Assert.Empty(arena.Errors);
    }

    private static FinishType Verdict(Host host)
    {
        host.StepsToFinish();
        return BattlePlayerManager.Instance.FinishData!.FinishType;
    }

    private static int StepsUntilTold(Host host, string call)
    {
        int steps = 0;
        for (; !host.Told().Contains(call); steps++)
        {
            Assert.True(steps < 1000, call);
            host.Arena.Steps();
        }
        return steps;
    }
}
