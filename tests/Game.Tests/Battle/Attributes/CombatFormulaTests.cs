/*
 * Checks the formulas that set one unit's attributes against another's: hit chance, damage,
 * critical hits, healing, choice of element and resistance. An attacker and a target are created
 * from the same record, so a test only has to set the attributes in which they differ.
 * CreateEffect describes the skill effect, and GetDamage passes it to GetDexDamage on the
 * attacker's sheet. Rates are given in thousandths, so 1000 stands for 100 percent.
 */
namespace Frameward.Game.Tests.Battle.Attributes;

public sealed class CombatFormulaTests : IDisposable
{
    private const int Base = 1, High = 2, Element = 3, Extra = 4;

    private readonly AttributeFixture _fixture = new();
    private readonly BattleMonster _attacker, _target;

    /// <summary>
    /// Field initializers run before the constructor body, so the fixture is ready when the units
    /// are created.
    /// </summary>
    public CombatFormulaTests() => (_attacker, _target) = (_fixture.CreateMonster(), _fixture.CreateMonster());

    public void Dispose() => _fixture.Dispose();

    private BattleAttribute Attacker => _attacker.Attr;
    private BattleAttribute Target => _target.Attr;

    private static BattleEffectAttrConfig CreateEffect(params (BATTLE_EFFECT_ATTR_TYPE Type, int Value)[] attributes) =>
        new() { Attrs = [.. attributes.Select(attribute => new BattleEffectAttrConfig.Attr { type = (int)attribute.Type, value = attribute.Value })] };

    /// <summary>
    /// The element is passed by reference, so each call starts with a fresh local set to None.
    /// </summary>
    private long GetDamage(BattleEffectAttrConfig? effect, DAMAGE_TYPE type = DAMAGE_TYPE.Physics, bool isCrit = false)
    {
        var element = DAMAGE_ELEMENT_TYPE.None;
        return Attacker.GetDexDamage(Target, type, ref element, effect, isCrit, 0, 0);
    }

    /// <summary>
    /// The chance is dex minus dodge: 0.3 - 0.1 is raised to 0.5 and 1.4 is lowered to 1.
    /// SetOriginProperty replaces the configured dexRate of 1 instead of adding to it.
    /// </summary>
    [Theory]
    [InlineData(0.3f, 0.1f, 500)]
    [InlineData(0.9f, 0.1f, 800)]
    [InlineData(1.4f, 0f, 1000)]
    public void HitChanceIsClampedBetweenHalfAndOne(float dex, float dodge, int expected)
    {
        Attacker.SetOriginProperty(High, (int)BATTLE_HIGH_ATTR.DexRate, FFactor.NewVFactorF1000(dex));
        Target.SetOriginProperty(High, (int)BATTLE_HIGH_ATTR.DodgeRate, FFactor.NewVFactorF1000(dodge));
        Assert.Equal(new FFactor(expected), Attacker.GetDex(Target));
    }

    [Fact]
    public void FixedDamageIsAddedToMinimumDamage()
    {
        Assert.Equal(101, GetDamage(CreateEffect((BATTLE_EFFECT_ATTR_TYPE.DamageFixedValue, 100)), DAMAGE_TYPE.None));
        Assert.Equal(1, GetDamage(null));
        // A true damage rate of 50 thousandths of 10000 HP gives 500, and the fixed 30 is added
        // without scaling.
        Assert.Equal(1 + 500 + 30, GetDamage(CreateEffect((BATTLE_EFFECT_ATTR_TYPE.TrueDamageRate, 50), (BATTLE_EFFECT_ATTR_TYPE.TrueFixDamage, 30))));
        // The target's HpRateInt divides the total: 101 / 3 is cut to 33.
        Target.SetOriginProperty(Extra, (int)BATTLE_EXTRA_ATTR.HpRateInt, new FFactor(3, 1));
        Assert.Equal(33, GetDamage(CreateEffect((BATTLE_EFFECT_ATTR_TYPE.DamageFixedValue, 100)), DAMAGE_TYPE.None));
    }

    /// <summary>
    /// The expected 1000 is not 1001, so the minimum of 1 is a lower limit for the scaled part and
    /// not an addition to it. Extreme defence still lets 20 percent through.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 0, 1000)]
    [InlineData(0, 250, 0, 2000)] // 250 strength doubles the damage
    [InlineData(160, 0, 0, 500)] // 160 defence halves the damage for a target of level 0
    [InlineData(0, 0, 20, 1200)] // 1 + 1.5 × 20 / 200, rounded to tenths
    [InlineData(1_000_000, 0, 0, 200)]
    public void DamageDependsOnStrengthDefenceAndLevel(int defence, int strength, int levelDifference, long expected)
    {
        Attacker.OverlayExtraFix(High, (int)BATTLE_HIGH_ATTR.PhyAtk, new FFactor(1000, 1));
        Attacker.OverlayExtraFix(Base, (int)BATTLE_BASE_ATTR.BaseStr, new FFactor(strength, 1));
        // 250 strength also gives 100 × 0.5 + 150 × 0.2 = 80 attack through its link, which would
        // hide the effect of strength itself.
        if (strength > 0)
            Attacker.OverlayExtraFix(High, (int)BATTLE_HIGH_ATTR.PhyAtk, new FFactor(-80, 1)); // removes the attack bonus from strength
        Attacker.OverlayFix(High, (int)BATTLE_HIGH_ATTR.AtkInt, levelDifference);
        Target.OverlayFix(High, (int)BATTLE_HIGH_ATTR.PhyDef, defence);
        Assert.Equal(expected, GetDamage(CreateEffect((BATTLE_EFFECT_ATTR_TYPE.DamageRate, 1000))));
    }

