/*
 * Checks the values that BattleAttribute computes, using units whose configuration comes from
 * AttributeFixture. Most tests overlay bonuses on a new monster and read the final value; the hero
 * tests cover level growth and attack speed. Expected numbers follow from the fixture's link
 * ranges, growth records, formula and discounts, so a change there has to be carried over to the
 * cases here. Because results are cached and attributes depend on each other, several tests read a
 * value first and change its inputs afterwards.
 */
namespace Frameward.Game.Tests.Battle.Attributes;

public sealed class AttributeTests : IDisposable
{
    /// <summary>
    /// Numeric keys as the int overloads take them, a main type followed by a sub type. PhyDef,
    /// PhyAtk and MagicAtk belong to High; Str, Intel and Sou belong to Base.
    /// </summary>
    private const int Base = 1, High = 2, PhyAtk = 2, PhyDef = 4, Str = 0, Intel = 1, Sou = 2, MagicAtk = 3;

    /// <summary>
    /// xUnit creates a new instance of the class for each test case, so no case sees the units or
    /// bonuses of another.
    /// </summary>
    private readonly AttributeFixture _fixture = new();

    public void Dispose() => _fixture.Dispose();

    /// <summary>
    /// In the last row (100 + 50) × 1.1 + 7 = 172, printed as 1720:10. In the first, 50 - 80 is
    /// raised to 0. In the third, the negative product becomes 0 before the extra 7 is added, so a
    /// large penalty cannot consume the extra bonus.
    /// </summary>
    [Theory]
    [InlineData(50, -80, 0, 0, "0:10")]
    [InlineData(10, 0, 0.25f, 0, "120:10")] // 12.5 is rounded down
    [InlineData(100, 0, -1.5f, 7, "70:10")]
    [InlineData(100, 50, 0.1f, 7, "1720:10")]
    public void ExtraFlatBonusIsAppliedLast(int origin, int fix, float rate, int extra, string expected)
    {
        var attributes = _fixture.CreateMonster().Attr;
        attributes.SetOriginProperty(High, PhyAtk, new FFactor(origin, 1));
        attributes.OverlayFix(High, PhyAtk, fix);
        attributes.OverlayRate(High, PhyAtk, rate);
        attributes.OverlayExtraFix(High, PhyAtk, new FFactor(extra, 1));
        Assert.Equal(expected, attributes.GetValue(High, PhyAtk).ToString());
    }

    /// <summary>
    /// Outside rage, defence keeps at least half of its 100 points although the rate leaves only
    /// 20. The limit belongs to the read and not to the stored rate, which is why 20 appears as
    /// soon as the flag is set.
    /// </summary>
    [Fact]
    public void RageRemovesDefenceReductionLimit()
    {
        var attributes = _fixture.CreateMonster().Attr;
        attributes.OverlayFix(High, PhyDef, 100);
        attributes.OverlayRate(High, PhyDef, -0.8f);
        Assert.Equal(50, attributes.GetValue(High, PhyDef).integer);
        attributes.IsAngrying = true;
        Assert.Equal(20, attributes.GetValue(High, PhyDef).integer);
    }

    [Fact]
    public void PercentageBonusRemovalIsExact()
    {
        var attributes = _fixture.CreateMonster().Attr;
        // Ten times 0.390 is added and then removed one by one; any rounding on the way would
        // leave a remainder in the sum.
        for (int i = 0; i < 10; i++)
            attributes.OverlayRate(High, PhyAtk, new FFactor(390));
        for (int i = 0; i < 10; i++)
            attributes.DischargeRate(High, PhyAtk, new FFactor(390));
        Assert.Equal("0:1000", attributes.GetRateValue(High, PhyAtk).ToString());

        // The first bonus is not a multiple of 1/1000. Adding and removing another bonus must not change it.
        attributes.OverlayRate(High, PhyAtk, new FFactor(13049, 5000));
        attributes.OverlayRate(High, PhyAtk, new FFactor(-30));
        attributes.DischargeRate(High, PhyAtk, new FFactor(-30));
        Assert.Equal("13049:5000", attributes.GetRateValue(High, PhyAtk).ToString());
    }

