using static Frameward.Game.Config.Tables.Skills.BATTLE_EFFECT_ATTR_TYPE;

namespace Frameward.Game.Tests.Battle.Hits;

public class HitProtectionTests : TwoMonsterTest
{
    private const int ProtectionBuffId = 1000 + (int)BUFF_TYPE.Bless;

    private bool HasProtectionBuff => Target.BuffController.HasBuff((int)BUFF_TYPE.Bless);

    [Theory]
    [InlineData(1999, false, LyingStatus.BeHurt)]
    [InlineData(2000, false, LyingStatus.Standup)]
    [InlineData(2000, true, LyingStatus.Standup)]
    public void KnockedDownUnitStandsUpAtDamageLimit(int damage, bool isInBounce, LyingStatus expected)
    {
        Target.LyingProtectData = new LyingProtectData(200, ProtectionBuffId, null);
        ApplyHit(TestHit.CreateLaunchHit(5000, 6000));
        Assert.True(Arena.RunStepsUntil(() => isInBounce ? Target.IsHitGround && Target.IsAboveBirthY() : State == ACTION_STATE.Lying));
        ApplyHit(new TestHit(damage));
        Arena.RunSteps();

        Assert.Equal(expected, Target.ActionStateController.GetCurState<LyingActionState>()?.GetCurLyingStatus());
        Assert.Equal((expected == LyingStatus.Standup, false), (HasProtectionBuff, Target.IsAboveBirthY()));
    }

    [Theory]
    [InlineData(ProtectType.Pve, true)]
    [InlineData(ProtectType.Pvp, false)]
    public void GravityIncreasesAtJuggleDamageLimit(ProtectType rules, bool isGravityResetOnLanding)
    {
        (Target.ProtectType, Target.UpProtectData) = (rules, new UpProtectData(100, 50, 1000, null));
        ApplyHit(TestHit.CreateLaunchHit(1, 9000));
        Arena.RunSteps();
        var normalGravity = Target.GetRealGravity().integer;
        var gravityFactors = new[] { 1000, 499, 1, 500 }.Select(damage =>
        {
            ApplyHit(TestHit.CreateLaunchHit(damage, 9000));
            Arena.RunSteps(2);
            return Target.GetRealGravity().integer / normalGravity;
        });
        Assert.Equal([1, 1, 2, 4], gravityFactors.ToArray());

        RunUntilStateAndCountSteps(ACTION_STATE.Lying);
        Assert.Equal(isGravityResetOnLanding, Target.IsNormalGravityRate());
    }

    [Theory]
    [InlineData(10_000, 3500, 0, 0, true)]
    [InlineData(10_000, 2000, 0, 0, false)]
    [InlineData(10_000, 2000, 90, 1100, true)]
    [InlineData(10_000, 2000, 95, 1100, false)] // the damage window ends after 3 s
    [InlineData(3000, 100, 0, 2800, false)]
    public void StandingUnitFallsWhenDamageLimitIsReached(int hp, int first, int steps, int second, bool isFalling)
    {
        (Target.ProtectType, Target.StandProtectData) = (ProtectType.Pvp, new StandProtectData(300, ProtectionBuffId, null));
        Target.Attr.SetHp(hp);
        ApplyHit(new TestHit(first));
        Arena.RunSteps(steps);
        if (second > 0)
            ApplyHit(new TestHit(second));
        Assert.Equal((isFalling, isFalling), (State == ACTION_STATE.Fall, HasProtectionBuff));
    }

    [Theory]
    [InlineData(false, "Standing")]
    [InlineData(true, "")]
    public void OnlyDamageStartsStandingProtection(bool isHealing, string shownThresholds)
    {
        var scripts = (TestScriptHost)ApplicationHost.Instance!;
        scripts.CreateLua().DoString("function CsharpBridge.SetBattleViewProtectSign(_, kind, isOn) if kind == 2 and isOn then note('Standing') end end");
        (Target.ProtectType, Target.StandProtectData) = (ProtectType.Pvp, new StandProtectData(200, 0, null));
        ApplyHit(new TestHit(1) { Effect = { hitOutput = (int)(isHealing ? HIT_OUTPUT_TYPE.REINFORCE : HIT_OUTPUT_TYPE.DAMAGE) } });
        Assert.Equal(shownThresholds, scripts.TakeRecordedCalls());
    }

