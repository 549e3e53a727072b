using Google.Protobuf;
using Netprotocol;

namespace Frameward.Game.Tests.Battle.Heroes;

/// <summary>Tests the attributes that a hero gets from the player's data and the sample content.</summary>
public class HeroAttributeTests
{
    // Expected attributes of the sample player "Veteran": the sum of all sources, calculated by hand
    private const int Hp = 8808 + (20 * 300 + 5 * 420) + 67 * 12 // spirit: 40 + 20 + 7.5
        + (300 + 260 + 420 + 360 + 220) + 130 + 2 * 90 + 150 + 110 // upgrades, growth, resonance, amber
        + 170 + 190 + 70 + 30 + 230 + 50 + 250 + 320; // title, guild, hat, badge, artifact, heart source, peak level, pet

    private const int Attack = 900 + (20 * 28 + 5 * 40)
        + 90 + 75 * 120 / 100 + 30 + 44 + 11 + 25 + 15 // upgrade at a peak level, growth, a full roll, sympathy, refining, oil
        + 13 + 9 + 6 + 17; // title, guild, cosmetic set, artifact

    private const int Defence = 80 + (20 * 6 + 5 * 8)
        + (12 + 14 + 20) + 3 + 5 + 8 + 4 // upgrades, engraving, proficiency, amber on a piece of its quality
        + 7 + 2 + 1 + 12; // rank, sash, temporary equipment, rune

    // Crit in thousandths. The terms are, in order: base value, levels, weapon, growth, equipment set, title, pet, pet skill
    private const int Crit = 150 + 5 * 2 + 30 + 10 + 80 + 10 + 10 + 20;

    // The equipment set adds 5% HP and 6% attack. The incense adds 10% attack.
    private static readonly (int, int, int, int) VeteranAttributes = (Hp * 105 / 100, Attack * 116 / 100, Defence, Crit);

    [Fact]
    public void HeroAttributesAreSumOfAllSources()
    {
        var arena = new Arena(new ArenaSetup { Heroes = ["Veteran"] });
        var hero = arena.Hero;
        Assert.Equal(VeteranAttributes, GetMainAttributes(hero));

        // The terms of the sum, in order: attribute roll, upgrades, growth, engraving, slot enhancements, cosmetic items, title, rank, pet, rune.
        Assert.Equal(205 + (120 + 60) + (70 + 2 * 50) + 25 + (30 + 35) + (2 * 20 + 15) + 60 + 45 + 100 + 55, hero.PlayerData!.FightScore);

        for (int life = 0; life < 2; life++)
        {
            hero.ForceKill();
            hero.Rebirth();
            arena.RunSteps(200);
            Assert.Equal(VeteranAttributes, GetMainAttributes(hero));
            Assert.Equal(hero.Attr.GetMaxHp(), hero.Attr.HP);
        }
        Assert.Empty(arena.Errors);
    }

    [Fact]
    public void GrowthAboveHighestResonanceLevelKeepsBonus()
    {
        _ = new Arena();
        var player = HeroFiles.Load("Veteran")!;
        foreach (var equip in player.Equips.Where(equip => equip.BaseInfo.GrowthLevel == 2))
            equip.BaseInfo.GrowthLevel = 3;
        Assert.Contains(2401, new PlayerData(player).EquipGrowthResonanceAttrList);
    }

