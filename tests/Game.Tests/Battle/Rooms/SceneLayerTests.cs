/*
 * Puts heroes and monsters into scene layers and checks how far searches, auras, regions, summons,
 * scripts and the view of the local player reach. Most tests call ActivateLayers first, then query
 * the scene directly or step the arena and compare what changed. The theories that take
 * layerOfOthers run one setup twice: the Layer1 case proves that distance and configuration allow
 * a hit, so a miss in the Layer2 case comes from the layer. xUnit creates a new instance, and with
 * it a new Arena, for each case.
 */
namespace Frameward.Game.Tests.Battle.Rooms;

/// <summary>Tests that units in different scene layers do not affect each other, and which layer the local player sees.</summary>
public class SceneLayerTests
{
    /// <summary>
    /// The first two ids must match the entries of BuffsConfig.json below. Buff 1 names buff 2 in
    /// haloAddBuffs, so finding buff 2 on a unit shows that the aura has reached it.
    /// </summary>
    private const int AuraBuffId = 1, AuraEffectBuffId = 2, FireRegionId = 202, WhirlSummonId = 203;

    private readonly Arena _arena = new(new ArenaSetup
    {
        Heroes = ["Blade", "Lamplighter"],
        Files = new MemorySource
        {
            ["Config/LevelScene/Arena.json"] = """
                { "PrefabPath": "Scene/Arena", "XSize": [0, 30], "YSize": [5, -5], "BirthPosition": [{ "Position": [5, 0, 0] }],
                  "SceneVisibleType": "day", "SubSceneVisibleType": "night" }
                """,
            ["Config/Json/BuffsConfig.json"] = """
                [{ "id": 1, "buffType": 501, "cycleType": 1, "prob": 1000, "duration": 9000, "radius": 90000, "haloAddBuffs": [2] },
                 { "id": 2, "buffType": 1, "cycleType": 1, "prob": 1000, "duration": 9000 }]
                """,
        },
    });

    private BattleScene Scene => _arena.Scene;
    private BattleHero Hero => _arena.Hero;
    private BattleHero Friend => _arena.GetHero(1);

    [Theory]
    [InlineData(LayerSceneTag.Layer1, true)]
    [InlineData(LayerSceneTag.Layer2, false)]
    public void SearchesOnlyFindUnitsInSameLayer(LayerSceneTag layerOfOthers, bool areFound)
    {
        var enemy = TestHit.CreateDummy(_arena, 7);
        ActivateLayers(layerOfOthers, enemy);
        // A range of int.MaxValue rules out distance as a reason for a miss. The scene searches
        // limited to 90,000 reach nine units, while the enemy stands two units from the hero (x =
        // 7 against x = 5).
        var (at, everywhere) = (Hero.GetPosition(), int.MaxValue);
        // Each delegate runs one search when called and says whether it found the expected unit.
        // The names let a failed comparison show which search went wrong.
        var searches = new Dictionary<string, Func<bool>>
        {
            ["closest"] = () => Scene.GetClosestEnemy(Hero, false, everywhere, false) == enemy,
            ["random"] = () => Scene.GetRandomEnemy(Hero, false, everywhere, false) == enemy,
            ["closest monster"] = () => Scene.GetClosestMonster(Hero, MONSTER_TYPE.None, false, everywhere) == enemy,
            ["homing"] = () => HomingUtility.FindTarget(Hero, TRAJECTORY_TARGET_TYPE.NearestTarget, FFactor.zero, false, 0) == enemy,
            ["sphere"] = () => Finds<BattleActor>(enemy, found => Scene.GetRangeEnemy(Hero, at, new FInt(90_000), found)),
            ["box"] = () => Finds<BattleActor>(enemy, found => Scene.GetRangeEnemy(Hero, 1, found, false, [90_000, 90_000])),
            ["angle"] = () => Finds<BattleUnit>(enemy, found => Scene.GetFaceRangeEnemy(Hero, FFactor.one, found, false)),
            ["confused"] = () => Finds<BattleUnit>(enemy, found => Scene.GetAttackTargets(Hero, found, EFFECT_TARGET_TYPE.None)),
            ["hit"] = () => Finds<BattleUnit>(enemy, found => Scene.GetAttackTargets(Hero, found, EFFECT_TARGET_TYPE.Enmey)),
            ["friends"] = () => Finds<BattleUnit>(Friend, found => Scene.GetAttackTargets(Hero, found, EFFECT_TARGET_TYPE.Friend)),
            ["friends in range"] = () => Finds<BattleActor>(Friend, found => Scene.GetRangeFriend(Hero, at, new FInt(90_000), found)),
            ["script"] = () => PandoraSystem.GetAllEnemys(Hero.EntityIndex, 0) != null,
            ["script for friends in range"] = () => PandoraSystem.GetAllFriendsWithUnit(Hero.EntityIndex, false, 9000) is [_],
            ["script for friends in rectangle"] = () => PandoraSystem.GetRectRangeFaceUnit(Hero.EntityIndex, 90_000, 90_000, false, false, false) is [_, _],
        };
        Assert.Equal(areFound ? searches.Keys : [], searches.Where(search => search.Value()).Select(search => search.Key));
        // An enemy in the other layer still keeps the room from being clean, and
        // AreEnemiesOnlyInHiddenLayer tells this case apart. After the kill, both checks must
        // ignore the dead enemy.
        Assert.Equal((false, !areFound), (Scene.IsMonsterCleanRightNow(), Scene.AreEnemiesOnlyInHiddenLayer()));
        enemy.ForceKill();
        Assert.Equal((true, false), (Scene.IsMonsterCleanRightNow(), Scene.AreEnemiesOnlyInHiddenLayer()));
    }

