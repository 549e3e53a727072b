using Netprotocol;

namespace Frameward.Game.Tests.Battle.Heroes;

/// <summary>Tests skills, pets and appearances in the player's data.</summary>
public class PlayerDataTests
{
    private readonly Arena _arena = new();
    private readonly BattlePlayerInfo _bladePlayer = HeroFiles.Load("Blade")!;

    [Fact]
    public void UnknownJobAbortsBattleCreationAndCleansUp()
    {
        var battle = ClientPlayer.BattleLevelInfo!;
        var level = BattleMain.Instance.GetLevelConfig()!;
        BattleManager.Instance.Enter(new TestBattleEntrance());
        battle.PlayerList.Add(new BattlePlayerInfo { RoleBaseInfo = new() { JobId = 77 } });
        ClientPlayer.BattleLevelInfo = battle;

        BattleMain.Instance.CreateBattle(level.id, FRAMESYNC_MODE.LocalFrameSync);
        for (int i = 0; i < 10; i++)
            MainLoop.RunFrame(0.01);

        Assert.Contains("job 77, which does not exist", Assert.Single(_arena.Errors));
        Assert.Null(BattleManager.Instance.m_BattleEntrance);
        Assert.Null(BattleMain.Instance.Battle);
        Assert.False(ClientPlayer.IsInBattle());
        Assert.Empty(BattlePlayerManager.Instance.GetAllPlayers());
    }

    /// <summary>Checksums, recordings and logs contain the name.</summary>
    [Fact]
    public void PlayerNameWithTagIsStoredUnchanged()
    {
        _bladePlayer.RoleBaseInfo.Name = "<b>Ren";
        Assert.Equal("<b>Ren", new PlayerData(_bladePlayer).RoleName);
    }

    [Fact]
    public void TavernPlayersCanBeAddedAndRemoved()
    {
        BattleMain.Instance.GetLevelConfig()!.levelType = (int)BATTLE_LEVEL_TYPE.TavrenPvp;
        var records = ClientPlayer.BattleLevelInfo!.PlayerList;
        records.Add(Enumerable.Range(1, 3).Select(seat => new BattlePlayerInfo(_bladePlayer) { Seat = seat, Camp = 2 }));
        var roster = BattlePlayerManager.Instance;
        roster.InitPlayers();
        var players = roster.GetAllPlayers().ToList();
        Assert.Equal([0, 0, 0, 1], players.Select(player => (int)player.Data!.Camp));
        Assert.Equal("[character_id, 10001] [itemscore, 140] [itemvalue, 0]", string.Join(' ', players[0].LogEquipData!));

        players[0].Hero = _arena.Scene.MainActor;
        roster.ResetDataByTavren();
        roster.AddPlayerByTavren(players[0], selfCamp: 1);
        roster.AddPlayerByTavren(players[3], selfCamp: 1);
        Assert.Equal((3, false), (roster.GetMainPlayerSeat(), roster.IsSelfFirstSeatPlayer()));
        roster.RemovePlayerByTavren(players[0].Hero!);
        Assert.Equal((1, null), (roster.GetPlayerCount(), roster.GetPlayerBySeat(0)));
    }

    [Fact]
    public void TavernSkillFillsOnlyEmptySlot()
    {
        BattleMain.Instance.GetLevelConfig()!.levelType = (int)BATTLE_LEVEL_TYPE.TavrenPvp;
        _arena.Hero.JobConfig!.tavrenSkillss = [new() { slotId = 1, skill1 = 20201 }, new() { slotId = 2, skill1 = 20301, cd = 900 }, new() { slotId = 6 }];
        _bladePlayer.Combos[2].SkillIds.Clear();
        var player = new PlayerData(_bladePlayer);

        Assert.Equal([0, 1, 2, 3, 4, 5, 8, 1], player.SkillPageStruct.slots.Select(slot => slot.slotId));
        Assert.Equal((10201, 20301, 900), (player.GetComboSkillId(1), player.GetComboSkillId(2), player.GetComboSkillData(2)!.Skills![0].TavrenCD));
        Assert.StartsWith("Tavren SoltId Be Used:[{", Assert.Single(_arena.Errors));
    }

    [Theory]
    [InlineData(true, true, 10101, 3)]
    [InlineData(false, true, 10101, 3)]
    [InlineData(true, false, 2201001, -1)]
    [InlineData(false, false, 10101, -1)]
    public void SkillCanBeBoundToNormalAttackButton(bool isLearned, bool isInSlot, int normalAttack, int boundSlot)
    {
        DataManager.GetContainer<JobsConfig>().GetDatas()[2012] = new() { id = 2012 };
        DataManager.GetContainer<SkillsConfig>().GetDatas()[2201001] = new() { id = 2201001, initialId = 2201000, level = 1 };
        _bladePlayer.RoleBaseInfo.JobId = 2012;
        _bladePlayer.SkillJobList.Add(new DoubleInt32Net { Key = 1, Value = 1 });
        if (isLearned)
            _bladePlayer.SkillList[0].ConfigId = 2201001;
        if (isInSlot)
            _bladePlayer.Combos[3].SkillIds[0] = 2201001;
        var player = new PlayerData(_bladePlayer);

        Assert.Equal((normalAttack, boundSlot), (player.GetHeroNowSkillIdWithSlot(0), player.GetSlotBindData(3).sourceSlot));
    }

