/*
 * Steps a simulated arena to check how crates block grid cells and take hits, how long summons
 * live and pull units, and when heroes become visible. Crate tests start from
 * CreateArenaWithCrate, which puts a config entry and a block layout into in-memory files before
 * the arena loads them. GetBlockedCells then turns the block grid into text for comparison. One
 * length unit is 10,000 in fixed-point positions, a grid cell is half a unit wide, and a step
 * lasts 32 ms.
 */
using static Frameward.Game.Tests.Support.SkillFixture;

namespace Frameward.Game.Tests.Battle;

/// <summary>Tests destructibles, summons that are created by scripts, and the visibility of heroes in modes with several rounds.</summary>
public class DestructibleAndSummonTests
{
    private const string SmallLayout = """{ "AreaSize": [0.5, 0.5], "GridSize": [0.5, 0.5], "Blocks": [[1]] }""";
    private const string LargeLayout = """{ "AreaSize": [1.5, 1.5], "GridSize": [0.5, 0.5], "Blocks": [[1, 1, 1], [1, 1, 1], [1, 1, 1]] }""";
    /// <summary>
    /// The outer index runs along x and the inner one along z, so this layout has a full row, an
    /// empty one and a half one.
    /// </summary>
    private const string BlockLayout = """{ "AreaSize": [3, 2], "GridSize": [1, 1], "Blocks": [[1, 1], [0, 0], [1, 0]] }""";

    private static (Arena, BattleDestructible) CreateArenaWithCrate(string fields, string layout = "", float angle = 0, float scale = 1)
    {
        var files = CreateFiles("", ("Destructs", $$"""{ "id": 9, "ModelBlock": "Crate", "resAniid": "humanoid", {{fields}} }"""));
        // The layout must be in place before the Arena is created. An empty one blocks no cells
        // and logs no error.
        files["Config/ModelBlock/Crate.json"] = layout;
        var arena = new Arena(new ArenaSetup { Files = files });
        var bundle = new Bundle().SetValue("configId", 9).SetValue("position", new Vec3(20.2f, 0, 0.2f)).SetValue("rotation", new Vec3(0, angle, 0));
        return (arena, arena.Scene.CreateDestructible(new LevelDestructibleData(bundle) { scale = Vec3.One * scale }));
    }

    private static string GetBlockedCells(Arena arena) => string.Join(' ',
        from x in Enumerable.Range(0, 60)
        from z in Enumerable.Range(0, 20)
        where arena.Scene.BlockData.IsInBlock(new BlockGrid(x, z))
        select $"{x},{z}");

    [Fact]
    public void LowestHpSearchFindsDestructible()
    {
        var (arena, crate) = CreateArenaWithCrate("\"camp\": 1");
        var monster = arena.CreateMonster(1001, 15);
        Assert.Same(crate, AgentBlackboard.Instance.GetEnemyLowHp(arena.Hero, false));
        Assert.Same(monster, AgentBlackboard.Instance.GetEnemyHighHp(arena.Hero, false));
    }

    [Theory]
    [InlineData(""" "type": 1, "isDestruct": true """, 3, false)]
    [InlineData(""" "type": 1 """, 3, true)]
    [InlineData(""" "isDestruct": true """, 0, true)]
    public void HitsRemoveDestructibleOnlyIfConfigured(string fields, int counted, bool remains)
    {
        var (arena, crate) = CreateArenaWithCrate(fields + """, "destructHitCount": 3 """);
        // Five hits exceed the limit of 3, so the counter must stop there. Without type 1, hits
        // are not counted at all.
        for (int i = 0; i < 5; i++)
            crate.OnHit();
        // A broken crate stays in the scene for 32 steps, about a second, before it is removed.
        arena.RunSteps(31);
        Assert.Equal((counted, true), (crate.CurHitCount, crate.IsExist()));
        arena.RunSteps();
        Assert.Equal(remains, crate.IsExist());
    }

    [Theory]
    [InlineData(true, false, false)]
    [InlineData(true, true, false)]
    [InlineData(false, false, true)] // only hits can break this object
    [InlineData(false, true, false)]
    public void BrokenDestructibleIsNoTarget(bool isRemovable, bool isHit, bool staysTarget)
    {
        // Death by script ends a removable crate but leaves the other kind able to count hits. A
        // hit that reaches the limit of 1 stops both kinds from being targets, even where the
        // object stays in the scene.
        var (arena, crate) = CreateArenaWithCrate($""" "type": 1, "camp": 1, "destructHitCount": 1, "isDestruct": {(isRemovable ? "true" : "false")} """);
        if (isHit)
            crate.OnHit();
        else
            arena.Scene.DestructibleDeath(crate.Uid);
        Assert.Equal(staysTarget ? crate : null, AgentBlackboard.Instance.GetEnemy(arena.Hero, false));
        int hits = crate.CurHitCount;
        crate.OnHit();
        Assert.Equal(staysTarget, crate.CurHitCount > hits);
    }