    /// <summary>
    /// Covers the bonus through its whole life: stored but without effect, active once IsAngrying
    /// is set, and removed during rage. The attack values come from the link of 0.5 per strength
    /// point, 10 to 5 and 40 to 20.
    /// </summary>
    [Fact]
    public void RageBonusAppliesOnlyDuringRage()
    {
        var attributes = _fixture.CreateMonster().Attr;
        attributes.OverlayFix(Base, Str, 10);
        attributes.OverlayAngryProp(Base, Str, ATTR_OVERLAY_TYPE.AngryFixNumAdd, new FFactor(30, 1));
        Assert.Equal((10, 5), (attributes.GetValue(Base, Str).integer, attributes.GetValue(High, PhyAtk).integer));
        attributes.IsAngrying = true;
        Assert.Equal((40, 20), (attributes.GetValue(Base, Str).integer, attributes.GetValue(High, PhyAtk).integer)); // linked attributes change too
        attributes.DischargeAngry(Base, Str, ATTR_OVERLAY_TYPE.AngryFixNumAdd, new FFactor(30, 1));
        Assert.Equal(10, attributes.GetValue(Base, Str).integer);
    }

    /// <summary>
    /// Spirit gives 0.002 per point up to 100 and 0.001 beyond, so level 101 yields 0.200 + 0.001.
    /// </summary>
    [Theory]
    [InlineData(100, 200)]
    [InlineData(101, 201)]
    public void CriticalHitLevelGivesFractionalRate(int level, int expectedThousandths)
    {
        var attributes = _fixture.CreateMonster().Attr;
        attributes.OverlayFix(Base, (int)BATTLE_BASE_ATTR.BaseSpirit, level);
        // The rate is below 1 and its integer part would be 0, so it is multiplied by 1000 before
        // it is read.
        Assert.Equal(expectedThousandths, (attributes.GetValue(High, (int)BATTLE_HIGH_ATTR.PhyCritRate) * 1000L).integer);
    }

    /// <summary>
    /// Covers a value inside the first band, its exact end at 100, the second band (50 + 100 × 0.2
    /// = 70) and the open last band (50 + 40 + 200 × 0.1 = 110).
    /// </summary>
    [Theory]
    [InlineData(80, 40)]
    [InlineData(100, 50)]
    [InlineData(200, 70)]
    [InlineData(500, 110)]
    public void StrengthGivesDiminishingAttackBonus(int source, int expected)
    {
        var attributes = _fixture.CreateMonster().Attr;
        attributes.OverlayFix(Base, Str, source);
        Assert.Equal(expected, attributes.GetValue(High, PhyAtk).integer);
    }

    /// <summary>Computing a checksum caches all attributes, so later changes must update the cached values.</summary>
    [Fact]
    public void CachedValuesMatchUncachedValues()
    {
        // Both units go through the same 300 steps drawn from a fixed seed. Only the first is read
        // in between, so a cached value that misses an update shows up as a difference at the end.
        var random = new Random(3);
        BattleAttribute readAttributes = _fixture.CreateMonster().Attr, unreadAttributes = _fixture.CreateMonster().Attr;
        for (int i = 0; i < 300; i++)
        {
            int main = random.Next(1, 3), sub = random.Next(4), value = random.Next(-50, 200);
            foreach (var attributes in new[] { readAttributes, unreadAttributes })
            {
                // Multiples of 3 remove a bonus, other multiples of 7 clear the attribute and the
                // rest add one. Thirds and sevenths are used because they have no exact decimal
                // form.
                if (i % 3 == 0)
                    attributes.DischargeFix(main, sub, new FFactor(value, 3));
                else if (i % 7 == 0)
                    attributes.ClearAttr(main, sub);
                else
                    attributes.OverlayFix(main, sub, value / 7f);
                attributes.IsAngrying = i % 5 < 2;
            }
            // Reads the recorded attributes of this unit, so that the next step meets filled
            // caches.
            readAttributes.GetSyncData();
        }
        Assert.Equal(GetChecksumInputs(unreadAttributes), GetChecksumInputs(readAttributes));
    }