    /// <summary>
    /// A rate of 1.2 is raised to 1.5, while 200 resilience lowers 2.0 to 1.6. The 1 added to the
    /// expectation comes from the minimum damage.
    /// </summary>
    [Theory]
    [InlineData(1.2f, 0, 1500)]
    [InlineData(2.0f, 200, 1600)]
    public void CriticalDamageIsAtLeast150Percent(float rate, int resilience, long expected)
    {
        Attacker.OverlayFix(High, (int)BATTLE_HIGH_ATTR.CritDamageRate, rate);
        Target.OverlayFix(High, (int)BATTLE_HIGH_ATTR.ResilienceInt, resilience);
        Assert.Equal(expected + 1, GetDamage(CreateEffect((BATTLE_EFFECT_ATTR_TYPE.DamageFixedValue, 1000)), isCrit: true));
    }

    [Fact]
    public void AttackUsesTwoRandomNumbers()
    {
        // Seeding starts the count again. One draw more or less would shift each later number of
        // the seeded sequence.
        BattleRandom.SetSeed(2);
        var element = DAMAGE_ELEMENT_TYPE.None;
        var effect = CreateEffect((BATTLE_EFFECT_ATTR_TYPE.DamageFixedValue, 100), (BATTLE_EFFECT_ATTR_TYPE.RecoverFixedValue, 70));
        var result = Attacker.GetAttackResult(Target, DAMAGE_TYPE.Physics, ref element, new BattleEffectConfig(), effect, 0, out long damage);
        Assert.Equal((ATTACKRESULT_TYPE.Normal, 101, 2), (result, damage, BattleRandom.GetRandomNum()));

        var healing = new BattleEffectConfig { hitOutput = (int)HIT_OUTPUT_TYPE.REINFORCE };
        result = Attacker.GetAttackResult(Target, DAMAGE_TYPE.None, ref element, healing, effect, 0, out damage);
        // The same effect now heals: the recover value is used without the minimum of 1, and the
        // count stays at 2 because healing draws nothing.
        Assert.Equal((ATTACKRESULT_TYPE.Normal, 70, 2), (result, damage, BattleRandom.GetRandomNum()));
    }

    /// <summary>
    /// In both ties the winner is the element that stands later in the list passed below: Fire
    /// after Dark, and Light after Fire.
    /// </summary>
    [Theory]
    [InlineData(5, 3, 3, 0, DAMAGE_ELEMENT_TYPE.Fire)]
    [InlineData(5, 3, 0, 5, DAMAGE_ELEMENT_TYPE.Fire)]
    [InlineData(3, 0, 3, 0, DAMAGE_ELEMENT_TYPE.Light)]
    public void AttackUsesStrongestElement(int fire, int ice, int light, int dark, DAMAGE_ELEMENT_TYPE expected)
    {
        var attacks = new[] { (BATTLE_ELEMENT_ATTR.FireAtk, fire), (BATTLE_ELEMENT_ATTR.IceAtk, ice),
            (BATTLE_ELEMENT_ATTR.LightAtk, light), (BATTLE_ELEMENT_ATTR.DarkAtk, dark) };
        foreach (var (attribute, value) in attacks)
            Attacker.OverlayFix(Element, (int)attribute, value);
        Assert.Equal(expected,
            Attacker.GetUnitElementType([DAMAGE_ELEMENT_TYPE.Dark, DAMAGE_ELEMENT_TYPE.Ice, DAMAGE_ELEMENT_TYPE.Fire, DAMAGE_ELEMENT_TYPE.Light]));
    }

    [Fact]
    public void ResistanceShortensHitStunAndDebuffs()
    {
        Assert.Equal(300, BattleAttribute.GetHurtHardTime(new FFactor(500, 1), FFactor.zero, 200));
        Assert.Equal(0, BattleAttribute.GetHurtHardTime(FFactor.zero, new FFactor(500, 1), 200));
        // 2000 spirit takes a quarter off the time and 40 StunDef a further 40 percent: 1000 ×
        // 0.75 × 0.6 = 450. Buff type 2 is named by no listing row and keeps its full time despite
        // the spirit.
        Target.OverlayFix(Base, (int)BATTLE_BASE_ATTR.BaseSpirit, 2000);
        Assert.Equal(750, Target.GetBuffDefTime((BUFF_TYPE)1, 1000));
        Target.OverlayFix(Extra, (int)BATTLE_EXTRA_ATTR.StunDef, 40);
        Assert.Equal(450, Target.GetBuffDefTime((BUFF_TYPE)1, 1000));
        Assert.Equal(1000, Target.GetBuffDefTime((BUFF_TYPE)2, 1000));
        Assert.Equal(60, Target.GetBuffRateDamage(100, Extra, (int)BATTLE_EXTRA_ATTR.StunDef));
    }
}
