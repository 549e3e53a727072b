/*
 * Checks which row a config table picks when several rows, or none, fit a lookup. The tests write
 * a little JSON, let the table load it and then ask for rows by key. The rule differs from table
 * to table: some duplicates go to the first row, others to the last. A file has to be written
 * before the load starts, because loading reads it. The game mode test also depends on static
 * state, ClientPlayer.BattleType and DataManager, which the lookups read.
 */
namespace Frameward.Game.Tests.Config;

/// <summary>Tests how tables look up rows, including fallbacks, ranges and duplicate ids.</summary>
public sealed class ConfigTableTests : JsonTableTest
{
    /// <summary>
    /// The last two numbers are the expected attribute id and script id. PVP goes before the tower:
    /// TowerClimbing gives attribute 3 in PVE but 2 in PVP. Steam gives 6, out of
    /// commClimbJobAttrIds, and LzYiJie keeps the PVP attribute 2 but takes the script from
    /// pandoraId2.
    /// </summary>
    [Theory]
    [InlineData(BATTLE_TYPE.PVE, BATTLE_LEVEL_TYPE.Mainline, 1, 1)]
    [InlineData(BATTLE_TYPE.PVP, BATTLE_LEVEL_TYPE.TowerClimbing, 2, 2)]
    [InlineData(BATTLE_TYPE.PVE, BATTLE_LEVEL_TYPE.TowerClimbing, 3, 1)]
    [InlineData(BATTLE_TYPE.PVE, BATTLE_LEVEL_TYPE.KingTowerClimbing, 4, 2)]
    [InlineData(BATTLE_TYPE.PVP, BATTLE_LEVEL_TYPE.Steam, 6, 2)]
    [InlineData(BATTLE_TYPE.PVP, BATTLE_LEVEL_TYPE.LzYiJie, 2, 3)]
    public void GameModeSelectsAttributesAndScript(BATTLE_TYPE battle, BATTLE_LEVEL_TYPE level, int attributes, int script)
    {
        // Two entries share the type 27. The expected 6 is commClimbJobAttrIds[1], which fits the
        // entry with index 1; index 9 lies outside that list of two.
        Write("Json/BattleGlobalConfig", """
            { "commFoundations": [{ "type": 27, "index": 9 }, { "type": 27, "index": 1 }], "commDiscount3s": [63] }
            """);
        DataManager.Instance.InitConfig();
        ClientPlayer.BattleType = battle;
        var job = new JobConfig { jobAttrId = 1, jobAttrIdPvp = 2, towerClimbJobAttrId = 3, kingTowerClimbJobAttrId = 4, commClimbJobAttrIds = [5, 6] };

        Assert.Equal(attributes, JobsConfig.GetJobAttrId(job, level));
        Assert.Equal(script, EquipRandsConfig.GetPandoraId(new EquipRandConfig { pandoraId = 1, pandoraIdPvp = 2, pandoraId2 = 3 }, level));
    }

    [Fact]
    public void DuplicateAttributeRowsUseDiscountsOfFirstRow()
    {
        // The first and the last row share the key 2/0. GetData returns the last, hence isRate,
        // while the PVP discounts stay with the first: 900 and 800, not 100.
        var table = Load<AttributeListingsConfig>("""
            [{ "id": 2, "subId": 0, "pvpAttrDiscount": 900, "pvpAttrUnfair": 800, "towerClimbAttrDiscount": 0, "commDiscounts": [900, 800], "buffIds": [7] },
             { "id": 2, "subId": 1, "commDiscounts": [700], "buffAttr": { "type": 1, "value": 11 }, "buffIds": [7, 8] },
             { "id": 2, "subId": 2, "buffAttr": { "type": 1, "value": 11 } },
             { "id": 2, "subId": 0, "isRate": true, "pvpAttrDiscount": 100, "commDiscounts": [1, 2, 600] }]
            """);

        Assert.True(table.GetData(2, 0)!.isRate);
        Assert.Null(table.GetData(2, 9));
        Assert.Equal(FFactor.one, table.GetPvpDiscountValue(2, 0, AttrDiscountType.None));
        Assert.Equal(new FFactor(900, 1000), table.GetPvpDiscountValue(2, 0, AttrDiscountType.PvpFair));
        Assert.Equal(new FFactor(800, 1000), table.GetPvpDiscountValue(2, 0, AttrDiscountType.PvpNoFair));
        // A 0 in the row is a real discount to nothing, whereas a missing row, 2/9, gives one and
        // so leaves a value as it is.
        Assert.Equal(FFactor.zero, table.GetTowerClimbDiscountValue(2, 0));
        Assert.Equal(FFactor.one, table.GetTowerClimbDiscountValue(2, 9));
        // Discounts are looked up by index, in thousandths. For 2/0, index 1 is 800 from the first
        // row, index 2 is 600 because just the last row is that long, and index 3 falls back to
        // 1000. 2/1 has a single entry, so its index 1 gives 1000 too.
        Assert.Equal([800, 1000, 600, 1000], new[] { (0, 1), (1, 1), (0, 2), (0, 3) }.Select(at => 1000 * table.GetCommDiscountValue(2, at.Item1, at.Item2)));
        // Buff lookups take the first row that fits: buffAttr 1/11 stands in subId 1 and 2, buff 7
        // in subId 0 and 1.
        Assert.Equal(1, table.GetBuffDefAttr(BUFF_DEFATTR_TYPE.Time, (BUFF_TYPE)11)!.subId);
        Assert.Equal(0, table.GetBuffAttrDefConfig(7)!.subId);
        Assert.Equal(1, table.GetBuffAttrDefConfig(8)!.subId);
    }