    [Fact]
    public void ScriptsFindWholePartyInAllLayers()
    {
        ActivateLayers(LayerSceneTag.Layer2);
        BuffControl.TryAddBuff(AuraEffectBuffId, 0, 0, Friend, Friend, false, null);
        int hero = Hero.EntityIndex;
        // The friend is in layer 2 and the hero in layer 1, yet these script functions find it.
        // GetAllFriendsWithUnit crosses layers when it gets no range; with the range of 9000 used
        // above it stays within the layer.
        Assert.Equal((1, Friend.EntityIndex), (PandoraSystem.GetSameCampUnitNum(hero, false), PandoraSystem.GetUnitIdWithBuffId(hero, AuraEffectBuffId, false)));
        Assert.Equal([Friend.EntityIndex], PandoraSystem.GetAllFriendsWithUnit(hero, false));
    }

    [Fact]
    public void DebugCommandKillsEnemiesInAllLayers()
    {
        var enemy = TestHit.CreateDummy(_arena, 7);
        ActivateLayers(LayerSceneTag.Layer2, enemy);
        BattleManager.Instance.ToolKillAllMonster();
        Assert.True(enemy.IsDead());
    }

    [Theory]
    [InlineData(LayerSceneTag.Layer1, true)]
    [InlineData(LayerSceneTag.Layer2, false)]
    public void AurasRegionsAndSummonsOnlyAffectLayerOfCaster(LayerSceneTag layerOfOthers, bool areAffected)
    {
        var enemy = TestHit.CreateDummy(_arena, 8);
        ActivateLayers(layerOfOthers, enemy);
        BuffControl.TryAddBuff(AuraBuffId, 0, 0, Hero, Hero, false, null);
        // The region lies right on the enemy, so distance cannot explain a miss. Its master, the
        // hero, ties it to layer 1.
        Scene.CreateRegion(FireRegionId, enemy.GetPosition(), default)!.SetMasterId(Hero.EntityIndex, ENTITY_TYPE.Hero);
        _arena.RunSteps(60);
        Assert.Equal((areAffected, areAffected), (Friend.BuffController.IsExitIdBuff(AuraEffectBuffId), enemy.Attr.HP < enemy.Attr.GetMaxHp()));

        // Read after the sixty steps above, so that earlier movement does not count as the pull of
        // the summon.
        var before = enemy.GetPosition();
        PandoraSystem.ForceSetFace(
            PandoraSystem.CreateAttractSummon(WhirlSummonId, Hero.EntityIndex, 0, 60_000, 0, 0, 2500, 0, 1, 40_000, 20_000, 700, 0, 0), 90_000, 0, 0);
        _arena.RunSteps(10);
        Assert.Equal(areAffected, enemy.GetPosition() != before);
    }

