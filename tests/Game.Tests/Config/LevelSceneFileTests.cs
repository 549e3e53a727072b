/*
 * Checks how LevelSceneDatabase.Read turns scene JSON into objects: which class an entity gets,
 * what replaces absent keys, how the navigation grid is sized and which input is refused. The
 * tests pass their text through the Read helper, which supplies "test" as the file name. They
 * share no state, so their order does not matter.
 */
namespace Frameward.Game.Tests.Config;

public class LevelSceneFileTests
{
    private static LevelSceneDatabase Read(string json) => LevelSceneDatabase.Read("test", json);

    /// <summary>
    /// Key names match in either case, and the type may be a number in a string. For type 3 the
    /// region type decides: 2 and 13 give a battle portal, 10 a region, and 9 the plain entity
    /// class, as does type 77.
    /// </summary>
    [Theory]
    [InlineData("\"type\": 0", typeof(LevelSceneNPCDatabase))]
    [InlineData("\"Type\": 1", typeof(LevelSceneMonsterDatabase))]
    [InlineData("\"type\": \"2\"", typeof(LevelSceneDestructibleDatabase))]
    [InlineData("\"Type\": 3, \"RegionType\": 2", typeof(LevelSceneBattlePortalDatabase))]
    [InlineData("\"type\": 3, \"regionType\": 13", typeof(LevelSceneBattlePortalDatabase))]
    [InlineData("\"type\": 3, \"regionType\": 10", typeof(LevelSceneRegionDatabase))]
    [InlineData("\"type\": 3, \"regionType\": 9, \"Radius\": 4", typeof(LevelSceneEntityDatabase))]
    [InlineData("\"type\": 4", typeof(LevelSceneTreasureBoxDatabase))]
    [InlineData("\"type\": 77", typeof(LevelSceneEntityDatabase))]
    public void EntityClassDependsOnTypeAndRegionType(string keys, Type expected)
    {
        var entity = Assert.Single(Read($$"""{ "Entitys": [{ {{keys}}, "Globalid": 5 }] }""").Entitys);

        // IsType demands the exact class, so a subclass would fail where LevelSceneEntityDatabase
        // is expected.
        Assert.IsType(expected, entity);
        Assert.Equal(5, entity.Globalid);
        Assert.Equal([1, 1, 1, 1], entity.Color);
    }

    [Fact]
    public void MissingAndNullKeysUseDefaults()
    {
        // An explicit null (CameraXRange) and a missing key (CameraYRange) both leave the default.
        var scene = Read("""
            { "name": "yard", "Audio": null, "CameraXRange": null, "BossPhases": null, "unknown": { "a": [1] },
              "Entitys": [{ "type": 1, "Waves": [{ "SwapDelay": 500, "swapOp": { "swapParam": 200 } }] }] }
            """);

        Assert.Equal("yard", scene.Name);
        Assert.Equal([-1, 1], scene.CameraXRange);
        Assert.Equal([1, -1], scene.CameraYRange);
        Assert.Empty(scene.BossPhases);
        Assert.Empty(scene.BirthPosition);
        var wave = ((LevelSceneMonsterDatabase)scene.Entitys[0]).Waves[0];
        Assert.Equal((500, 200, LevelSceneMonsterWaveSwapConditionType.WaveClean), (wave.SwapDelay, wave.swapOp.swapParam, wave.swapOp.conditionType));
    }

    /// <summary>
    /// Cells are 0.5 wide by default, so 16.4 / 0.5 = 32.8 gives 32. A reversed X range gives no
    /// cells.
    /// </summary>
    [Theory]
    [InlineData("[0.3, 16.3]", 31)] // slightly less than 16 m, because of rounding
    [InlineData("[0, 16.4]", 32)]
    [InlineData("[3, 2]", 0)]
    public void GridConsistsOfWholeCells(string xSize, int expected) =>
        Assert.Equal(expected, Read($$"""{ "XSize": {{xSize}}, "YSize": [4, 0] }""").blocks.GetLength(0));

    /// <summary>
    /// 1e30 is within the range of a float, and an X range of 1e9 with an empty Y range has no
    /// cells, yet both are refused.
    /// </summary>
    [Theory]
    [InlineData("{ \"Entitys\": [{ \"Resid\": 3 }] }")]
    [InlineData("{ \"Entitys\": [{ \"type\": \"chest\" }] }")]
    [InlineData("{ \"Entitys\": [{ \"type\": 0, \"Position\": [1, 2] }] }")]
    [InlineData("{ \"Entitys\": 5 }")]
    [InlineData("{ \"XSize\": [NaN, 1] }")]
    [InlineData("{ \"Scale\": 1e99 }")]
    [InlineData("{ \"Scale\": 1e30 }")]
    [InlineData("{ \"XSize\": [0, 1e9] }")]
    [InlineData("{ \"XSize\": [0, 1e9], \"YSize\": [0, 0] }")]
    [InlineData("{ \"blocks\": [[0, 1], [1]] }")]
    [InlineData("{ \"Name\": ")]
    [InlineData("")]
    public void InvalidSceneExceptionContainsFileName(string json) => Assert.Contains("test", Assert.ThrowsAny<JsonException>(() => Read(json)).Message);

    [Theory]
    [InlineData("[4, 0]")]
    [InlineData("[0, 4]")]
    public void NavigationGridIsResizedToRoomSize(string ySize)
    {
        var scene = Read($$"""{ "GridSize": [1, 2], "XSize": [0, 3], "YSize": {{ySize}}, "blocks": [[1, 0, 1], [0, 1, 1]] }""");

        // Both orders of YSize end up descending. Spans of 3 / 1 and 4 / 2 give 3 x 2 cells, so
        // the third value of each given row is dropped and a row of zeros is added.
        Assert.Equal([4, 0], scene.YSize);
        Assert.Equal(new[,] { { 1, 0 }, { 0, 1 }, { 0, 0 } }, scene.blocks);
    }

    [Fact]
    public void ZeroCellSizeIsReplacedByDefault()
    {
        var scene = Read("""{ "GridSize": [1, 0], "XSize": [0, 1], "YSize": [1, 0] }""");

        // A single zero replaces the whole pair, even the valid 1. Each span of 1 then holds two
        // cells, 2 x 2 = 4.
        Assert.Equal([0.5f, 0.5f], scene.GridSize);
        Assert.Equal(4, scene.blocks.Length);
    }
}
