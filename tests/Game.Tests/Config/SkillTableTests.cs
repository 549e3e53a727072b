/*
 * Checks how the getters and lookups of the config tables choose a row and a value. A test loads
 * one table from JSON with Load, writes several files and calls InitConfig, or passes rows made in
 * code to the static getters. Many getters also depend on the shared ClientPlayer.BattleType, so
 * tests that set it to PVP check the normal values first.
 */
namespace Frameward.Game.Tests.Config;

/// <summary>Tests the skill, buff and hit tables, including PvP values and rows that only apply to certain skills.</summary>
public sealed class SkillTableTests : JsonTableTest
{
    [Fact]
    public void SkillLevelsInheritBaseRowSettings()
    {
        Write("Json/BattleGlobalConfig", "{}");
        Write("Json/SkillsConfig", """
            [{ "id": 100, "initialId": 100, "name": "slash", "walkMode": 1, "walkModePvp": 2 },
             { "id": 103, "initialId": 100, "level": 3, "name": "no" }]
            """);
        Write("Json/Skill6sConfig", """[{ "id": 102, "initialId": 100, "level": 2 }, { "id": 202, "initialId": 200, "level": 2, "name": "alone" }]""");
        DataManager.Instance.InitConfig();
        var table = DataManager.GetContainer<SkillsConfig>();

        var thirdLevel = table.GetDataByInitialIdAndLevel(100, 3)!;
        Assert.Equal((103, 3, 0), (thirdLevel.id, table.GetSkillMaxLevelByInitialId(100), table.GetSkillMaxLevelByInitialId(300)));
        // The level 3 row has the name "no" and no walk mode, yet both values come from row 100,
        // to which its initialId refers.
        Assert.Equal(("slash", 1), (SkillCommonConfig.GetName(thirdLevel), SkillsConfig.GetWalkMode(thirdLevel)));
        // Row 202 refers to a base row 200 that does not exist, so its own name is used.
        Assert.Equal("alone", SkillCommonConfig.GetName(table.GetData(202)!));
        Assert.Equal("", SkillCommonConfig.GetName(new SkillConfig { id = 9 }));
        Assert.Null(table.GetDataByInitialIdAndLevel(100, 4));
        ClientPlayer.BattleType = BATTLE_TYPE.PVP;
        Assert.Equal(2, SkillsConfig.GetWalkMode(thirdLevel));
    }

    [Fact]
    public void PvpBattleUsesPvpValuesEvenIfTheyAreZero()
    {
        // Apart from skillActonPvp, the PvP fields are left unset. In PvP they must yield 0, false
        // or null instead of falling back to the normal values.
        var skill = new SkillConfig { skillActon = "a", skillActonPvp = "b", cdTime = 500 };
        var buff = new BuffConfig { duration = 500, attrPropertys = [] };
        var effect = new BattleEffectConfig { canFall = true };

        Assert.Equal(("a", 500), (SkillsConfig.GetSkillAction(skill), SkillsConfig.GetCdTime(skill)));
        Assert.Equal((500, true), (BuffsConfig.GetDuration(buff), BattleEffectsConfig.GetCanFall(effect)));
        ClientPlayer.BattleType = BATTLE_TYPE.PVP;
        Assert.Equal(("b", 0), (SkillsConfig.GetSkillAction(skill), SkillsConfig.GetCdTime(skill)));
        Assert.Equal((0, false), (BuffsConfig.GetDuration(buff), BattleEffectsConfig.GetCanFall(effect)));
        Assert.Null(BuffsConfig.GetAttrProperty(buff));
        Assert.Equal(("", 0), (SkillsConfig.GetSkillAction(null), BuffsConfig.GetDuration(null)));
    }

    /// <summary>
    /// Buff 7 has generic rows with the levels 1 and 3 and one row for skill 300. Skill 0 takes the
    /// first generic row, while the unknown skill 999 takes the last. Buff 8 has no generic row, so
    /// skill 0 gets level 0.
    /// </summary>
    [Theory]
    [InlineData(7, 300, 2)]
    [InlineData(7, 0, 1)]
    [InlineData(7, 999, 3)]
    [InlineData(8, 300, 4)]
    [InlineData(8, 0, 0)]
    [InlineData(9, 0, 0)]
    public void BuffLookupFallsBackToLastGenericRow(int id, int skill, int level)
    {
        var table = Load<BuffsConfig>("""
            [{ "id": 7, "lv": 1 }, { "id": 7, "skillId": 300, "lv": 2 }, { "id": 7, "lv": 3 }, { "id": 8, "skillId": 300, "lv": 4 }]
            """);

        Assert.Equal(level, BuffsConfig.GetLv(table.GetData(id, skill)));
        Assert.Equal(id != 9, table.IsContainsBuffId(id));
    }

