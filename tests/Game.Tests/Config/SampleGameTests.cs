using System.Collections;
using System.Reflection;
using Lua;

namespace Frameward.Game.Tests.Config;

/// <summary>The sample game in content/: it packs, everything in it that names something else finds it, and its units live in its rooms.</summary>
public sealed class SampleGameTests : IDisposable
{
    /// <summary>Fields that name something, by what they name. A nested record stands behind its outer one.</summary>
    private const string References = """
        UnitAttrConfig: JobConfig.jobAttrId JobConfig.jobAttrIdPvp JobConfig.towerClimbJobAttrId JobConfig.kingTowerClimbJobAttrId JobConfig.commClimbJobAttrIds
        UnitAttrConfig: MonsterConfig.attrId SummonConfig.attrId
        UnitAttrLvIntervalConfig: JobConfig.attriGrowth
        UnitAttrLvConfig: UnitAttrLvIntervalConfig.Interval.lvId
        SkillConfig: JobConfig.normalSkil JobSkillConfig.skillId MonsterConfig.attackSkillID MonsterConfig.skillIDs SkillConfig.initialId
        SkillConfig: SkillConfig.interruptSkills ItemConfig.triggerSkillId PetConfig.skill BattleEffectConfig.skillID BattleEffectAttrConfig.skillId
        SkillConfig: BattleGlobalConfig.CommonCasterSkill
        SkillActionDataBase: SkillConfig.skillActon SkillActionComboItem.comboAction PetConfig.skillAction
        BattleEffectConfig: AttackActionBoxItem.EffectID SkillActionTrajectoryItem.hurtEffectID SceneRegionConfig.effectId BuffConfig.battleEffectId
        BattleEffectConfig: BattleHurtDisplayConfig.attackerEffectlId
        BattleEffectAttrConfig: BattleEffectConfig.attrId
        BattleExpressionConfig: BattleEffectAttrConfig.Expression.id
        BuffConfig: SkillActionBuffItem.effectID SkillActionBuffItem.breakAddBuffId SkillActionDataBase.startBuffId BattleEffectConfig.buffIds
        BuffConfig: BattleEffectAttrConfig.buffIds BuffConfig.haloAddBuffs MonsterConfig.bornBuffs BattleGlobalConfig.standupAddBuff
        BuffConfig: BattleGlobalConfig.standupAddBuffPvp BattleGlobalConfig.rebirthBuffId
        BuffStatusConfig: BuffConfig.buffType BuffStatusConfig.Status.type
        SummonConfig: SkillSummonData.entityId
        MonsterConfig|SceneRegionConfig|UnitCreaterConfig: SummonConfig.relatedId
        SceneRegionConfig: LevelSceneBattlePortalDatabase.Resid
        Models/NPC: NPCConfig.resId DestructConfig.resId
        MonsterConfig: UnitCreaterConfig.entityConfigId MonsterGroupConfig.monsters BattleGlobalConfig.heroRebirthMonster
        MonsterGroupConfig: LevelSceneMonsterGroupDataBase.ID
        BattlePrewordConfig: MonsterConfig.word
        EquipConfig: JobConfig.weaponEquipId MonsterConfig.weaponLocator WeaponShapeTypeConfig.equipId
        WeaponShapeTypeConfig: EquipConfig.weaponShapeId
        EquipAttrConfig: EquipConfig.equipMainAttr EquipRandConfig.attrIds EquipUpgradeConfig.attrProperty EquipUpgradeConfig.attrProperty2
        EquipAttrConfig: PetLevelConfig.basicAttr PetLevelConfig.petMainAttr
        EquipAttrConfig: EquipConfig.equipBasicAttr EquipGrowthConfig.attrProperty EquipGrowthConfig.attrProperty2 EquipGrowthConfig.RandomAttr.attr
        EquipAttrConfig: EquipRefineConfig.Weapon.attribute TitleEquipConfig.titleBasicAttr MilitaryRankConfig.basicAttr FashionConfig.basicAttr
        EquipRandConfig: SkillConfig.equipRandIds EquipSuitConfig.Attr.id TitleEquipConfig.titleAttrMark
        text: NPCConfig.charName FashionConfig.manName FashionConfig.womanName BadgeConfig.name
        EquipSuitConfig: EquipConfig.suit
        PetConfig: PetLevelConfig.id
        JobConfig: JobSkillConfig.jobId BattleGlobalConfig.battleEditorJobId
        LevelConfig: BattleGlobalConfig.battleEditorLevelId BattleGlobalConfig.battlePraticeLevelId BattleGlobalConfig.battleBOSSLevelId
        LevelRoomsDatabase: LevelConfig.Room.roomConfig
        LevelRoomDatabase: LevelRoomDatabase.LeftDestGlobalId LevelRoomDatabase.RightDestGlobalId LevelRoomsDatabase.Map
        LevelSceneDatabase: LevelRoomDatabase.SceneJson BattleGlobalConfig.battleEditorSceneConfig
        LevelSceneEntityDatabase: LevelScenePhaseDatabase.entityIds
        AudioConfig: SkillActionAudioItem.audioID MonsterConfig.hurtSoundId ItemConfig.audioId BattleHurtDisplayConfig.hitSound
        text: JobConfig.name MonsterConfig.name SkillConfig.name BuffConfig.name EquipConfig.name ItemConfig.itemName CurrencyConfig.itemName
        text: SceneRegionConfig.name BattlePrewordConfig.name BattleBubbletConfig.desc
        Models/Actor: JobConfig.modelResId
        Models/Monster: MonsterConfig.resId PetConfig.resId
        Models/Weapon: EquipConfig.modelResId
        Effect: SkillActionEffectItem.path SkillActionWarnItem.path SkillActionTrajectoryItem.res SceneRegionConfig.resId PetConfig.footEffect
        Effect: BuffConfig.BornEffect.resId BuffConfig.LoopEffect.resId BuffConfig.HeartEffect.resId BuffConfig.EndEffect.resId
        Effect: BattleHurtDisplayConfig.HitEffect.res BattleGlobalConfig.commonDeathEffect BattleGlobalConfig.skillSingEffect
        Effect: BattleGlobalConfig.skillChargeEffect BattleGlobalConfig.commonPreloadEffs
        Audio: AudioConfig.paths LevelSceneDatabase.Audio
        scene: LevelSceneDatabase.PrefabPath
        """;