    [Fact]
    public void SecondaryPetsRaiseMainPetSkillLevel()
    {
        var arena = Restart(new MemorySource
        {
            ["Config/Json/PetsConfig.json"] = """[{ "id": 1, "skill": 100, "works": [1] }, { "id": 2, "skill": 200, "works": [2] }]""",
            ["Config/Json/EquipRandsConfig.json"] = """[{ "id": 1, "type": 6, "mainPetSkillAdd": 4 }]""",
            ["Config/Json/Skill6sConfig.json"] = """
                [{ "id": 101, "initialId": 100, "level": 1 }, { "id": 102, "initialId": 100, "level": 2 },
                 { "id": 201, "initialId": 200, "level": 1, "equipRandIds": [1] }, { "id": 202, "initialId": 200, "level": 2 }]
                """,
        });
        _bladePlayer.Pets.Add([new PetBaseInfo { Uid = 2, ConfigID = 2 }, new PetBaseInfo { Uid = 3, ConfigID = 1 }]);

        Assert.Equal([102, 201], arena.Scene.CreateHero(new PlayerData(_bladePlayer), false).PassiveSkills.Select(skill => skill.SkillConfig!.id));
    }

    [Fact]
    public void LastCompleteOutfitDeterminesAppearance()
    {
        Restart(new MemorySource
        {
            ["Config/Json/FashionsConfig.json"] = """[{ "id": 1, "suitId": 9 }, { "id": 2, "suitId": 3 }, { "id": 3, "suitId": 5 }]""",
            ["Config/Json/FashionSuitsConfig.json"] = """[{ "id": 9, "isShow": 1 }, { "id": 3, "isShow": 1 }, { "id": 5 }]""",
            ["Config/Json/FashionShapeTypesConfig.json"] = """
                [{ "suitId": 9, "suitChangePerformance": { "num": 1, "aniName": "first" } },
                 { "suitId": 3, "suitChangePerformance": { "num": 1, "aniName": "last" }, "suitChangeIcons": [{ "job": 2 }, { "job": 1, "battle": "own" }] },
                 { "suitId": 5, "suitChangePerformance": { "num": 2, "aniName": "incomplete" }, "suitChangeIcons": [{ "job": 1, "battle": "incomplete" }] }]
                """,
        });
        _bladePlayer.ShowHighFashion = true;
        _bladePlayer.Fashions.Add(Enumerable.Range(1, 3).Select(id => new FashionInfo { BaseInfo = new() { ConfigId = id } }));
        var player = new PlayerData(_bladePlayer);

        Assert.Equal((true, "last", "own", false), (player.IsBattleFashion, player.BattleFashionAni, player.BattleFashionHeadIcon, player.IsBattleFashionShow));
    }

    [Fact]
    public void AppearanceComponentsAreSortedBySlot()
    {
        var parts = DataManager.GetContainer<AppearanceComponentsConfig>().GetDatas();
        (parts[1], parts[2]) = (new() { pos = 5 }, new() { pos = 2 });
        var appearance = new AppearanceChangeConfig
        {
            type = 6,
            isComponent = true,
            componentIDs = [1],
            womanEffects = [new() { eff = "placed" }, new() { eff = "without rotation" }],
            effOffsets = [new() { x = 1 }, new()],
            effRotations = [new() { y = 90 }],
        };
        var preset = FashionOnSlotPresetInfo.Parser.ParseJson("""
            { "diyList": [{ "partId": 1, "diyParamList": [{ "diyType": 2, "diyIntValue": 1500 }, { "diyType": 1, "diyIntValue": 2000 }] }, { "partId": 2 }] }
            """);

        var displayData = new BattleFashionDisplayData(appearance, Sex.Woman, preset);
        Assert.Equal([(2, Vec3.One), (5, new Vec3(3, 1.5f, 1.5f))], displayData.diyComponents!.Select(part => (part.pos, part.scale)));
        Assert.Equal(("placed", new Vec3(1, 0, 0), new Vec3(0, 90, 0)), Assert.Single(displayData.weaponEffects!));
        Assert.Equal(5, Assert.Single(new BattleFashionDisplayData(appearance, Sex.Man, new FashionOnSlotPresetInfo()).diyComponents!).pos);
    }

    private Arena Restart(MemorySource files)
    {
        _arena.LeaveBattle();
        DataManager.Instance.Dispose();
        return new Arena(new ArenaSetup { Files = files });
    }

    private sealed class TestBattleEntrance : BattleEntrance;
}