    [Fact]
    public void HeroUsesSoulPartnerAttributesInCindral()
    {
        var arena = new Arena();
        BattleMain.Instance.GetLevelConfig()!.levelType = (int)BATTLE_LEVEL_TYPE.Cindral;
        var hero = CreateHero(arena, HeroFiles.Load("Veteran")!);

        // The soul link adds 500 HP, and the hero keeps half of their own defence (without the rune's 12 points). The resonance adds 50 attack.
        var linked = (8808 + 40 * 12 + 500, 900 + 50, 80 + (Defence - 12) / 2, 150);
        Assert.Equal(linked, GetMainAttributes(hero));
        Assert.Equal((25, 10201, new Vec3(4, 0, 0)), (hero.GetLevel(), hero.PlayerData!.GetComboSkillId(1), hero.PlayerData.BornPosition));
        Assert.Null(hero.BattlePet);
        var partner = arena.Scene.GetAllMonster()[0];
        Assert.Equal((hero.EntityIndex, 2500 + 500, 300), (partner.MasterId, partner.Attr.GetMaxHp(), GetAttribute(partner, BATTLE_HIGH_ATTR.PhyAtk).integer));

        hero.ForceKill();
        hero.Rebirth();
        Assert.Equal((linked, linked.Item1), (GetMainAttributes(hero), hero.Attr.HP));
        Assert.Empty(arena.Errors);
    }

    [Fact]
    public void OnlyInvalidJobPreventsHeroCreation()
    {
        var arena = new Arena();
        int createdCount = 0;
        for (int index = 0; ; index++)
        {
            var record = HeroFiles.Load("Veteran")!;
            if (EnumerateFieldMutations(record).ElementAtOrDefault(index) is not { } corrupt)
                break;
            corrupt();
            if (record.RoleBaseInfo?.JobId != 1)
            {
                Assert.Throws<InvalidDataException>(() => new PlayerData(record));
                continue;
            }
            var hero = CreateHero(arena, record);
            arena.RunSteps();
            hero.ReadyRemove();
            createdCount++;
        }
        Assert.True(createdCount > 100);
    }

    [Fact]
    public void UnknownEquipmentConsumesRandomNumber()
    {
        var arena = new Arena();
        int randomNumberCount = BattleRandom.GetRandomNum();
        var player = new PlayerData(ParsePlayerInfo("""
            "equips": [{ "baseInfo": { "configId": 77 }, "growthAbnormalLevel": 1 }, { "baseInfo": { "configId": 1000 }, "growthAbnormalLevel": 9 }],
            "fashions": [{ "baseInfo": { "configId": 77 } }]
            """));

        Assert.Equal(randomNumberCount + 1, BattleRandom.GetRandomNum());
        Assert.Equal(1000, Assert.Single(player.Equips).config.id);
        Assert.Null(Assert.Single(player.Fashions).Config);
        Assert.Contains("77", Assert.Single(arena.Errors));
    }

    [Theory]
    [InlineData(799, 193.97f)]
    [InlineData(800, 0)]
    [InlineData(900, 185)]
    [InlineData(1000, 205)]
    public void EquipmentScoreDependsOnAttributeRoll(int roll, float score)
    {
        _ = new Arena();
        var info = new EquipInfo { BaseInfo = new() { ConfigId = 1005 }, AttrInfos = { new EquipAttrInfo { ConfigId = 1205, Value = roll } } };
        Assert.Equal(score, EquipData.GetEquipData(info, true)!.FightScore.single);
    }

    [Theory]
    [InlineData(3, false, false, false)]
    [InlineData(3, true, true, true)]
    [InlineData(3, true, false, false)]
    [InlineData(4, true, false, true)]
    public void ThreePiecesCanActivateFourPieceBonus(int pieces, bool isAllowedByEquipment, bool isAllowedBySuit, bool hasFourPieceBonus)
    {
        var arena = new Arena();
        DataManager.GetContainer<EquipsConfig>().GetData(1000)!.equipSuitDecrease = isAllowedByEquipment;
        DataManager.GetContainer<EquipSuitsConfig>().GetData(1)!.suitChange = isAllowedBySuit;
        var record = ParsePlayerInfo("");
        record.Equips.Add(Enumerable.Range(1000, pieces).Select(id => new EquipInfo { BaseInfo = new() { ConfigId = id } }));

        Assert.Equal(hasFourPieceBonus ? 928 * 106 / 100 : 928, GetAttribute(CreateHero(arena, record), BATTLE_HIGH_ATTR.PhyAtk).integer);
    }

