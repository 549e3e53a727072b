/*
 * Checks how an attribute sheet turns its separate contributions into final values: origin, flat
 * and rate additions, extra additions, anger additions, links, level growth and discounts. Each
 * test takes a fresh unit from the room, changes its sheet through the Overlay, Discharge or Set
 * methods and reads the result back. Many tests read before and after a change, because a value
 * remembered from the first read must not survive it. Recorded turns the checksum data into a
 * list, which lets two whole sheets be compared at once.
 */
namespace Frameward.Game.Tests.Battle.Attributes;

public sealed class AttributeSheetTests : IDisposable
{
    /// <summary>
    /// Base and High are main types, the others are sub types within one of them. PhyAtk and Sou
    /// are both 2, so a sub type means nothing without its main type.
    /// </summary>
    private const int Base = 1, High = 2, PhyAtk = 2, PhyDef = 4, Str = 0, Intel = 1, Sou = 2, MagicAtk = 3;

    private readonly AttributeRoom _room = new();

    public void Dispose() => _room.Dispose();

    /// <summary>
    /// The result is (origin + fix) × (1 + rate), raised to 0 if negative and cut to a whole
    /// number, plus extra. The third row settles the order: 100 × -0.5 becomes 0 before 7 is added,
    /// while a rate applied to 107 would end at 0. Results print as numerator:denominator, so 70:10
    /// is 7.
    /// </summary>
    [Theory]
    [InlineData(50, -80, 0, 0, "0:10")]
    [InlineData(10, 0, 0.25f, 0, "120:10")] // 12.5 cut off
    [InlineData(100, 0, -1.5f, 7, "70:10")]
    [InlineData(100, 50, 0.1f, 7, "1720:10")]
    public void TheRateCountsBeforeTheExtraAddition(int origin, int fix, float rate, int extra, string expected)
    {
        var sheet = _room.Monster().Attr;
        sheet.SetOriginProperty(High, PhyAtk, new FFactor(origin, 1));
        sheet.OverlayFix(High, PhyAtk, fix);
        sheet.OverlayRate(High, PhyAtk, rate);
        sheet.OverlayExtraFix(High, PhyAtk, new FFactor(extra, 1));
        Assert.Equal(expected, sheet.GetValue(High, PhyAtk).ToString());
    }

    /// <summary>
    /// A rate of -0.8 would leave 20 of 100 defence, but the loss stops at 50. Setting IsAngrying
    /// after the first read also shows that the flag refreshes a value already computed.
    /// </summary>
    [Fact]
    public void WeakeningTakesAtMostHalfOfTheDefenceExceptInAnger()
    {
        var sheet = _room.Monster().Attr;
        sheet.OverlayFix(High, PhyDef, 100);
        sheet.OverlayRate(High, PhyDef, -0.8f);
        Assert.Equal(50, sheet.GetValue(High, PhyDef).integer);
        sheet.IsAngrying = true;
        Assert.Equal(20, sheet.GetValue(High, PhyDef).integer);
    }

    /// <summary>
    /// Compares the printed fraction, so the denominator has to return to its old value as well as
    /// the sum. 13049/5000 is 2.6098, and a total kept in thousandths would lose the last digit
    /// when -0.030 comes and goes.
    /// </summary>
    [Fact]
    public void WhatIsTakenBackLeavesNothingBehind()
    {
        var sheet = _room.Monster().Attr;
        for (int i = 0; i < 10; i++)
            sheet.OverlayRate(High, PhyAtk, new FFactor(390));
        for (int i = 0; i < 10; i++)
            sheet.DischargeRate(High, PhyAtk, new FFactor(390));
        Assert.Equal("0:1000", sheet.GetRateValue(High, PhyAtk).ToString());

        // Sums of other sources can be finer than what comes and goes.
        sheet.OverlayRate(High, PhyAtk, new FFactor(13049, 5000));
        sheet.OverlayRate(High, PhyAtk, new FFactor(-30));
        sheet.DischargeRate(High, PhyAtk, new FFactor(-30));
        Assert.Equal("13049:5000", sheet.GetRateValue(High, PhyAtk).ToString());
    }

    [Fact]
    public void AngerAdditionsCountOnlyInAnger()
    {
        // Strength feeds physical attack at one half per point here: 10 gives 5, and 10 + 30 in
        // anger gives 20. The addition is then discharged while anger still lasts, which must take
        // effect at once.
        var sheet = _room.Monster().Attr;
        sheet.OverlayFix(Base, Str, 10);
        sheet.OverlayAngryProp(Base, Str, ATTR_OVERLAY_TYPE.AngryFixNumAdd, new FFactor(30, 1));
        Assert.Equal((10, 5), (sheet.GetValue(Base, Str).integer, sheet.GetValue(High, PhyAtk).integer));
        sheet.IsAngrying = true;
        Assert.Equal((40, 20), (sheet.GetValue(Base, Str).integer, sheet.GetValue(High, PhyAtk).integer)); // links follow the anger too
        sheet.DischargeAngry(Base, Str, ATTR_OVERLAY_TYPE.AngryFixNumAdd, new FFactor(30, 1));
        Assert.Equal(10, sheet.GetValue(Base, Str).integer);
    }