    [Fact]
    public void BuffCombinationsAreRejectedByDefault()
    {
        var table = Load<BuffStatussConfig>("""
            [{ "id": 7, "statuss": [{ "type": 8, "value": 2 }] },
             { "id": 7, "statuss": [{ "type": 7, "value": 1 }, null, { "type": 7, "value": 3, "subValue": 2, "enableValue": 1 }] },
             { "id": 8 }]
            """);

        // Of the two rows with the id 7 the later one counts, and in it the later entry of type 7,
        // whose value 3 gives Overlay. The null entry is skipped. The earlier row's entry for type
        // 8 has no effect, so the pair 7 and 8 gets the default.
        Assert.Equal((BUFF_ADDITION_STATUS.Overlay, 2, 1), table.CheckAddition(BUFF_TYPE.Bleeding, BUFF_TYPE.Bleeding));
        Assert.All([(7, 8), (8, 7), (9, 9)], pair => Assert.Equal(default, table.CheckAddition((BUFF_TYPE)pair.Item1, (BUFF_TYPE)pair.Item2)));
    }

    [Fact]
    public void EffectAttributesAreParsedFromStrings()
    {
        var row = Load<BattleEffectAttrsConfig>("""
            [{ "id": 1, "acs": ["2:300", "5", "0:1.9", "much:2"], "Attrs": [{ "type": 9, "value": 9 }, {}, {}, {}, { "type": 6, "value": 7 }] }]
            """).GetData(1, 0);

        int GetValue(BATTLE_EFFECT_ATTR_TYPE type) => BattleEffectAttrsConfig.GetIntAttrValue(row, type);
        // The value in "0:1.9" is cut to 1, and the malformed strings do not make loading fail.
        // The 7 comes from the last entry of Attrs, so both fields supply values.
        Assert.Equal((300, 0, 1, 7, 0), (GetValue(BATTLE_EFFECT_ATTR_TYPE.HardValue), GetValue(BATTLE_EFFECT_ATTR_TYPE.ForceSpeed),
            GetValue(BATTLE_EFFECT_ATTR_TYPE.DamageRate), GetValue(BATTLE_EFFECT_ATTR_TYPE.HitFloatYForce), GetValue(BATTLE_EFFECT_ATTR_TYPE.HitFloatXForce2)));
        ClientPlayer.BattleType = BATTLE_TYPE.PVP;
        Assert.Equal(0, GetValue(BATTLE_EFFECT_ATTR_TYPE.HardValue));
    }

    /// <summary>
    /// A row for the skill is preferred to one for the effect. Skill 50 has rows only for effect 7,
    /// and with effect 12 it gets the plain row, not the effect row with sound 2. Of two equal rows
    /// the first wins, which gives 4.
    /// </summary>
    [Theory]
    [InlineData(40, 12, 3)]
    [InlineData(41, 12, 2)]
    [InlineData(41, 13, 1)]
    [InlineData(50, 12, 1)]
    [InlineData(50, 7, 4)]
    public void HitSoundComesFromMostSpecificRow(int skill, int effect, int sound)
    {
        var table = Load<BattleHurtDisplaysConfig>("""
            [{ "hitSound": 1 }, { "attackerEffectlId": 12, "hitSound": 2 }, { "BeAttackerSkillId": 40, "hitSound": 3 },
             { "BeAttackerSkillId": 50, "attackerEffectlId": 7, "hitSound": 4 }, { "BeAttackerSkillId": 50, "attackerEffectlId": 7, "hitSound": 5 }]
            """);

        Assert.Equal(sound, table.GetData(skill, effect)!.hitSound);
        // No row names both skill 40 and effect 12, so this lookup finds nothing where GetData
        // finds the skill's row.
        Assert.Null(table.GetDataWithSkillId(40, 12));
    }
}