    [Fact]
    public void EnhancementAndExtractionBonusesCanBeNegative()
    {
        const string attack = """ "mainType": 2, "subType": 2 """, defence = """ "mainType": 2, "subType": 4 """;
        const string entries = $$"""[{ {{attack}}, "value": 200 }, { {{defence}}, "value": -20 }]""";
        var arena = new Arena(new ArenaSetup
        {
            Files = new MemorySource
            {
                ["Config/Json/EquipAttrsConfig.json"] = $$"""[{ "id": 1000, "attrPropertys": {{entries}} }]""",
                ["Config/Json/EquipAttrMainAttrValueAdsConfig.json"] = $$"""[{ {{attack}}, "max": 100, "valueAdded": 7 }, { {{defence}}, "max": 100 }]""",
                ["Config/Json/EquipAttrMainAttrsConfig.json"] = $$"""[{ "id": 1, "equipMainAttrMax": 100, "equipExtractions": {{entries}} }]""",
                ["Config/Json/EquipAttrMainAttrMaxsConfig.json"] = $$"""[{ {{attack}}, "max": 150, "ratio": 0.5 }]""",
            },
        });
        DataManager.GetContainer<BattleGlobalsConfig>().Global.mainAttrValueAdded1 = 1500;
        var hero = CreateHero(arena, ParsePlayerInfo("""
            "equips": [{ "baseInfo": { "configId": 1000 }, "intensifyAttr": { "attrAttribute": [
              { "sort": 0, "isIntensify": true }, { "sort": 1, "isIntensify": true },
              { "sort": 2, "isIntensify": true }, { "sort": 3, "isIntensify": true }] } }],
            "entryAttrs": [{ "EntryId": 1, "index": 1 }, { "EntryId": 1, "index": 2 }, { "EntryId": 1, "index": 3 }]
            """));

        Assert.Equal((928 + 207 + 75, 86 - 30 - 4), (GetAttribute(hero, BATTLE_HIGH_ATTR.PhyAtk).integer, GetAttribute(hero, BATTLE_HIGH_ATTR.PhyDef).integer));
    }

    [Theory]
    [InlineData(BATTLE_LEVEL_TYPE.Sumeru, false, 10, 2)]
    [InlineData(BATTLE_LEVEL_TYPE.Sumeru, true, 10, 1)]
    [InlineData(BATTLE_LEVEL_TYPE.Sumeru, false, 0, 0)]
    [InlineData(BATTLE_LEVEL_TYPE.LzYiJie, false, 10, 1)]
    [InlineData(BATTLE_LEVEL_TYPE.Mainline, false, 10, 0)]
    public void PowerStoneAttributeCountDependsOnLevelType(BATTLE_LEVEL_TYPE levelType, bool isLiZhan, int step, int times)
    {
        _ = new Arena();
        (BattleMain.Instance.GetLevelConfig()!.levelType, ClientPlayer.IsLiZhan) = ((int)levelType, isLiZhan);
        DataManager.GetContainer<MysteryRaidItemsConfig>().GetDatas()[1] = new() { powerAttr = new() { value = step, attr = 4001 } };
        var record = ParsePlayerInfo("");
        record.RoleBaseInfo.PowerStone.Add(new ItemInfo { BaseInfo = new() { ConfigId = 1 }, SecretRealm = new() { Power = 25 } });

        Assert.Equal(Enumerable.Repeat(4001, times), new PlayerData(record).MysteryAttrList);
    }