    [Fact]
    public void ChangePropagatesThroughDependentAttributes()
    {
        var attributes = _fixture.CreateMonster().Attr;
        // Caches MagicAtk before its indirect source changes; without this read the test would
        // pass even if nothing were invalidated.
        Assert.Equal(0, attributes.GetValue(High, MagicAtk).integer);
        attributes.OverlayFix(Base, Sou, 70); // BaseSou increases BaseIntel, which increases MagicAtk
        Assert.Equal(70, attributes.GetValue(High, MagicAtk).integer);
    }

    /// <summary>
    /// Formula 1 needs 5 defence or 0.5 BaseSou for one strength point, since its source values are
    /// thousandths. That gives 100 + 200 + 60, and its rows with a zero source value or another
    /// target add nothing.
    /// </summary>
    [Theory]
    [InlineData(0, 100)]
    [InlineData(1, 100 + 1000 / 5 + 30 * 2)]
    [InlineData(9, 100)] // unknown formula
    public void FormulaAddsWeightedValuesOfOtherAttributes(int translateId, int strength)
    {
        var attributes = _fixture.CreateMonster().Attr;
        attributes.OverlayFix(Base, Str, 100);
        attributes.OverlayFix(High, PhyDef, 1000);
        attributes.OverlayFix(Base, Sou, 30);
        Assert.Equal(strength, attributes.GetValueWithTranslate(BATTLE_ATTR_TYPE.BaseAttr, Str, translateId).integer);
    }

    [Fact]
    public void PvpScalingAppliesOnlyToBonuses()
    {
        // Set before the unit is created and put back by the fixture's Dispose.
        ClientPlayer.AttrDiscountType = AttrDiscountType.PvpFair;
        var attributes = _fixture.CreateMonster().Attr;
        attributes.OverlayOriginFix(Base, Sou, new FFactor(10, 1));
        attributes.OverlayFix(Base, Sou, 10);
        Assert.Equal(15, attributes.GetValue(Base, Sou).integer);
        Assert.Equal(20, attributes.GetFixValueWithOrign(Base, Sou).integer);
        // BaseIntel takes over the scaled 15 from BaseSou unchanged; scaling the linked part again
        // would give less.
        Assert.Equal(15, attributes.GetValue(Base, Intel).integer);
    }

    /// <summary>
    /// Level 25 takes ten levels at 3 and fifteen at 7. The configured intervals end at level 30,
    /// so level 40 gains no more than level 30 would.
    /// </summary>
    [Theory]
    [InlineData(1, 3)]
    [InlineData(25, 3 * 10 + 7 * 15)]
    [InlineData(40, 3 * 10 + 7 * 20)]
    public void AttributeGrowthDependsOnLevelRange(int level, int expected)
    {
        var attributes = _fixture.CreateHero(level).Attr;
        attributes.ResetLevel(level); // setting the level again must not add its bonuses twice
        Assert.Equal(expected, attributes.GetFixValue(High, PhyAtk).integer);
        // Growth of 0.5 strength exists only in the first interval; the numerator counts
        // thousandths, so level 1 gives 500 and both higher levels give 5000.
        Assert.Equal(Math.Min(level, 10) * 500, attributes.GetFixValue(Base, Str).nom);
    }

    /// <summary>
    /// A total of 2.0 counts as 1.8 and 3.0 as 2.06 for a hero. The monster gets the same bonus and
    /// serves as the control, because its speed stays linear.
    /// </summary>
    [Theory]
    [InlineData(1.0f, 1000)]
    [InlineData(2.0f, 1800)]
    [InlineData(3.0f, 2060)]
    public void HeroAttackSpeedHasDiminishingReturns(float speed, int expected)
    {
        var hero = _fixture.CreateHero().Attr;
        var monster = _fixture.CreateMonster().Attr;
        foreach (var attributes in new[] { hero, monster })
            attributes.OverlayFix((int)BATTLE_ATTR_TYPE.Extra, (int)BATTLE_EXTRA_ATTR.AttackSpeedRate, speed);
        Assert.Equal(new FFactor(expected), hero.GetActualAttackSpeed());
        Assert.Equal(new FFactor((int)(speed * 1000)), monster.GetActualAttackSpeed());
    }