    [Fact]
    public void AttributeLinkThatClosesCycleIsIgnored()
    {
        const string linkRangesJson = "\"linkRanges\": [{ \"value\": 0.5, \"threshold\": 100 }, { \"value\": 0.25 }]";
        // The links are followed in row order: 2/0 to 1/3 to 1/1. The link from 1/1 back to 2/0
        // would close the circle and is dropped, as is 1/2, which points to itself. 1/0 has no
        // ranges and gets no entry either.
        var table = Load<AttributeListingsConfig>($$"""
            [{ "id": 2, "subId": 0, "link": { "mainType": 1, "subType": 3 }, {{linkRangesJson}} },
             { "id": 1, "subId": 3, "link": { "mainType": 1, "subType": 1 }, {{linkRangesJson}} },
             { "id": 1, "subId": 1, "link": { "mainType": 2, "subType": 0 }, {{linkRangesJson}} },
             { "id": 1, "subId": 2, "link": { "mainType": 1, "subType": 2 }, {{linkRangesJson}} },
             { "id": 1, "subId": 0, "link": { "mainType": 2, "subType": 0 }, "linkRanges": [] }]
            """);

        var links = table.GetLinkProperty();
        Assert.Equal([new(2, 0), new(1, 3)], links.Keys);
        Assert.Equal([(new FFactor(500, 1000), 100), (new FFactor(250, 1000), 0)], links[new(2, 0)].value);
        // 2/0 counts although it gets to 1/1 by way of 1/3; 1/1 itself does not.
        Assert.True(table.IsLinkMaxHp(2, 0) && table.IsLinkMaxHp(1, 3));
        Assert.False(table.IsLinkMaxHp(1, 1));

        table.Dispose();
        // The test still holds the dictionary it got before, so this shows that Dispose empties
        // that same object.
        Assert.Empty(links);
        Assert.False(table.IsLinkMaxHp(2, 0));
    }

    /// <summary>
    /// A, B and C are the three rows in order. The level counts more than the difficulty: 20 with 1
    /// gives C, though C has difficulty 2. An unknown difficulty falls back to 1, as 10 with 3
    /// gives A, and for the unknown level 30 the first row of that difficulty is taken, B rather
    /// than C.
    /// </summary>
    [Theory]
    [InlineData(10, 2, "B")]
    [InlineData(10, 3, "A")]
    [InlineData(30, 2, "B")]
    [InlineData(30, 3, "A")]
    [InlineData(20, 1, "C")]
    public void MonsterAttributeLookupReturnsBestMatch(int levelId, int difficulty, string row)
    {
        var table = Load<MonsterUnitAttrsConfig>("""
            [{ "id": 5, "levelId": 10, "difficulty": 1, "level": 1 },
             { "id": 5, "levelId": 10, "difficulty": 2, "level": 2 },
             { "id": 5, "levelId": 20, "difficulty": 2, "level": 3 }]
            """);

        Assert.Equal(row[0] - 'A' + 1, table.GetUnitAttrIdWithLevelInfo(5, levelId, difficulty)!.level);
        Assert.Null(table.GetUnitAttrIdWithLevelInfo(6, levelId, difficulty));
        Assert.Null(table.GetUnitAttrId(5, 9));
    }

    [Fact]
    public void FirstRowIsUsedForDuplicateWeaponShapes()
    {
        // The two lookups treat duplicates separately: the third row loses id 1 to the first, yet
        // is still found by its typeId 20.
        var table = Load<WeaponShapeTypesConfig>("""
            [{ "id": 1, "typeId": 10, "equipId": 100 }, { "id": 2, "typeId": 10, "equipId": 200 }, { "id": 1, "typeId": 20, "equipId": 300 }]
            """);

        Assert.Equal([100, 200], new[] { 1, 2 }.Select(id => table.GetData(id)!.equipId));
        Assert.Equal([100, 300], new[] { 10, 20 }.Select(form => table.GetDataByForm(form)!.equipId));
    }

    [Fact]
    public void FirstRowIsUsedForLevelDefinedInSeveralFiles()
    {
        // Loading LevelsConfig reads this file as well, so it must be there first. Level 1 stands
        // in both and keeps difficulty 1; level 3 comes from here alone.
        Write("Json/Level3sConfig", """[{ "id": 1, "difficulty": 3 }, { "id": 3, "difficulty": 3 }]""");
        var table = Load<LevelsConfig>("""[{ "id": 1, "difficulty": 1 }]""");

        Assert.Equal(1, table.GetData(1)!.difficulty);
        Assert.Same(table.GetData(3), table.GetDataWithLevelId(3));
        Assert.Equal(3, table.GetData(3)!.difficulty);
    }

