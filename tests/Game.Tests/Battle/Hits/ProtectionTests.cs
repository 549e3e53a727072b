/*
 * Checks the protections that limit how long or how hard a unit can be beaten, while lying,
 * juggled, standing, stiff or low on HP. Each test assigns protection data to Target, strikes it
 * and reads state, buff, gravity or HP. Limits count per mille of the maximum of 10,000 HP, and a
 * step lasts 32 ms. ProtectType selects the Pvp or Pve rules, which differ in some of these cases.
 */
using static Frameward.Game.Config.Tables.Skills.BATTLE_EFFECT_ATTR_TYPE;

namespace Frameward.Game.Tests.Battle.Hits;

public class ProtectionTests : Duel
{
    /// <summary>
    /// The protection data takes the buff id, while HasBuff below asks for the type.
    /// </summary>
    private const int Buff = 1000 + (int)BUFF_TYPE.Bless;

    private bool HasBuff => Target.BuffController.HasBuff((int)BUFF_TYPE.Bless);

    [Theory]
    [InlineData(1999, false, LyingStatus.BeHurt)]
    [InlineData(2000, false, LyingStatus.Standup)]
    [InlineData(2000, true, LyingStatus.Standup)]
    public void AUnitThatHasLostEnoughSinceItsBounceRises(int damage, bool isInBounce, LyingStatus expected)
    {
        // 200 per mille is 2000 HP, so 1999 is just too little. The 5000 lost to the launch does
        // not count, and a unit hit during its bounce is brought down to the ground first.
        Target.LyingProtectData = new LyingProtectData(200, Buff, null);
        Strike(Punch.Launch(5000, 6000));
        Assert.True(Arena.StepsUntil(() => isInBounce ? Target.IsHitGround && Target.IsAboveBirthY() : State == ACTION_STATE.Lying));
        Strike(new Punch(damage));
        Arena.Steps();

        Assert.Equal(expected, Target.ActionStateController.GetCurState<LyingActionState>()?.GetCurLyingStatus());
        Assert.Equal((expected == LyingStatus.Standup, false), (HasBuff, Target.IsAboveBirthY()));
    }

    [Theory]
    [InlineData(ProtectType.Pve, true)]
    [InlineData(ProtectType.Pvp, false)]
    public void AJuggledUnitGrowsHeavierWithTheDamageBeyondItsBudget(ProtectType rules, bool isLightAfterLanding)
    {
        (Target.ProtectType, Target.UpProtectData) = (rules, new UpProtectData(100, 50, 1000, null));
        Strike(Punch.Launch(1, 9000));
        Arena.Steps();
        var usual = Target.GetRealGravity().integer;
        // The budget is 1000 HP, and the weight doubles with each full 500 beyond it: totals of
        // 1000, 1499, 1500 and 2000 give 1, 1, 2 and 4. The opening launch is not counted. Select
        // is lazy, so the strikes happen in ToArray below and must be enumerated only once.
        var weights = new[] { 1000, 499, 1, 500 }.Select(damage =>
        {
            Strike(Punch.Launch(damage, 9000));
            Arena.Steps(2);
            return Target.GetRealGravity().integer / usual;
        });
        Assert.Equal([1, 1, 2, 4], weights.ToArray());

        StepsTo(ACTION_STATE.Lying);
        Assert.Equal(isLightAfterLanding, Target.IsNormalGravityRate());
    }

    /// <summary>
    /// The limit is 3000 HP within 3 s. After 90 steps (2880 ms) 2000 and 1100 still add up, but
    /// after 95 (3040 ms) they do not. The last row shows that the limit follows maximum HP: 2900
    /// is not enough even when only 3000 HP are left.
    /// </summary>
    [Theory]
    [InlineData(10_000, 3500, 0, 0, true)]
    [InlineData(10_000, 2000, 0, 0, false)]
    [InlineData(10_000, 2000, 90, 1100, true)]
    [InlineData(10_000, 2000, 95, 1100, false)] // the series is over after 3 s
    [InlineData(3000, 100, 0, 2800, false)]
    public void AUnitFallsOutOfASeriesThatTakesTooMuch(int hp, int first, int steps, int second, bool falls)
    {
        (Target.ProtectType, Target.StandProtectData) = (ProtectType.Pvp, new StandProtectData(300, Buff, null));
        Target.Attr.SetHp(hp);
        Strike(new Punch(first));
        Arena.Steps(steps);
        if (second > 0)
            Strike(new Punch(second));
        Assert.Equal((falls, falls), (State == ACTION_STATE.Fall, HasBuff));
    }

    [Fact]
    public void AUnitThatIsKeptStiffHardensUntilItHasBeenFreeForAWhile()
    {
        Target.HardProtectData = new HardProtectData(enterTime: 320, exitTime: 640, changeTime: 320, hardValue: 500, null);
        Target.Attr.OverlayFix(BATTLE_ATTR_TYPE.Extra, (int)BATTLE_EXTRA_ATTR.Stiffness, 100);
        Strike(new Punch(1, (HardValue, 1100)));
        StepsTo(ACTION_STATE.Idle);
        Arena.Steps(18);
        // Two raises by half have compounded, 100 to 150 to 225. 18 free steps are 576 ms, short
        // of the exit time of 640 ms, which the next two steps complete.
        Assert.Equal(225, Stiffness());
        Arena.Steps(2);
        Assert.Equal(100, Stiffness());

        int Stiffness() => Target.Attr.GetValue(BATTLE_ATTR_TYPE.Extra, (int)BATTLE_EXTRA_ATTR.Stiffness).integer;
    }

    [Fact]
    public void TheBandOfItsHpDecidesHowMuchAUnitIsSpared()
    {
        (Target.ProtectType, Target.HpProtectDatas) = (ProtectType.Pvp, [new(700, 250), new(400, 500)]);
        // HP falls to 8000, 5000 and 3000: above 700 per mille the rate is 0.25, above 400 it is
        // 0.5, and below that nothing is spared.
        var spared = new[] { 2000, 3000, 2000 }.Select(damage =>
        {
            Strike(new Punch(damage));
            return Target.Attr.GetValue(BATTLE_ATTR_TYPE.HighAttr, (int)BATTLE_HIGH_ATTR.MagicDamageFreeRate).single;
        });
        Assert.Equal([0.25f, 0.5f, 0], spared.ToArray());
    }

    [Theory]
    [InlineData(ProtectType.Pvp, 8500)]
    [InlineData(ProtectType.Pve, 8000)]
    public void OnlyTheRulesOfPvpLessenDamageInTheAir(ProtectType rules, int hp)
    {
        (Target.ProtectType, Target.StateProtectValue) = (rules, FFactor.half);
        // The launch hits a standing unit and costs the full 1000. Only the second hit is halved,
        // and only under Pvp.
        Strike(Punch.Launch(1000, 6000));
        Arena.Steps();
        Strike(new Punch(1000));
        Assert.Equal(hp, Target.Attr.HP);
    }
}