    [Fact]
    public void ChecksumDataContainsFourAttributeTypes()
    {
        var attributes = _fixture.CreateMonster().Attr;
        attributes.OverlayFix(Base, Str, 12);
        var values = GetChecksumInputs(attributes);
        // The exact count, the first two records and the last one pin the layout of the data. The
        // colon after 4:8 keeps the check to that one sub type.
        Assert.Equal(95, values.Count);
        Assert.Equal(["1:0:120:10", "1:1:0:10"], values[..2]);
        Assert.Equal("4:31:0:10", values[^1]);
        Assert.DoesNotContain(values, text => text.StartsWith("4:8:"));
    }

    [Fact]
    public void InitialValuesComeFromUnitAttrConfig()
    {
        // The values differ from each other so that a swapped column is noticed: baseSpr goes to
        // BaseIntel, baseBon to BaseSpirit and CrackDefInt to DefBreakDef.
        var config = new UnitAttrConfig { id = 9, baseSpr = 3, baseBon = 4, dexRate = 0.5f, maxHp = 16_777_217, CrackDefInt = 6 };
        var attributes = new BattleAttribute(_fixture.CreateMonster(), config, 0);
        Assert.Equal((3, 4), (attributes.GetValue(Base, Intel).integer, attributes.GetValue(Base, (int)BATTLE_BASE_ATTR.BaseSpirit).integer));
        Assert.Equal("500:1000", (attributes.GetFixValueWithOrign(High, (int)BATTLE_HIGH_ATTR.DexRate)).ToString());
        Assert.Equal(6, attributes.GetValue(BATTLE_ATTR_TYPE.Extra, (int)BATTLE_EXTRA_ATTR.DefBreakDef).integer);
        Assert.Equal(16_777_216, attributes.GetMaxHp()); // the configured value is rounded to single precision
        // A unit without a config record starts with no HP and does not throw.
        Assert.Equal(0, new BattleAttribute(_fixture.CreateMonster(), null, 0).GetMaxHp());
    }

    /// <summary>
    /// Only addType 0 on an attribute that is not a rate loses its fraction: 12.7 becomes 12, while
    /// DexRate keeps 0.7. Null means that no field was made, as for addType 7 or for a flat bonus
    /// to unknown sub type 99.
    /// </summary>
    [Theory]
    [InlineData(0, PhyAtk, 12.7f, "12000:1000")]
    [InlineData(0, PhyAtk, -12.7f, "-13000:1000")]
    [InlineData(1, PhyAtk, 12.7f, "12700:1000")]
    [InlineData(0, (int)BATTLE_HIGH_ATTR.DexRate, 0.7f, "700:1000")]
    [InlineData(0, 99, 1f, null)]
    [InlineData(1, 99, 1f, "1000:1000")]
    [InlineData(7, PhyAtk, 1f, null)]
    public void OnlyFlatBonusesToIntegerAttributesAreRounded(int addType, int sub, float value, string? expected)
    {
        Assert.Equal(expected, PropertyField.GetPropertyField(addType, High, sub, value)?.value.ToString());
        // A float is floored but a factor is truncated, so one negative value gives -13 or -12
        // depending on the overload.
        if (addType == 0 && value < 0)
            Assert.Equal("-12000:1000", PropertyField.GetPropertyField(addType, High, sub, FFactor.NewVFactorF1000(value))!.value.ToString());
    }

    /// <summary>
    /// Splits the checksum text into main:sub:numerator:denominator records, in the order in which
    /// they were written.
    /// </summary>
    private static List<string> GetChecksumInputs(BattleAttribute attributes) =>
        [.. System.Text.Encoding.UTF8.GetString(attributes.GetSyncData().attrs.Span).Replace("\"", "").Split(',', StringSplitOptions.RemoveEmptyEntries)];
}
