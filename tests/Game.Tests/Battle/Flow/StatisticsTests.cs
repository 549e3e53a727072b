/*
 * Checks what the battle statistics count, for whom and until when. Two tests run an arena, where
 * hits, time and HP feed the statistics; the third builds BattleStatistics by hand from four
 * players. A request to win freezes the figures, so whatever happens after it must leave them
 * unchanged.
 */
using static Frameward.Game.Tests.Battle.Flow.LuaTestBattle;

namespace Frameward.Game.Tests.Battle.Flow;

public class StatisticsTests
{
    [Fact]
    public void HitsAreCountedUntilBattleEndIsRequested()
    {
        var arena = new Arena();
        var dummy = TestHit.CreateDummy(arena, 6);
        ulong uid = arena.Hero.GetUid();
        int heroHp = arena.Hero.Attr.HP, dummyHp = dummy.Attr.HP;
        new TestHit(10).Apply(arena.Hero, dummy);
        new TestHit(20).Apply(arena.Hero, dummy);
        new TestHit(5).Apply(dummy, arena.Hero);
        // Damage is taken from the HP really lost, so the test does not depend on the damage
        // formula.
        var expected = (2L, (long)dummyHp - dummy.Attr.HP, 1L, (long)heroHp - arena.Hero.Attr.HP);

        Manager.ReqWinBattle();
        new TestHit(10).Apply(arena.Hero, dummy);
        Statistics.AddDeadEntity(7);
        Assert.Equal(expected, (Statistics.GetAttackCount(uid), Statistics.GetHurtAmount(uid), Manager.GetSelfBeHurtCount(), Statistics.GetBeHitAmount(uid)));
        Assert.Empty(Statistics.GetBattleDeadEntityList());
    }

    /// <summary>
    /// Hits taken and time must stay below the required value: 2 of 2 fails, and 4000 ms fails for
    /// 4 seconds but passes for 5. Damage only has to reach it, as 70 of 70 does. A met condition
    /// raises the final rate from 1 to 2.
    /// </summary>
    [Theory]
    [InlineData(RANK_CONDITION.BeHitNum, 2, 2, false)]
    [InlineData(RANK_CONDITION.BeHitNum, 3, 2, true)]
    [InlineData(RANK_CONDITION.Time, 4, 4000, false)]
    [InlineData(RANK_CONDITION.Time, 5, 4000, true)]
    [InlineData(RANK_CONDITION.SelfTotalHurtAmount, 70, 70, true)]
    [InlineData(RANK_CONDITION.SelfLeftHp, 1000, 1000, true)]
    [InlineData(RANK_CONDITION.PassPhase, 0, 0, false)]
    public void RankConditionReportsValueAndSuccess(RANK_CONDITION type, int requiredValue, long measured, bool isMet)
    {
        var arena = new Arena(new ArenaSetup { ModifyLevelConfig = level => level.rankConditions = [new() { type = (int)type, value = requiredValue }] });
        Statistics.AccumulateBeHitCount(arena.Hero.GetUid(), 2);
        Statistics.AccumulateHurtAmount(arena.Hero.GetUid(), 70);
        arena.RunSteps(125);
        Manager.ReqWinBattle();
        // Lowered after the request, so the remaining HP must still be rated at 1000.
        arena.Hero.Attr.SetHp(1);

        var rank = Assert.Single(Statistics.GetScoreRank());
        Assert.Equal((measured, isMet, isMet ? 2 : 1), (rank.rankValue, rank.isSuccess, Statistics.GetFinalRate()));
    }

    /// <summary>
    /// Damage by uid 1 is booked for 10001 of the same camp, and reading uid 1 finds it there too.
    /// Rebirths stay with the uid itself. Adding 1 to long.MaxValue must not overflow, and the
    /// unknown uid 99 is ignored.
    /// </summary>
    [Fact]
    public void TavernTeamDamageIsCreditedToControllingPlayer()
    {
        BattleMain.Instance.Battle = new BaseBattle { m_LevelConfig = new LevelConfig { levelType = (int)BATTLE_LEVEL_TYPE.TavrenPvp } };
        var statistics =
            new BattleStatistics([CreatePlayer(1, UNIT_CAMP.Hero), CreatePlayer(10001, UNIT_CAMP.Hero), CreatePlayer(2, UNIT_CAMP.Enemy),
                CreatePlayer(10002, UNIT_CAMP.Enemy)]);
        statistics.AccumulateHurtAmount(1, 30);
        statistics.AccumulateHurtAmount(2, long.MaxValue);
        statistics.AccumulateHurtAmount(10002, 1);
        statistics.AccumulateHurtAmount(99, 5);
        statistics.AccumulateRebornCount(1, 1);

        Assert.Equal([0, 30, 0, long.MaxValue], statistics.AllPlayers().Select(player => player.hurtAmount.value));
        Assert.Equal((30, 1, 0), (statistics.GetHurtAmount(1), statistics.GetRebornCount(1), statistics.GetRebornCount(10001)));

        static BattlePlayer CreatePlayer(ulong uid, UNIT_CAMP camp) => new() { Data = new PlayerData { Uid = uid, Camp = camp } };
    }
}