    [Fact]
    public void UnitThatChangesLayerLeavesAuraAndRegion()
    {
        ActivateLayers(LayerSceneTag.Layer1);
        BuffControl.TryAddBuff(AuraBuffId, 0, 0, Hero, Hero, false, null);
        var region = Scene.CreateRegion(FireRegionId, Hero.GetPosition(), default)!;
        region.SetMasterId(Hero.EntityIndex, ENTITY_TYPE.Hero);
        // The friend is on the side of the region's master, so the target type is set to All to
        // let the region count it as well.
        region.RegionConfig.regionTargetType = (int)RegionTargetType.All;
        _arena.RunSteps(3);
        Assert.Equal((true, true), (Friend.BuffController.IsExitIdBuff(AuraEffectBuffId), region.InRange(Friend)));
        // The test changes the layer without moving the friend, so losing both the buff and the
        // contact with the region comes from the layer. The check before this line proves that
        // both existed.
        Scene.ApplyHeroToSceneLayer(Friend, LayerSceneTag.Layer2, false);
        _arena.RunSteps(2);
        Assert.Equal((false, false), (Friend.BuffController.IsExitIdBuff(AuraEffectBuffId), region.InRange(Friend)));
    }

    /// <summary>The hero is in layer 1 and its friend in layer 2.</summary>
    [Theory]
    [InlineData(UNIT_CAMP.Enemy, "none", LayerSceneTag.Layer1, true)]
    [InlineData(UNIT_CAMP.Enemy, "none", LayerSceneTag.Layer2, false)]
    [InlineData(UNIT_CAMP.Hero, "none", LayerSceneTag.Layer1, true)]
    [InlineData(UNIT_CAMP.Hero, "none", LayerSceneTag.Layer2, false)]
    [InlineData(UNIT_CAMP.Hero, "hero", LayerSceneTag.Layer1, true)]
    [InlineData(UNIT_CAMP.Hero, "summon of hero", LayerSceneTag.Layer1, true)]
    [InlineData(UNIT_CAMP.Hero, "friend", LayerSceneTag.Layer2, false)]
    [InlineData(UNIT_CAMP.Hero, "player who left", LayerSceneTag.Layer1, false)]
    public void MonsterIsVisibleInLayerOfOwner(UNIT_CAMP camp, string master, LayerSceneTag layer, bool isVisible)
    {
        BattleMonster monster = TestHit.CreateDummy(_arena, 7), summon = TestHit.CreateDummy(_arena, 7);
        ActivateLayers(LayerSceneTag.Layer2);
        monster.SetCamp(camp);
        monster.BattleUnitSceneTagData.tag = layer;
        summon.MasterId = Hero.EntityIndex;
        // With 0 as master, the monster's own layer decides. The summon case needs two steps to
        // reach a hero: monster to summon, then summon to hero. The id 999 belongs to no unit
        // here, and such a monster of the hero camp is hidden even in layer 1.
        monster.MasterId = master switch
        {
            "hero" => Hero.EntityIndex,
            "summon of hero" => summon.EntityIndex,
            "friend" => Friend.EntityIndex,
            "player who left" => 999,
            _ => 0,
        };
        Assert.Equal(isVisible, Scene.CheckMonsterVisible(monster));
    }

    [Fact]
    public void HeroIsNotResetInRoomWithoutActiveLayers()
    {
        DataManager.GetContainer<BattleGlobalsConfig>().Global.isSceneLayerReborn = true;
        // The first round leaves the layers off, so the transfer must keep the buff. The second
        // turns them on and adds the buff again, and now the transfer must clear it. The buff thus
        // serves as the sign of a reset.
        foreach (bool isActive in new[] { false, true })
        {
            Scene.SetSceneVisibleState(isActive);
            BuffControl.TryAddBuff(AuraEffectBuffId, 0, 0, Hero, Hero, false, null);
            PandoraSystem.TransferHeroSceneLayer(Hero.EntityIndex, LayerSceneTag.Layer1, false);
            _arena.RunSteps();
            Assert.Equal(!isActive, Hero.BuffController.IsExitIdBuff(AuraEffectBuffId));
        }
    }

    /// <summary>
    /// The scene searches fill a list from the caller instead of returning one. T must be the exact
    /// element type of that list, since List&lt;T&gt; is not covariant.
    /// </summary>
    private static bool Finds<T>(T expected, Action<List<T>> search)
    {
        List<T> found = [];
        search(found);
        return found.Contains(expected);
    }

    /// <summary>Activates the scene layers, and puts the hero into layer 1 and all others into the given layer.</summary>
    private void ActivateLayers(LayerSceneTag layerOfOthers, params BattleMonster[] monsters)
    {
        Scene.SetSceneVisibleState(true);
        Scene.ApplyHeroToSceneLayer(Hero, LayerSceneTag.Layer1, false);
        Scene.ApplyHeroToSceneLayer(Friend, layerOfOthers, false);
        // Heroes change layer through the scene, while a monster just gets its tag set.
        foreach (var monster in monsters)
            monster.BattleUnitSceneTagData.tag = layerOfOthers;
    }
}