    private readonly string _folder = Directory.CreateTempSubdirectory("sample").FullName;
    private readonly Dictionary<string, HashSet<string>> _known = [];
    private readonly Dictionary<string, List<(string Where, string Value)>> _named = [];
    private readonly List<object> _records = [];

    public SampleGameTests()
    {
        Loop.Reset();
        Application.Start(_folder + "/home");
        Assert.Empty(ContentPacker.Pack(ContentPackage.FindSources()!, _folder + "/content.zip"));
        Assets.AddSource(new ArchiveSource(_folder + "/content.zip"));
    }

    public void Dispose()
    {
        DataManager.Instance.Dispose();
        (DataManager.IsUseDbLoad, DataManager.DbLoadInfo) = (true, null);
        BattleMain.Instance.Battle = null;
        Loop.Reset();
        Directory.Delete(_folder, true);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public async Task EveryNameLeadsSomewhere(bool fromDatabase)
    {
        Load(fromDatabase);
        foreach (object row in DataManager.InitList.SelectMany(TableTest.Rows))
            Read(row);
        Read(DataManager.GetContainer<BattleGlobalsConfig>().Global);
        foreach (string folder in (string[])["LevelRoom", "LevelScene", "SkillAction"])
            ReadFiles(folder);
        _known["text"] = await Texts();

        var lost = new List<string>();
        foreach (string line in References.Split('\n'))
        {
            string[] sides = line.Split(": ");
            foreach (string field in sides[1].Split(' '))
                foreach (var (where, value) in _named.GetValueOrDefault(field) ?? [])
                    if (!sides[0].Split('|').Any(kind => Exists(kind, value)))
                        lost.Add($"{where}: there is no {sides[0]} {value}");
        }
        lost.AddRange(LostClips());
        Assert.True(lost.Count == 0, string.Join("\n", lost));

        var fields = typeof(JobConfig).Assembly.GetTypes().SelectMany(type => type.GetFields().Select(field => $"{Kind(type)}.{field.Name}")).ToHashSet();
        Assert.Empty(References.Split('\n').SelectMany(line => line.Split(' ').Skip(1)).Except(fields));
    }

    [Fact]
    public void TheMatrixNamesEveryPairOfBuffsSoThatNoneIsRefusedByOversight()
    {
        Load(fromDatabase: false);
        var kinds = TableTest.Rows(typeof(BuffsConfig)).Cast<BuffConfig>().Select(buff => buff.buffType).ToHashSet();
        var matrix = DataManager.GetContainer<BuffStatussConfig>();
        Assert.All(kinds, kind => Assert.Empty(kinds.Except(matrix.GetData(kind)!.statuss!.Select(status => status!.type))));
    }

    [Fact]
    public void WarningsThatDoNotTurnWithTheirCasterLieAroundIt()
    {
        Load(fromDatabase: false);
        ReadFiles("SkillAction");
        Assert.All(_records.OfType<SkillActionWarnItem>(), warning => Assert.Equal((0, 0), (warning.offset[0], warning.rotation[1])));
    }

    [Fact]
    public void HeroesAndMonstersLiveInTheirRooms()
    {
        Load(fromDatabase: true);
        var layout = DataManager.GetContainer<RoomsConfig>().GetData("Room_Causeway")!;
        Assert.All(layout.Rooms, room =>
        {
            var scene = Room(room.SceneJson!);
            foreach (var spawn in Scene(room.SceneJson!).Entitys.OfType<LevelSceneMonsterDatabase>())
                foreach (int id in spawn.Waves.SelectMany(wave => wave.Groups)
                    .SelectMany(group => DataManager.GetContainer<MonsterGroupsConfig>().GetData(group.ID)!.monsters!))
                {
                    var at = new FVector3(spawn.Position[0], spawn.Position[1], spawn.Position[2]);
                    Assert.False(scene.BlockData.IsInBlock(at));
                    var monster = scene.CreateMonster(new LevelMonsterData(DataManager.GetContainer<MonstersConfig>().GetData(id)!),
                        null, at, new FVector3(0f, -90, 0), false);
                    Assert.True(monster.Attr.GetMaxHp() > 1000);
                }
            foreach (var job in DataManager.GetContainer<JobsConfig>().GetDatas().Values)
                Walk(scene, job);
        });
    }

    [Theory]
    [InlineData(1, DAMAGE_TYPE.Physics, 10101)]
    [InlineData(2, DAMAGE_TYPE.Magic, 20101)]
    public void CommonMonstersFallAfterAFewBlowsAndBossesLast(int job, DAMAGE_TYPE kind, int firstBlow)
    {
        Load(fromDatabase: false);
        var scene = Room("Scene_CausewayWest");
        var hero = scene.CreateHero(new PlayerData { RoleLevel = 1, jobConfig = DataManager.GetContainer<JobsConfig>().GetData(job) }, true);
        foreach (int id in (int[])[1001, 1002, 1003, 1004, 1005, 1101])
        {
            var monster = scene.CreateMonster(new LevelMonsterData(DataManager.GetContainer<MonstersConfig>().GetData(id)!),
                null, FVector3.zero, FVector3.zero, false);
            int blows = 0;
            for (long left = monster.Attr.GetMaxHp(); left > 0; blows++)
            {
                var element = DAMAGE_ELEMENT_TYPE.None;
                var row = DataManager.GetContainer<BattleEffectAttrsConfig>().GetData(firstBlow + blows % 3, 0);
                left -= hero.Attr.GetDexDamage(monster.Attr, kind, ref element, row, false, 0, 0);
            }
            if (monster.monsterType == MONSTER_TYPE.Boss)
                Assert.InRange(blows, 100, 250);
            else
                Assert.InRange(blows, 3, 5);
        }
    }

    /// <summary>Five units a second, and half a second in the air.</summary>
    private static void Walk(BattleScene scene, JobConfig job)
    {
        var hero = scene.CreateHero(new PlayerData { Uid = (ulong)job.id, Seat = job.id, RoleName = "Ren", RoleLevel = 1, jobConfig = job }, job.id == 1);
        scene.GetUnitBirthTransformInfo(0, out var position, out var rotation); // the middle of the way is free
        scene.SetHeroBirthPosition(hero, position, rotation, true);
        Assert.False(scene.BlockData.IsInBlock(hero.GetPosition()));

        Steps(scene, 30); // until it has arrived
        hero.MoveByDir(new Vec2(1, 0), false);
        Steps(scene, 1);
        int start = hero.GetPosition().x;
        Steps(scene, 25);
        Assert.Equal(40000, hero.GetPosition().x - start);

        hero.MoveByDir(Vec2.Zero, false);
        hero.SetSpeedY(new FFactor(6000));
        int steps = 0;
        do
            Steps(scene, 1);
        while (hero.IsAboveBirthY() && ++steps < 100);
        Assert.InRange(steps * 32, 400, 550);
        Assert.True(hero.IsAlive());
    }

    private static LevelSceneDatabase Scene(string scene) => LevelSceneDatabase.Read(scene, ResourcesManager.Instance.LoadLevelSceneConfig(scene)!);

    /// <summary>A room as the one that a battle is in.</summary>
    private static BattleScene Room(string name)
    {
        BattleHashDefine.ClearBattleHash();
        var scene = new BattleScene(new SceneEntity(new LevelRoomData(1, Vec3.Zero, Scene(name)), new SceneObject("Room")));
        scene.InitNode(new SceneObject("SceneRoot"));
        var level = new BattleLevel();
        level.EnterRoom(scene);
        BattleMain.Instance.Battle = new BaseBattle { m_BattleLevel = level };
        BattleMain.Instance.Battle.SetBattleFlow(BATTLE_FLOW_TYPE.Battle);
        return scene;
    }

    private static void Steps(BattleScene scene, int count)
    {
        for (int i = 0; i < count; i++)
            scene.UpdateLogic(32);
    }

    private static void Load(bool fromDatabase)
    {
        if (fromDatabase)
            GameUtil.CheckBattleConfig();
        else
            DataManager.IsUseDbLoad = false;
        bool isLoaded = false;
        DataManager.Instance.InitConfig(() => isLoaded = true);
        Assert.True(isLoaded);
        Assert.Equal(fromDatabase, DataManager.IsUseDbLoad);
    }

    private void ReadFiles(string folder)
    {
        foreach (string path in Directory.GetFiles($"{ContentPackage.FindSources()}/Config/{folder}"))
        {
            string name = Path.GetFileNameWithoutExtension(path), text = File.ReadAllText(path);
            object file = folder switch
            {
                "LevelRoom" => RecordFile.Read<LevelRoomsDatabase>(text),
                "LevelScene" => LevelSceneDatabase.Read(name, text),
                _ => RecordFile.Read<SkillActionDataBase>(text),
            };
            Known(file.GetType().Name).Add(name);
            Read(file);
        }
    }

    /// <summary>Takes in what a record is called and what it names, with all records inside it.</summary>
    private void Read(object record)
    {
        _records.Add(record);
        var type = record.GetType();
        string kind = Kind(type);
        string? id = (type.GetField("id") ?? type.GetField("GlobalId") ?? type.GetField("Globalid"))?.GetValue(record)?.ToString();
        if (id != null)
            Known(record is LevelSceneEntityDatabase ? nameof(LevelSceneEntityDatabase) : kind).Add(id);
        if (type.GetField("mainType")?.GetValue(record) is int main)
            Assert.NotNull(DataManager.GetContainer<AttributeListingsConfig>().GetData(main, (int)type.GetField("subType")!.GetValue(record)!));
        foreach (var field in type.GetFields(BindingFlags.Instance | BindingFlags.Public))
            Read(field.GetValue(record), $"{kind}.{field.Name}", $"{kind} {id} {field.Name}");
    }

    private void Read(object? value, string field, string where)
    {
        if (value is string or int && value is not ("" or 0 or -1))
        {
            if (!_named.TryGetValue(field, out var named))
                _named.Add(field, named = []);
            named.Add((where, value.ToString()!));
        }
        else if (value is IDictionary entries)
        {
            foreach (object entry in entries.Values)
                Read(entry, field, where);
        }
        else if (value is IEnumerable items and not string)
        {
            foreach (object item in items)
                Read(item, field, where);
        }
        else if (value?.GetType() is { IsClass: true } and not { Namespace: "System" })
        {
            Read(value);
        }
    }

    private static string Kind(Type type) => type.IsNested ? $"{type.DeclaringType!.Name}.{type.Name}" : type.Name;

    private HashSet<string> Known(string kind)
    {
        if (!_known.TryGetValue(kind, out var known))
            _known.Add(kind, known = []);
        return known;
    }

    private bool Exists(string kind, string value) => kind switch
    {
        "scene" => Assets.Built<Template>(value) != null,
        "Audio" => ResourcesManager.Instance.LoadAudioClip(value) != null,
        _ when kind.StartsWith("Models/") || kind == "Effect" => Assets.Built<Template>($"{kind}/{value}") != null,
        _ => Known(kind).Contains(value),
    };

    /// <summary>Clips stand in a folder that another field names; those of the global constants are there for every figure.</summary>
    private IEnumerable<string> LostClips()
    {
        var clips = new HashSet<(string Folder, string Clip)>();
        var common = DataManager.GetContainer<BattleGlobalsConfig>().Global;
        foreach (object record in _records)
        {
            if (record is SkillActionAnimationItem played)
                clips.Add((played.clipPath is { Length: > 0 } path ? path : "humanoid", played.res!));
            foreach (string prefix in (string[])["", "m_", "w_"])
                if (record.GetType().GetField(prefix + "aniClipPath")?.GetValue(record) is string folder)
                    foreach (string clip in Clips(record, prefix).Concat(Clips(common, "")))
                        clips.Add((folder, clip));
        }
        Assert.True(clips.Count > 100);
        return clips.Where(clip => ResourcesManager.Instance.LoadAnimClip($"{clip.Folder}/{clip.Clip}") == null)
            .Select(clip => $"there is no clip {clip.Folder}/{clip.Clip}");
    }

    private static IEnumerable<string> Clips(object record, string prefix) =>
        from field in record.GetType().GetFields()
        where field.Name.StartsWith(prefix) && field.Name.TrimEnd('s') is var name && (name.EndsWith("AniName") || name.EndsWith("Ani") || name == "birthAnim")
        from clip in field.GetValue(record) is string one ? [one] : field.GetValue(record) as string[] ?? []
        select clip;

    private static async Task<HashSet<string>> Texts()
    {
        var results = await LuaState.Create().DoStringAsync(File.ReadAllText(ContentPackage.FindSources() + "/Lua/Language/English.lua"),
            cancellationToken: TestContext.Current.CancellationToken);
        return results[0].Read<LuaTable>().Select(entry => entry.Key.ToString()).ToHashSet();
    }
}
