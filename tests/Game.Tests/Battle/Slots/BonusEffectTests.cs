/*
 * Checks how RandEffectControl turns bonus rows into hero attributes and skill changes. The tests
 * write config rows as JSON, start a battle, register bonuses by id or as an ItemSecretAttr, and
 * then call ApplyRandEffects. Registering comes first and applying second, so the attribute tests
 * read the value before the add and again after the apply, and compare only the difference.
 * CreateBattleWithAttributeSet supplies the attribute row that those tests point at.
 */
using Netprotocol;
using static Frameward.Game.Tests.Battle.Slots.SkillSlotTestBattle;

namespace Frameward.Game.Tests.Battle.Slots;

public sealed class BonusEffectTests
{
    /// <summary>
    /// BonusEffectId names a row in EquipRands and another in MysteryRands; the same number can
    /// serve both because the tables are separate.
    /// </summary>
    private const int AttributeSetId = 9501, BonusEffectId = 9001;

    private static readonly CompositeKey _defenceKey = CompositeKey.Get(BATTLE_ATTR_TYPE.HighAttr, (int)BATTLE_HIGH_ATTR.PhyDef);
    private static readonly CompositeKey _attackSpeedKey = CompositeKey.Get(BATTLE_ATTR_TYPE.Extra, (int)BATTLE_EXTRA_ATTR.AttackSpeedRate);

    [Theory]
    [InlineData("", RandSource.EquipRands, RandSource.Title, 40)]
    [InlineData("", RandSource.Title, RandSource.Artifact, 40)]
    [InlineData("", RandSource.Artifact, RandSource.Title, 80)]
    [InlineData(""" "professionIds": [2, 1] """, RandSource.Title, RandSource.Title, 40)]
    [InlineData(""" "professionIds": [2] """, RandSource.Title, RandSource.Title, 0)]
    [InlineData(""" "weaponTypes": [77] """, RandSource.Title, RandSource.Title, 0)]
    public void BonusEffectValueDependsOnSourcesAndHero(string fields, RandSource first, RandSource second, int gain)
    {
        // The set is worth 40, so a gain of 40 means the second add of the same id did not count,
        // and 80 means both did: Artifact then Title adds up, Title then Artifact does not. Empty
        // fields leave a trailing comma in the row, which the reader has to accept.
        var hero = CreateBattleWithAttributeSet(_defenceKey, 0)
            .AddRows("EquipRands", $$"""{ "id": {{BonusEffectId}}, "type": 4, "attrIds": [{{AttributeSetId}}], {{fields}} }""").Start().Hero;
        var effects = new RandEffectControl(hero);
        var before = hero.Attr.GetFixValue(_defenceKey.mainType, _defenceKey.subType);

        effects.AddRandEffectId(BonusEffectId, first);
        effects.AddRandEffectId(BonusEffectId, second);
        effects.ApplyRandEffects();

        Assert.Equal(gain, (hero.Attr.GetFixValue(_defenceKey.mainType, _defenceKey.subType) - before).roundInt);
    }

    [Theory]
    [InlineData(true, 1, MysteryRandType.AttrPercent, -50, -500)]
    [InlineData(true, 1, MysteryRandType.AttrPermille, 50, 50)]
    [InlineData(false, 5, MysteryRandType.AttrPermille, 200, 200)]
    [InlineData(false, 5, MysteryRandType.AttrPermille, -200, -200)]
    [InlineData(false, 0, MysteryRandType.AttrPercent, 7, 7000)]
    public void AffixValueIsScaledAsPercentOrPermille(bool isRate, int numType, MysteryRandType type, int value, int thousandths)
    {
        var key = isRate ? _attackSpeedKey : _defenceKey;
        var hero = CreateBattleWithAttributeSet(key, numType).AddRows("MysteryRands", $$"""{ "id": {{BonusEffectId}}, "type": {{(int)type}} }""")
            .Start().Hero;
        var effects = new RandEffectControl(hero);
        var before = ReadAttribute();

        // The expected change follows Value2, not the 40 in the set: -50 percent on a rate is
        // -0.5, or -500 thousandths, and 50 per mille is 0.05, while 7 with numType 0 arrives as a
        // flat 7.
        effects.AddVariableRandEffect(new ItemSecretAttr { ConfigId = BonusEffectId, Value1 = AttributeSetId, Value2 = value }, RandSource.None);
        effects.ApplyRandEffects();

        Assert.Equal(thousandths, 1000 * ReadAttribute() - 1000 * before);

        // Reads through the getter that fits numType; 5 reaches the last arm, where the number
        // itself becomes the overlay type.
        FFactor ReadAttribute() => numType switch
        {
            0 => hero.Attr.GetFixValue(key.mainType, key.subType),
            1 => hero.Attr.GetRateValue(key.mainType, key.subType),
            _ => hero.Attr.GetAngryProp(key.mainType, key.subType, (ATTR_OVERLAY_TYPE)numType),
        };
    }

    [Theory]
    [InlineData(false, B + 2, C + 3)]
    [InlineData(true, A + 1, C + 1)]
    public void SkillBonusesAreDisabledInSoulPartnerLevels(bool isSoulPartnerLevel, int active, int passive)
    {
        // Id 404 has no row. Its error is expected exactly once in both cases, so switching the
        // bonuses off does not silence the lookup.
        var battle = new SkillSlotTestBattle().AddSkill(A).AddSkill(B).AddSkill(C, $""" "equipRandIds": [{BonusEffectId}, {BonusEffectId + 1}, 404] """)
            .AddRows("EquipRands", $$"""{ "id": {{BonusEffectId}}, "type": 2, "addLevels": [{ "baseSkillId": {{A}}, "addLevel": 1 }] }""")
            .AddRows("EquipRands", $$"""{ "id": {{BonusEffectId + 1}}, "type": 3, "changeSkills": [{ "skill1": {{A}}, "skill2": {{B}} }] }""")
            .AddRows("MysteryRands", $$"""{ "id": {{BonusEffectId}}, "type": 8 }""").Start([A]);
        if (isSoulPartnerLevel)
            BattleMain.Instance.GetLevelConfig()!.levelType = (int)BATTLE_LEVEL_TYPE.Cindral;
        // The passive must be in the hero's list before the mystery bonus is checked against
        // passive skills, and ApplyRand runs only after that check.
        var skill = new PassiveSkill(battle.Hero, DataManager.GetContainer<SkillsConfig>().GetData(C + 1)!);
        battle.Hero.PassiveSkills.Add(skill);
        var effects = battle.Hero.RandEffectControl;

        effects.AddVariableRandEffect(new ItemSecretAttr { ConfigId = BonusEffectId, Value1 = C, Value2 = 9 }, RandSource.None);
        effects.CheckMysteryRandToPassiveSkill();
        skill.ApplyRand();
        effects.ApplyRandEffects();

        Assert.Equal((active, passive), (battle.GetSlot().GetFirstSkillId(), skill.SkillConfig!.id));
        Assert.Equal(["EquipRandsConfig 404 not found!!!"], battle.Arena.Errors);
    }

    private static SkillSlotTestBattle CreateBattleWithAttributeSet(CompositeKey key, int numType) => new SkillSlotTestBattle().AddRows("EquipAttrs", $$"""
        { "id": {{AttributeSetId}}, "attrPropertys": [{ "numType": {{numType}}, "mainType": {{key.mainType}}, "subType": {{key.subType}}, "value": 40 }] }
        """);
}