    [Fact]
    public void ValidRoomsFileIsCached()
    {
        // The first room has no GlobalId and gets 10000, to which the second one's
        // LeftDestGlobalId points. The unknown key Colour does no harm, but a Pos of two numbers
        // makes the whole file Broken unusable, so GetData gives null.
        Write("LevelRoom/Yard", """{ "Rooms": [{}, { "GlobalId": 7, "Pos": [1, 2, 3], "LeftDestGlobalId": 10000, "Colour": "red" }] }""");
        Write("LevelRoom/Broken", """{ "Rooms": [{ "Pos": [1, 2] }] }""");
        var table = new RoomsConfig();
        table.StartLoad();

        var rooms = table.GetData("Yard")!.Rooms;
        Assert.Equal([10000, 7], rooms.Select(room => room.GlobalId));
        Assert.Equal([0, 0, 0], rooms[0].Pos);
        Assert.Same(table.GetData("Yard"), table.GetData("Yard"));
        Assert.Null(table.GetData("Broken"));
        Assert.Null(table.GetData("Missing"));
    }

    /// <summary>
    /// Both ends of a range belong to it, so 100 fits both rows and the first wins. Above the last
    /// range the last row stays in force, as for 250; below the first there is no row, which the
    /// test writes as 0.
    /// </summary>
    [Theory]
    [InlineData(-5, 0)]
    [InlineData(100, 1)]
    [InlineData(101, 2)]
    [InlineData(250, 2)]
    public void GreedValueSelectsRange(int greed, int range)
    {
        var table = Load<GreedWindingsConfig>("""[{ "id": 1, "minGreed": 0, "maxGreed": 100 }, { "id": 2, "minGreed": 100, "maxGreed": 200 }]""");

        Assert.Equal(range, table.GetData(greed)?.id ?? 0);
    }

    [Fact]
    public void LastRowIsUsedForDuplicateNpcSpeechBubbles()
    {
        var table = Load<GreedBubblesConfig>("""
            [{ "greedUse": 2, "npcId": 7, "greedBubbles": [{ "language": "old", "weight": 1 }] },
             { "greedUse": 2, "npcId": 7, "greedBubbles": [{ "language": "a", "weight": 1 }, { "language": "b", "weight": 5 }] },
             { "greedUse": 3, "npcId": 7 }]
            """);

        // Bubbles are drawn by weight, so the order is open and the result is sorted first. Asking
        // for two out of two must give both, and "old" would show that the earlier row was kept.
        Assert.Equal(["a", "b"], table.GetLangue(2, 7, 2)!.Order());
        Assert.Null(table.GetLangue(2, 8, 1));
    }

    [Fact]
    public void ResonanceLookupReturnsHighestReachedBonus()
    {
        // The third row has no condition and must not count, or the smallest level and count would
        // not be 5 and 12. Level 8 reaches 5 but not 9, so it gives row 1.
        var growth = Load<EquipGrowthResonancesConfig>("""
            [{ "id": 1, "condition": { "level": 5, "count": 12 } }, { "id": 2, "condition": { "level": 9, "count": 12 } }, { "id": 3 }]
            """);
        Assert.Equal((12, (5, 9)), (growth.m_iMinEquipCount, growth.GetMinMaxGrowthLv()));
        Assert.Equal([0, 1, 1, 2], new[] { 4, 5, 8, 10 }.Select(level => growth.GetData(12, level)?.id ?? 0));
        Assert.Null(growth.GetData(11, 10));

        var links = Load<SoulLinkResonancesConfig>("""
            [{ "id": 1, "condition": { "type": 1, "count": 2 } }, { "id": 2, "condition": { "type": 2, "level": 3, "count": 2 } },
             { "id": 3, "condition": { "type": 1, "count": 4 } }]
            """);
        Assert.Equal((1, 3, 2), (links.GetDataByNum(3)!.id, links.GetDataByNum(9)!.id, links.GetDataByLv(5, 2)!.id));
        Assert.Null(links.GetDataByLv(2, 9));
    }

    [Fact]
    public void TemporaryEquipmentHasAttributesOfAllReachedScoreTiers()
    {
        // The rows are not sorted by score. 29 reaches 10 and 20 but not 30, so the lookup must
        // not stop at the row with 30; the bases of both are joined to 1, 2, 3.
        var table = Load<TempEquitAttrsConfig>(
            """[{ "score": 10, "bases": [1, 2] }, { "score": 30, "bases": [9] }, { "score": 20, "bases": [3], "entrys": [4] }]""");

        Assert.Equal([1, 2, 3], table.GetAttr(29));
        Assert.Equal([4], table.GetRandAttr(29));
        Assert.Empty(table.GetAttr(9));
    }
}
