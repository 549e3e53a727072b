/*
 * Packs the sample content into a temporary archive, registers that archive as an asset source and
 * runs the battle code on it. xUnit creates a new instance for each test, so the constructor and
 * Dispose surround every one of them. They also reset the static state that the tests share:
 * MainLoop, DataManager and BattleMain. Battle tests call LoadConfig first, then
 * CreateAndEnterRoom, and then advance time by hand with RunSteps.
 */
using Newtonsoft.Json;

namespace Frameward.Game.Tests.Config;

/// <summary>
/// Tests that the sample game in content/ packs without warnings, and that monsters spawn and heroes can move in every room of the Lantern Causeway level.
/// </summary>
public sealed class SampleGameTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("sample").FullName;

    public SampleGameTests()
    {
        MainLoop.Reset();
        Application.SetPaths(_folder + "/home");
        // The archive must exist before it becomes an asset source. A single message of the packer
        // fails every test here, because this runs before each of them.
        Assert.Empty(ContentPacker.Pack(ContentPackage.FindContentSourceFolder()!, _folder + "/content.zip"));
        Assets.AddSource(new ArchiveSource(_folder + "/content.zip"));
    }

    public void Dispose()
    {
        // Static state outlives the instance: LoadConfig(false) leaves IsUseDbLoad false, and
        // BattleMain would keep the last room for the next test.
        DataManager.Instance.Dispose();
        (DataManager.IsUseDbLoad, DataManager.DbLoadInfo) = (true, null);
        BattleMain.Instance.Battle = null;
        MainLoop.Reset();
        Directory.Delete(_folder, true);
    }

    [Fact]
    public void SkillWarningAreasHaveNoXOffsetOrYaw()
    {
        // The path stands in both tuples only so that a failed comparison names the skill.
        foreach (string path in Directory.GetFiles($"{ContentPackage.FindContentSourceFolder()}/{ResourceDefine.CONFIG_SKILL_JSON}"))
            foreach (var warning in RecordFile.Read<SkillActionDataBase>(File.ReadAllText(path)).elementList.OfType<SkillActionWarnItem>())
                Assert.Equal((path, 0, 0), (path, warning.offset[0], warning.rotation[1]));
    }

    [Fact]
    public void InstalledScenesNeedNoDownloads()
    {
        string content = ContentPackage.FindContentSourceFolder()!;
        string[] deferredResources = JsonConvert.DeserializeObject<string[]>(File.ReadAllText($"{content}/{ContentPacker.DeferredDownloadListFile}"))!;
        var installedScenes = Directory.GetFiles(content + "/Scene").Where(file => !IsDeferred(Path.GetRelativePath(content, file)));
        // Entries of the deferred list are path prefixes. The search therefore looks for an
        // opening quote followed by the entry, which also finds longer paths that begin with it.
        Assert.All(installedScenes, file => Assert.DoesNotContain(deferredResources, resource => File.ReadAllText(file).Contains($"\"{resource}")));

        bool IsDeferred(string file) => deferredResources.Any(resource => file.StartsWith(resource, StringComparison.Ordinal));
    }

    [Fact]
    public void MonstersSpawnAndHeroesMoveInEveryCausewayRoom()
    {
        LoadConfig(fromDatabase: true);
        var layout = DataManager.GetContainer<RoomsConfig>().GetData("Room_Causeway")!;
        Assert.All(layout.Rooms, room =>
        {
            // Each room gets a new scene, which also replaces the current battle. Its monsters and
            // the heroes of all jobs are then created in that same scene.
            var scene = CreateAndEnterRoom(room.SceneJson!);
            foreach (var spawn in LoadSceneFile(room.SceneJson!).Entitys.OfType<LevelSceneMonsterDatabase>())
                foreach (int id in spawn.Waves.SelectMany(wave => wave.Groups)
                    .SelectMany(group => DataManager.GetContainer<MonsterGroupsConfig>().GetData(group.ID)!.monsters!))
                {
                    var position = new FVector3(spawn.Position[0], spawn.Position[1], spawn.Position[2]);
                    Assert.False(scene.BlockData.IsInBlock(position));
                    var monster = scene.CreateMonster(new LevelMonsterData(DataManager.GetContainer<MonstersConfig>().GetData(id)!),
                        null, position, new FVector3(0f, -90, 0), false);
                    Assert.True(monster.Attr.GetMaxHp() > 1000);
                }
            foreach (var job in DataManager.GetContainer<JobsConfig>().GetDatas().Values)
                AssertRunSpeedAndJumpDuration(scene, job);
        });
    }

    /// <summary>
    /// The damage rows repeat in threes: with firstHitId 10101 the hits use 10101, 10102, 10103 and
    /// then 10101 again.
    /// </summary>
    [Theory]
    [InlineData(1, DAMAGE_TYPE.Physics, 10101)]
    [InlineData(2, DAMAGE_TYPE.Magic, 20101)]
    public void MonstersDieAfterExpectedNumberOfHits(int job, DAMAGE_TYPE kind, int firstHitId)
    {
        LoadConfig(fromDatabase: false);
        var scene = CreateAndEnterRoom("Scene_CausewayWest");
        var hero = scene.CreateHero(new PlayerData { RoleLevel = 1, jobConfig = DataManager.GetContainer<JobsConfig>().GetData(job) }, true);
        foreach (int id in (int[])[1001, 1002, 1003, 1004, 1005, 1101])
        {
            var monster = scene.CreateMonster(new LevelMonsterData(DataManager.GetContainer<MonstersConfig>().GetData(id)!),
                null, FVector3.zero, FVector3.zero, false);
            int hitCount = 0;
            // Damage is taken from a local copy of the hit points. The increment follows the
            // subtraction, so the killing blow counts: 250 hit points at 100 a hit leave 150, 50
            // and -50, which makes 3 hits.
            for (long remainingHp = monster.Attr.GetMaxHp(); remainingHp > 0; hitCount++)
            {
                var element = DAMAGE_ELEMENT_TYPE.None;
                var row = DataManager.GetContainer<BattleEffectAttrsConfig>().GetData(firstHitId + hitCount % 3, 0);
                remainingHp -= hero.Attr.GetDexDamage(monster.Attr, kind, ref element, row, false, 0, 0);
            }
            if (monster.monsterType == MONSTER_TYPE.Boss)
                Assert.InRange(hitCount, 100, 250);
            else
                Assert.InRange(hitCount, 3, 5);
        }
    }

    /// <summary>Checks that the hero runs at five metres per second and that a jump takes about half a second.</summary>
    private static void AssertRunSpeedAndJumpDuration(BattleScene scene, JobConfig job)
    {
        var hero = scene.CreateHero(new PlayerData { Uid = (ulong)job.id, Seat = job.id, RoleName = "Ren", RoleLevel = 1, jobConfig = job }, job.id == 1);
        scene.GetUnitBirthTransformInfo(0, out var position, out var rotation); // the spawn position must not be blocked
        scene.SetHeroBirthPosition(hero, position, rotation, true);
        Assert.False(scene.BlockData.IsInBlock(hero.GetPosition()));

        // 30 steps of 32 ms are 960 ms.
        RunSteps(scene, 30); // until the hero has arrived
        hero.MoveByDir(new Vec2(1, 0), false);
        // One step passes before the start is measured, so the step in which the move begins stays
        // out of the distance.
        RunSteps(scene, 1);
        int start = hero.GetPosition().x;
        RunSteps(scene, 25);
        // 25 steps of 32 ms are 0.8 s; at five metres per second that is 4 m, so one metre is
        // 10000 position units.
        Assert.Equal(40000, hero.GetPosition().x - start);

        hero.MoveByDir(Vec2.Zero, false);
        hero.SetSpeedY(new FFactor(6000));
        // The step that lands is not counted. The range allows 13 to 17 counted steps, 416 to 544
        // ms. A hero who never lands stops the loop at 100, and 3200 ms then fails the assertion.
        int steps = 0;
        do
            RunSteps(scene, 1);
        while (hero.IsAboveBirthY() && ++steps < 100);
        Assert.InRange(steps * 32, 400, 550);
        Assert.True(hero.IsAlive());
    }

    private static LevelSceneDatabase LoadSceneFile(string scene) => LevelSceneDatabase.Read(scene, ResourcesManager.Instance.LoadLevelSceneConfig(scene)!);

    /// <summary>Creates a room and makes it the current room of the battle.</summary>
    private static BattleScene CreateAndEnterRoom(string name)
    {
        // Both callers have loaded the config before they come here. The new battle replaces the
        // one in BattleMain, so a scene from an earlier call is no longer current.
        BattleHashDefine.ClearBattleHash();
        var scene = new BattleScene(new SceneEntity(new LevelRoomData(1, Vec3.Zero, LoadSceneFile(name)), new SceneObject("Room")));
        scene.InitNode(new SceneObject("SceneRoot"));
        var level = new BattleLevel();
        level.EnterRoom(scene);
        BattleMain.Instance.Battle = new BaseBattle { m_BattleLevel = level };
        BattleMain.Instance.Battle.SetBattleFlow(BATTLE_FLOW_TYPE.Battle);
        return scene;
    }

    /// <summary>
    /// Advances the scene in fixed steps of 32 ms, independent of real time, so distances and
    /// durations can be computed from the count.
    /// </summary>
    private static void RunSteps(BattleScene scene, int count)
    {
        for (int i = 0; i < count; i++)
            scene.UpdateLogic(32);
    }

    private static void LoadConfig(bool fromDatabase)
    {
        if (fromDatabase)
            GameUtil.CheckBattleConfig();
        else
            DataManager.IsUseDbLoad = false;
        bool isLoaded = false;
        // The flag is checked right after the call, so the callback must have run before
        // InitConfig returns.
        DataManager.Instance.InitConfig(() => isLoaded = true);
        Assert.True(isLoaded);
        // Loading must not have switched to the other source, or the test would run on config it
        // did not ask for.
        Assert.Equal(fromDatabase, DataManager.IsUseDbLoad);
    }
}