    [Fact]
    public void WeeklyLeagueScalesAttributeBonuses()
    {
        var arena = new Arena(new ArenaSetup
        {
            Heroes = ["Veteran"],
            Files = new MemorySource { ["Config/Json/RankSystemsConfig.json"] = """[{ "id": 1, "types": [1, 2, 4, 6], "pers": [500, 0, 500, 0] }]""" },
        });
        var (battle, level) = (ClientPlayer.BattleLevelInfo!, BattleMain.Instance.GetLevelConfig()!);
        (level.levelType, battle.LevelInfo.RankWeekAttrList) = ((int)BATTLE_LEVEL_TYPE.RankMatch, 1);
        BattleMain.Instance.Dispose();
        BattleMain.Instance.CreateBattle(level.id, FRAMESYNC_MODE.LocalFrameSync);
        for (int i = 0; i < 10; i++)
            MainLoop.RunFrame(0.01);
        var hero = arena.Hero;

        // The config above halves the bonuses from cosmetic items and amber, except for the defence bonus from amber, which is not scaled. It also removes the
        // bonuses from runes and pets.
        Assert.Equal(((Hp - 35 - 15 - 55 - 320) * 105 / 100, (Attack - 3) * 116 / 100, Defence - 1 - 12, Crit - 10), GetMainAttributes(hero));
    }

    [Fact]
    public void UnequippingRemovesAttributes()
    {
        var hero = new Arena(new ArenaSetup { Heroes = ["Veteran"] }).Hero;
        var talent = new BattleTalent(hero, new TalentConfig { attrs = [new() { propType = 2, subPropType = 4, grownParam = 15 }] }, 3);
        var removedEquipIds = new List<int>();
        hero.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnLuaPutOffEquip, (_, args) => removedEquipIds.Add(args[0].Int));

        talent.PutOn();
        new BattleTalent(hero, 1, 3).PutOn();
        Assert.Equal(Defence + 45, GetAttribute(hero, BATTLE_HIGH_ATTR.PhyDef).integer);

        talent.PutOff();
        hero.Equips[1].PutOff();
        hero.Title!.PutOff();
        Assert.Equal(((Hp - 260 - 170) * 105 / 100, (Attack - 13) * 116 / 100, Defence - 14 - 5, Crit), GetMainAttributes(hero));
        Assert.Equal([1001], removedEquipIds);
    }

    private static BattlePlayerInfo ParsePlayerInfo(string fields) =>
        HeroFiles.Parse($$"""{ "roleBaseInfo": { "jobId": 1, "level": 1 }, {{fields}} }""");

    private static BattleHero CreateHero(Arena arena, BattlePlayerInfo record) => arena.Scene.CreateHero(new PlayerData(record), false);

    private static FFactor GetAttribute(BattleActor actor, BATTLE_HIGH_ATTR attribute) =>
        actor.UnitData.Attr!.GetValue(BATTLE_ATTR_TYPE.HighAttr, (int)attribute);

    private static (int Hp, int Attack, int Defence, int Crit) GetMainAttributes(BattleHero hero) =>
        (hero.Attr.GetMaxHp(), GetAttribute(hero, BATTLE_HIGH_ATTR.PhyAtk).integer,
        GetAttribute(hero, BATTLE_HIGH_ATTR.PhyDef).integer, (GetAttribute(hero, BATTLE_HIGH_ATTR.PhyCritRate) * 1000).roundInt);

    /// <summary>Returns a sequence of actions, each of which clears one field of the message or sets the field to an unknown id.</summary>
    private static IEnumerable<Action> EnumerateFieldMutations(IMessage message)
    {
        foreach (var field in message.Descriptor.Fields.InFieldNumberOrder())
        {
            object? value = field.Accessor.GetValue(message);
            if (value is int and not 0)
                yield return () => field.Accessor.SetValue(message, 987_654);
            else if (value is IList<int> { Count: > 0 } numbers)
                yield return () => numbers[0] = 987_654;
            else if (value is IMessage or IReadOnlyList<IMessage> { Count: > 0 })
                yield return () => field.Accessor.Clear(message);

            foreach (var inner in value as IEnumerable<IMessage> ?? (value is IMessage one ? [one] : []))
                foreach (var corrupt in EnumerateFieldMutations(inner))
                    yield return corrupt;
        }
    }
}
