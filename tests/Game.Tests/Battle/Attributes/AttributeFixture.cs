/*
 * Builds a small battle from configuration held in memory, so that the numbers expected by tests
 * can be worked out by hand. The constructor registers JSON records, lets DataManager read them
 * and only then opens the room in which CreateMonster and CreateHero place units. One listing row
 * is generated for each attribute slot in use, and a few rows carry links through which one
 * attribute feeds another. Much of the state involved is static, so Dispose has to put it back
 * before another test builds its own battle.
 */
namespace Frameward.Game.Tests.Battle.Attributes;

/// <summary>A battle with realistic attribute definitions. Some attributes depend on other attributes.</summary>
public sealed class AttributeFixture : IDisposable
{
    private readonly TestRoom _room;

    public AttributeFixture(string globalConfigJson = """{ "IsSkillPropertyCache": true }""")
    {
        MainLoop.Reset();
        DataManager.IsUseDbLoad = false;
        // Level intervals add up: levels 1 to 10 use growth record 1 and levels 11 to 30 use
        // record 2, so level 25 gives 3 × 10 + 7 × 15 = 135 physical attack. In the formula
        // record, the row with sourceValue 0 and the row aimed at 1:1 must add nothing to
        // attribute 1:0.
        Assets.AddSource(new MemorySource
        {
            ["Config/Json/BattleGlobalConfig.json"] = globalConfigJson,
            ["Config/Json/AttributeListingsConfig.json"] = JsonConvert.SerializeObject(CreateAttributeListings()),
            ["Config/Json/UnitAttrsConfig.json"] = """[{ "id": 1, "maxHp": 10000, "hpRateInt": 1, "dexRate": 1 }]""",
            ["Config/Json/UnitAttrLvIntervalsConfig.json"] = """[{ "id": 1, "intervals": [{ "maxLv": 10, "lvId": 1 }, { "maxLv": 30, "lvId": 2 }] }]""",
            ["Config/Json/UnitAttrLvsConfig.json"] = """[{ "id": 1, "phyAtk": 3, "baseStr": 0.5 }, { "id": 2, "phyAtk": 7 }]""",
            ["Config/Json/BattleFormulaAttrsConfig.json"] = """
                [{ "id": 1, "translates": [{ "sourceMain": 2, "sourceSub": 4, "sourceValue": 5000, "targetMain": 1, "targetSub": 0 },
                                           { "sourceMain": 2, "sourceSub": 4, "sourceValue": 0, "targetMain": 1, "targetSub": 0 },
                                           { "sourceMain": 1, "sourceSub": 2, "sourceValue": 500, "targetMain": 1, "targetSub": 0 },
                                           { "sourceMain": 2, "sourceSub": 4, "sourceValue": 1000, "targetMain": 1, "targetSub": 1 }] }]
                """,
            ["Config/Json/DeathProtectionsConfig.json"] = """[{ "id": 5, "heal": 250, "priority": 1 }]""",
        });
        // Reads the records registered above, so it must follow AddSource and precede any unit
        // that refers to record 1.
        DataManager.Instance.InitConfig();
        _room = new TestRoom();
    }

    public BattleMonster CreateMonster(MONSTER_TYPE type = MONSTER_TYPE.Common) => _room.Scene.CreateMonster(
        new LevelMonsterData(new MonsterConfig { id = 1, attrId = 1, weight = 1000, scale = 1, walkSpeed = 3, camp = 1, type = (int)type }),
        null, FVector3.zero, FVector3.zero, false);

    public BattleHero CreateHero(int level = 0) => _room.Scene.CreateHero(
        new PlayerData { RoleLevel = level, jobConfig = new JobConfig { jobAttrId = 1, weight = 1000, runSpeed = 5, attriGrowth = 1 } }, false);

    public void Dispose()
    {
        // Tests set these two static fields directly; left as they are, they would change the
        // results of later tests.
        ClientPlayer.BattleType = BATTLE_TYPE.None;
        ClientPlayer.AttrDiscountType = AttrDiscountType.None;
        MainLoop.Reset();
        DataManager.IsUseDbLoad = true;
    }

    private static IEnumerable<AttributeListingConfig> CreateAttributeListings()
    {
        for (int slot = 0; slot < AttributeSlots.Count; slot++)
        {
            if (slot == AttributeSlots.UnusedSlot)
                continue;
            var (main, sub) = AttributeSlots.GetKey(slot);
            // The isRate flag follows from the enum member's name, so renaming a member can change
            // it. A discount of 500 means 500 thousandths, which halves a bonus.
            var row = new AttributeListingConfig
            {
                id = main,
                subId = sub,
                isRate = GetAttributeName(main, sub).EndsWith("Rate"),
                pvpAttrDiscount = 500,
                pvpAttrUnfair = 1000,
                towerClimbAttrDiscount = 1000,
                kingTowerClimbAttrDiscount = 1000,
            };
            // Each threshold is the upper end of a band and 0 leaves the last band open: 500
            // strength gives 100 × 0.5 + 200 × 0.2 + 200 × 0.1 = 110 attack.
            if (GetAttributeName(main, sub) == "PhyAtk")
                SetLinkedAttribute(row, BATTLE_BASE_ATTR.BaseStr, (0.5f, 100), (0.2f, 300), (0.1f, 0));
            if (GetAttributeName(main, sub) == "PhyCritRate")
                SetLinkedAttribute(row, BATTLE_BASE_ATTR.BaseSpirit, (0.002f, 100), (0.001f, 0));
            if (GetAttributeName(main, sub) == "MagicAtk")
                SetLinkedAttribute(row, BATTLE_BASE_ATTR.BaseIntel, (1, 0));
            if (GetAttributeName(main, sub) == "BaseIntel")
                SetLinkedAttribute(row, BATTLE_BASE_ATTR.BaseSou, (1, 0));
            // Ties this resistance to the duration of buff type 1, the only type that a row refers
            // to.
            if (GetAttributeName(main, sub) == "StunDef")
                row.buffAttr = new AttributeListingConfig.BuffAttr { type = (int)BUFF_DEFATTR_TYPE.Time, value = 1 };
            yield return row;
        }
    }

    private static string GetAttributeName(int main, int sub) => (BATTLE_ATTR_TYPE)main switch
    {
        BATTLE_ATTR_TYPE.BaseAttr => $"{(BATTLE_BASE_ATTR)sub}",
        BATTLE_ATTR_TYPE.HighAttr => $"{(BATTLE_HIGH_ATTR)sub}",
        BATTLE_ATTR_TYPE.Element => $"{(BATTLE_ELEMENT_ATTR)sub}",
        BATTLE_ATTR_TYPE.Extra => $"{(BATTLE_EXTRA_ATTR)sub}",
        BATTLE_ATTR_TYPE.Abnormal => $"{(BATTLE_ABNORMAL_ATTR)sub}",
        _ => $"{(BATTLE_ANGRY_ATTR)sub}",
    };

    private static void SetLinkedAttribute(AttributeListingConfig row, BATTLE_BASE_ATTR source, params (float Value, int Threshold)[] ranges)
    {
        row.link = new AttributeListingConfig.Link { mainType = (int)BATTLE_ATTR_TYPE.BaseAttr, subType = (int)source };
        row.linkRanges = [.. ranges.Select(range => new AttributeListingConfig.LinkRange { value = range.Value, threshold = range.Threshold })];
    }
}