    /// <summary>
    /// The first 100 points give 50, the next 100 only 20 more and the following 300 only 40 more,
    /// so each band applies to its own part of the source and not to the whole.
    /// </summary>
    [Theory]
    [InlineData(80, 40)]
    [InlineData(100, 50)]
    [InlineData(200, 70)]
    [InlineData(500, 110)]
    public void ALinkAddsItsBands(int source, int expected)
    {
        var sheet = _room.Monster().Attr;
        sheet.OverlayFix(Base, Str, source);
        Assert.Equal(expected, sheet.GetValue(High, PhyAtk).integer);
    }

    /// <summary>A checksum reads everything; a sheet that nobody looked at must come to the same values.</summary>
    [Fact]
    public void ValuesDoNotDependOnWhoReadThemBefore()
    {
        // The fixed seed makes a failure repeatable. Each step is drawn once, outside the inner
        // loop, so both sheets receive the same operations.
        var random = new Random(3);
        BattleAttribute watched = _room.Monster().Attr, alone = _room.Monster().Attr;
        for (int i = 0; i < 300; i++)
        {
            // The upper bounds are exclusive: main is 1 or 2 and sub is 0 to 3, a range that holds
            // both sources and targets of links.
            int main = random.Next(1, 3), sub = random.Next(4), value = random.Next(-50, 200);
            foreach (var sheet in new[] { watched, alone })
            {
                if (i % 3 == 0)
                    sheet.DischargeFix(main, sub, new FFactor(value, 3));
                else if (i % 7 == 0)
                    sheet.ClearAttr(main, sub);
                else
                    sheet.OverlayFix(main, sub, value / 7f);
                sheet.IsAngrying = i % 5 < 2;
            }
            watched.GetSyncData();
        }
        Assert.Equal(Recorded(alone), Recorded(watched));
    }

    [Fact]
    public void AChangeReachesThroughSeveralLinks()
    {
        var sheet = _room.Monster().Attr;
        // This read comes first on purpose, so that the later change has to reach a value that was
        // already computed.
        Assert.Equal(0, sheet.GetValue(High, MagicAtk).integer);
        sheet.OverlayFix(Base, Sou, 70); // soul feeds intellect, which feeds the magic attack
        Assert.Equal(70, sheet.GetValue(High, MagicAtk).integer);
    }

    /// <summary>
    /// With rules 1, 1000 defence counts one fifth and 30 Sou count double: 100 + 200 + 60 = 360.
    /// </summary>
    [Theory]
    [InlineData(0, 100)]
    [InlineData(1, 100 + 1000 / 5 + 30 * 2)]
    [InlineData(9, 100)] // no such rules
    public void FormulasCountOneAttributeTowardsAnother(int rules, int strength)
    {
        var sheet = _room.Monster().Attr;
        sheet.OverlayFix(Base, Str, 100);
        sheet.OverlayFix(High, PhyDef, 1000);
        sheet.OverlayFix(Base, Sou, 30);
        Assert.Equal(strength, sheet.GetValueWithTranslate(BATTLE_ATTR_TYPE.BaseAttr, Str, rules).integer);
    }

    /// <summary>
    /// Of the two tens only the flat addition is halved, giving 10 + 5 = 15, while
    /// GetFixValueWithOrign still reports 20. Intel receives 15 through its link, so the discount
    /// is not taken a second time on the way.
    /// </summary>
    [Fact]
    public void DiscountsLeaveTheOriginAlone()
    {
        ClientPlayer.AttrDiscountType = AttrDiscountType.PvpFair;
        var sheet = _room.Monster().Attr;
        sheet.OverlayOriginFix(Base, Sou, new FFactor(10, 1));
        sheet.OverlayFix(Base, Sou, 10);
        Assert.Equal(15, sheet.GetValue(Base, Sou).integer);
        Assert.Equal(20, sheet.GetFixValueWithOrign(Base, Sou).integer);
        Assert.Equal(15, sheet.GetValue(Base, Intel).integer);
    }

    /// <summary>
    /// Growth changes after level 10 and stops at level 30, so level 40 counts 10 + 20 levels.
    /// Strength grows by 0.5 in the first ten levels only, hence 500 in the numerator for each.
    /// </summary>
    [Theory]
    [InlineData(1, 3)]
    [InlineData(25, 3 * 10 + 7 * 15)]
    [InlineData(40, 3 * 10 + 7 * 20)]
    public void HeroesGrowByTheirCurve(int level, int expected)
    {
        var sheet = _room.Hero(level).Attr;
        sheet.ResetLevel(level); // counts once, however often it is set
        Assert.Equal(expected, sheet.GetFixValue(High, PhyAtk).integer);
        Assert.Equal(Math.Min(level, 10) * 500, sheet.GetFixValue(Base, Str).nom);
    }