    /// <summary>
    /// In the first case, the area of 3 x 2 units is centred on (20.2, 0.2), so it starts at x
    /// 18.7, in cell 37. A block of one unit covers two cells per axis: the full row fills x 37 and
    /// 38 for z 8 to 11, the empty row skips 39 and 40, and the half row fills 41 and 42 for z 8
    /// and 9.
    /// </summary>
    [Theory]
    [InlineData(BlockLayout, 0, 1, "37,8 37,9 37,10 37,11 38,8 38,9 38,10 38,11 41,8 41,9 42,8 42,9", 0)]
    [InlineData(BlockLayout, 90, 1, "38,7 38,8 39,7 39,8 40,7 40,8 40,11 40,12 41,7 41,8 41,11 41,12", 0)]
    [InlineData("""{ "AreaSize": [9, 9], "GridSize": [1, 1], "Blocks": [[1]] }""", 0, 1, "31,1 31,2 32,1 32,2", 0)]
    [InlineData("""{ "AreaSize": [1, 1], "GridSize": [1, 0.5], "Blocks": [[0, 1]] }""", 0, 1, "39,10 40,10", 0)]
    [InlineData("""{ "AreaSize": [0.5, 1], "GridSize": [0.5, 0.5], "Blocks": [[0, 1]] }""", 0, 2, "39,10 39,11 40,10 40,11", 0)]
    [InlineData("""{ "AreaSize": [0.5, 0.5], "GridSize": [0.5, 0.5], "Blocks": [[1]] }""", 0, 0, "40,10", 0)]
    [InlineData("""{ "AreaSize": [1, 1], "GridSize": [0.4, 0.4], "Blocks": [[1, 1, 1], [1, 1, 1], [1, 1, 1]] }""", 0, 1, "39,9 39,10 40,9 40,10", 0)]
    [InlineData("", 0, 1, "", 0)]
    [InlineData("""{ "GridSize": [0, 1], "Blocks": [[1]] }""", 0, 1, "", 1)]
    [InlineData("{ \"Blocks\": [[1], [1, 1", 0, 1, "", 1)]
    public void DestructibleBlocksItsCellsUntilDestroyed(string layout, float angle, float scale, string cells, int errors)
    {
        var (arena, crate) = CreateArenaWithCrate(""" "type": 1, "isDestruct": true """, layout, angle, scale);
        // A grid size of 0 and broken JSON each log one error and block nothing.
        Assert.Equal((cells, errors), (GetBlockedCells(arena), arena.Errors.Count));
        // A scale of 0 counts as 1.
        Assert.Equal(FVector3.one * (scale == 0 ? 1 : scale), crate.GetScale());
        // The hit itself frees the cells; no step has to run first.
        crate.OnHit();
        Assert.Equal("", GetBlockedCells(arena));
    }

    [Theory]
    [InlineData(1, 0, SmallLayout)]
    [InlineData(-1, 0, SmallLayout)]
    [InlineData(0, 1, SmallLayout)]
    [InlineData(1, 0, LargeLayout)]
    [InlineData(-1, -1, LargeLayout)]
    public void HeroCanWalkOutOfCrateButNotIntoIt(int x, int z, string layout)
    {
        const int steps = 12;
        var (arena, crate) = CreateArenaWithCrate("", layout);
        var step = new FVector3(x * 1000, 0, z * 1000);
        // ForceSetPosition puts the hero into blocked cells. The 12 moves of 0.1 units take him
        // 1.2 units away, beyond the edge of either layout, and none of them may be refused. On
        // the way back he has to stop outside.
        arena.Hero.ForceSetPosition(crate.GetPosition(), true);
        for (int i = 0; i < steps; i++)
            arena.Hero.SetPosition(arena.Hero.GetPosition() + step, true);
        Assert.Equal(crate.GetPosition() + step * steps, arena.Hero.GetPosition());
        for (int i = 0; i < steps; i++)
            arena.Hero.SetPosition(arena.Hero.GetPosition() - step, true);
        Assert.False(arena.Scene.BlockData.IsInBlock(arena.Hero.GetPosition()));
    }

    [Fact]
    public void HeroInCrateCannotWalkThroughWall()
    {
        var (arena, crate) = CreateArenaWithCrate(""" "type": 1, "isDestruct": true """, SmallLayout);
        // The wall stands one cell beside the crate. 30 moves would carry the hero 3 units, far
        // past it, if the freedom to leave a crate also applied to walls.
        var wall = crate.GetPosition() + new FVector3(5_000, 0, 0);
        arena.Scene.BlockData.SetBlock(wall, 1, 1, true);
        arena.Hero.ForceSetPosition(crate.GetPosition(), true);
        for (int i = 0; i < 30; i++)
            arena.Hero.SetPosition(arena.Hero.GetPosition() + new FVector3(1000, 0, 0), true);
        Assert.True(arena.Hero.GetPosition().x < wall.x);
    }