    [Fact]
    public void FallingUnitStopsAttackingAndIsProtectedOnce()
    {
        const int ClubSkillId = 30100;
        (Target.ProtectType, Target.StandProtectData) = (ProtectType.Pvp, new StandProtectData(200, ProtectionBuffId, null));
        int buffs = 0;
        Attacker.AddLogicEvent(LOGICEVENT_TYPE.UnitAddBuff);
        Attacker.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnUnitAddBuff, (_, args) => buffs += args[1].Int == ProtectionBuffId ? 1 : 0);
        foreach (int first in new[] { 0, 100 })
        {
            Target.BuffController.RemoveBuffWithIds([ProtectionBuffId]);
            Target.Attr.SetHp(10_000);
            buffs = 0;
            if (first > 0)
                ApplyHit(new TestHit(first));
            Target.FreeSkillBySkillId(ClubSkillId, 0, null);
            Arena.RunSteps(2);
            Assert.True(Target.SkillController.IsInSkillAction());
            ApplyHit(TestHit.CreateLaunchHit(3000, 6000));
            Arena.RunSteps();
            Assert.Equal((ACTION_STATE.Fall, false, false, 1), (State, Target.SkillController.IsInSkillAction(), Target.IsAboveBirthY(), buffs));
            RunUntilStateAndCountSteps(ACTION_STATE.Idle);
            Arena.RunSteps(100);
        }
    }

    [Fact]
    public void LongHitStunRaisesHitStunResistanceTemporarily()
    {
        Target.HardProtectData = new HardProtectData(enterTime: 320, exitTime: 640, changeTime: 320, hardValue: 500, null);
        Target.Attr.OverlayFix(BATTLE_ATTR_TYPE.Extra, (int)BATTLE_EXTRA_ATTR.Stiffness, 100);
        ApplyHit(new TestHit(1, (HardValue, 1100)));
        RunUntilStateAndCountSteps(ACTION_STATE.Idle);
        Arena.RunSteps(18);
        Assert.Equal(225, Stiffness());
        Arena.RunSteps(2);
        Assert.Equal(100, Stiffness());

        int Stiffness() => Target.Attr.GetValue(BATTLE_ATTR_TYPE.Extra, (int)BATTLE_EXTRA_ATTR.Stiffness).integer;
    }

    [Fact]
    public void ChainOfShortHitStunsCountsAsLongOne()
    {
        Target.HardProtectData = new HardProtectData(enterTime: 640, exitTime: 640, changeTime: 320, hardValue: 500, null);
        Target.Attr.OverlayFix(BATTLE_ATTR_TYPE.Extra, (int)BATTLE_EXTRA_ATTR.Stiffness, 10);
        for (int i = 0; i < 8; i++)
        {
            ApplyHit(new TestHit(1, (HardValue, 300)));
            Arena.RunSteps(5);
        }
        Assert.True(Target.Attr.GetValue(BATTLE_ATTR_TYPE.Extra, (int)BATTLE_EXTRA_ATTR.Stiffness) > 10);
    }

    [Fact]
    public void HpRangeDeterminesDamageReduction()
    {
        (Target.ProtectType, Target.HpProtectDatas) = (ProtectType.Pvp, [new(700, 250), new(400, 500)]);
        var damageReductions = new[] { 2000, 3000, 2000 }.Select(damage =>
        {
            ApplyHit(new TestHit(damage));
            return Target.Attr.GetValue(BATTLE_ATTR_TYPE.HighAttr, (int)BATTLE_HIGH_ATTR.MagicDamageFreeRate).single;
        });
        Assert.Equal([0.25f, 0.5f, 0], damageReductions.ToArray());
    }

    [Theory]
    [InlineData(ProtectType.Pvp, 8500)]
    [InlineData(ProtectType.Pve, 8000)]
    public void AirborneUnitTakesReducedDamageOnlyInPvp(ProtectType rules, int hp)
    {
        (Target.ProtectType, Target.StateProtectValue) = (rules, FFactor.half);
        ApplyHit(TestHit.CreateLaunchHit(1000, 6000));
        Arena.RunSteps();
        ApplyHit(new TestHit(1000));
        Assert.Equal(hp, Target.Attr.HP);
    }
}