    /// <summary>
    /// For a hero, the second whole point of speed adds 0.8 and the third only 0.26, while a
    /// monster keeps the full sum.
    /// </summary>
    [Theory]
    [InlineData(1.0f, 1000)]
    [InlineData(2.0f, 1800)]
    [InlineData(3.0f, 2060)]
    public void SpeedGainsOfHeroesDiminish(float speed, int expected)
    {
        var hero = _room.Hero().Attr;
        var monster = _room.Monster().Attr;
        foreach (var sheet in new[] { hero, monster })
            sheet.OverlayFix((int)BATTLE_ATTR_TYPE.Extra, (int)BATTLE_EXTRA_ATTR.AttackSpeedRate, speed);
        Assert.Equal(new FFactor(expected), hero.GetActualAttackSpeed());
        Assert.Equal(new FFactor((int)(speed * 1000)), monster.GetActualAttackSpeed());
    }

    [Fact]
    public void TheChecksumRecordsFourKinds()
    {
        var sheet = _room.Monster().Attr;
        sheet.OverlayFix(Base, Str, 12);
        var attrs = Recorded(sheet);
        // Records read main:sub:numerator:denominator, so 12 strength appears as 1:0:120:10. Both
        // the count and the order are fixed here, and adding an attribute changes them.
        Assert.Equal(95, attrs.Count);
        Assert.Equal(["1:0:120:10", "1:1:0:10"], attrs[..2]);
        Assert.Equal("4:31:0:10", attrs[^1]);
        Assert.DoesNotContain(attrs, text => text.StartsWith("4:8:"));
    }

    [Fact]
    public void StartingValuesComeFromTheColumnOfTheRecord()
    {
        // Column names and attributes do not match by name: baseSpr fills BaseIntel and baseBon
        // fills BaseSpirit. The maxHp value is 2^24 + 1, the first whole number a float cannot
        // hold.
        var config = new UnitAttrConfig { id = 9, baseSpr = 3, baseBon = 4, dexRate = 0.5f, maxHp = 16_777_217, CrackDefInt = 6 };
        var sheet = new BattleAttribute(_room.Monster(), config, 0);
        Assert.Equal((3, 4), (sheet.GetValue(Base, Intel).integer, sheet.GetValue(Base, (int)BATTLE_BASE_ATTR.BaseSpirit).integer));
        Assert.Equal("500:1000", (sheet.GetFixValueWithOrign(High, (int)BATTLE_HIGH_ATTR.DexRate)).ToString());
        Assert.Equal(6, sheet.GetValue(BATTLE_ATTR_TYPE.Extra, (int)BATTLE_EXTRA_ATTR.DefBreakDef).integer);
        Assert.Equal(16_777_216, sheet.GetMaxHp()); // single precision holds no more
        Assert.Equal(0, new BattleAttribute(_room.Monster(), null, 0).GetMaxHp());
    }

    /// <summary>
    /// For addType 0 a float is rounded down, so -12.7 becomes -13, unless the attribute is a rate.
    /// An unknown sub type gives null with addType 0 but is accepted with addType 1.
    /// </summary>
    [Theory]
    [InlineData(0, PhyAtk, 12.7f, "12000:1000")]
    [InlineData(0, PhyAtk, -12.7f, "-13000:1000")]
    [InlineData(1, PhyAtk, 12.7f, "12700:1000")]
    [InlineData(0, (int)BATTLE_HIGH_ATTR.DexRate, 0.7f, "700:1000")]
    [InlineData(0, 99, 1f, null)]
    [InlineData(1, 99, 1f, "1000:1000")]
    [InlineData(7, PhyAtk, 1f, null)]
    public void FieldsOfWholeNumbersRoundDown(int addType, int sub, float value, string? expected)
    {
        // The overload taking a factor cuts towards zero instead, so the same -12.7 becomes -12
        // there.
        Assert.Equal(expected, PropertyField.GetPropertyField(addType, High, sub, value)?.value.ToString());
        if (addType == 0 && value < 0)
            Assert.Equal("-12000:1000", PropertyField.GetPropertyField(addType, High, sub, FFactor.NewVFactorF1000(value))!.value.ToString());
    }

    /// <summary>
    /// Removes quotes and empty pieces, so that a failed comparison names a single attribute
    /// record.
    /// </summary>
    private static List<string> Recorded(BattleAttribute sheet) =>
        [.. System.Text.Encoding.UTF8.GetString(sheet.GetSyncData().attrs.Span).Replace("\"", "").Split(',', StringSplitOptions.RemoveEmptyEntries)];
}