    [Theory]
    [InlineData(BATTLE_LEVEL_TYPE.Mainline, true, true)]
    [InlineData(BATTLE_LEVEL_TYPE.Qualifying3V3, true, false)]
    [InlineData(BATTLE_LEVEL_TYPE.TavrenPvp, false, false)]
    public void HeroIsHiddenBeforeRoundInMultiRoundModes(BATTLE_LEVEL_TYPE levelType, bool isMainAtOnce, bool isSeenAtOnce)
    {
        var arena = new Arena();
        // The type has to be set before this second hero is created, because his visibility is
        // decided on creation.
        BattleMain.Instance.GetLevelConfig()!.levelType = (int)levelType;
        var hero = arena.Scene.CreateHero(BattlePlayerManager.Instance.GetMainPlayer()!.Data!, true);
        var region = arena.Scene.CreateRegion(202, new FVector3(20f, 0, 0), default)!;
        Assert.Equal((isMainAtOnce, isSeenAtOnce), (arena.Scene.MainActor == hero, hero.Avatar.IsShow));

        // Clearing removes the heroes but keeps the region, so the hero who is added again comes
        // after it in the list.
        arena.Scene.ClearAllHeroBy3v3();
        arena.Scene.AddHeroBy3v3(hero, true);
        Assert.Equal([region, hero], arena.Scene.GetGlobalEntityList());
        Assert.Equal((hero, true), (arena.Scene.MainActor, hero.Avatar.IsShow));
    }

    [Theory]
    [InlineData(1000, 0, 32)]
    [InlineData(1000, 500, 47)]
    [InlineData(-1, 0, 100)]
    public void SummonLifetimeStartsAfterSpawnEffect(int lifetime, int birth, int steps)
    {
        var arena = new Arena();
        // A lifetime of 1000 ms ends in step 32, and a spawn effect of 500 ms moves that to step
        // 47, at 1504 ms. With -1 the summon does not expire, and the run stops at its limit of
        // 100 steps.
        var config = new SummonConfig { id = 9, lifetime = lifetime, scale = 150, birthEffect = birth == 0 ? null : new() { time = birth } };
        var summon = arena.Scene.CreateSummon(config, UNIT_CAMP.Hero, null, 100_000, 0, 0);
        // The scale of 150 is a percentage and appears as 15000, which is 1.5 in fixed point.
        Assert.Contains("\"name\":\"9\",\"cId\":0,\"fs\":\"\",\"pos\":\"(100000,0,0)\",\"rot\":\"(0,0,0)\",\"scl\":\"(15000,",
            arena.Scene.TakeSnapshotAsText(0));
        arena.RunStepsUntil(() => !summon.IsExist(), 100);
        Assert.Equal(steps, arena.StepCount);
        Assert.Empty(arena.Errors);
    }

    [Fact]
    public void AttachedSummonIsRemovedWithParentUnit()
    {
        var fixture = new SkillFixture();
        // The lifetime of -1 rules out expiry, so the removal of the parent has to end the summon.
        var summon = fixture.Scene.CreateSummon(new SummonConfig { lifetime = -1 }, UNIT_CAMP.Hero, fixture.Caster.Avatar.m_RootTransform, 100_000, 0, 0);
        fixture.Caster.ReadyRemove();
        fixture.Arena.RunSteps();
        Assert.False(summon.IsExist());
    }

    [Fact]
    public void AttractingSummonPullsNearbyEnemies()
    {
        var fixture = new SkillFixture();
        // The last enemy is 6 units from the centre at x 20 and must stay where it is, while the
        // other two are within 3 units.
        BattleMonster caught = fixture.CreateDummy(18, 2), gone = fixture.CreateDummy(19), far = fixture.CreateDummy(14);
        var summon = fixture.Scene.CreateAttractSummon(
            new SummonConfig { lifetime = 2000 }, UNIT_CAMP.Hero, null, 200_000, 0, 0, 4000, 0, 0, 40_000, 0, 1000, 3000, 1);
        fixture.Arena.RunSteps(31);
        Assert.InRange(caught.GetPosition().Distance3D(summon.GetPosition()), 0, 1300);

        gone.ReadyRemove();
        var left = gone.GetPosition();
        // After 63 steps, or 2016 ms, the lifetime of 2000 ms is over. The caught enemy is then
        // about 3 units beyond the centre, and the removed one has not been moved any more.
        fixture.Arena.RunSteps(32);
        Assert.InRange(caught.GetPosition().x, 228_000, 231_000);
        Assert.Equal((false, left, 140_000), (summon.IsExist(), gone.GetPosition(), far.GetPosition().x));
    }
}
