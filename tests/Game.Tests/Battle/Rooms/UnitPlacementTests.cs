namespace Frameward.Game.Tests.Battle.Rooms;

/// <summary>Tests the placement of new units whose requested position is blocked or unreachable.</summary>
public class UnitPlacementTests
{
    private static readonly FVector3 _cratePosition = new(3.5f, 0, 1.5f), _wallPosition = new(5.5f, 0, 1.5f);

    /// <summary>
    /// The navigation grid, with cells of 1 x 1 unit. x increases to the right and z downwards. H = hero spawn position, c = crate, # = wall.
    /// </summary>
    private static readonly string[] _layout =
    [
        "H..###..",
        "...c.#..",
        "...###..",
        ".....#..",
    ];

    private readonly LevelSceneData _room;
    private readonly SceneBlockData _grid;

    public UnitPlacementTests()
    {
        var columns = Enumerable.Range(0, 8).Select(x => $"[{string.Join(',', _layout.Select(row => row[x] == '#' ? 1 : 0))}]");
        string file = $$"""
            { "XSize": [0, 8], "YSize": [4, 0], "GridSize": [1, 1], "BirthPosition": [{ "Position": [0.5, 0, 0.5] }], "blocks": [{{string.Join(',', columns)}}] }
            """;
        _room = new LevelRoomData(1, Vec3.Zero, LevelSceneDatabase.Read("cells", file)).SceneData;
        _grid = new SceneBlockData(_room);
        _grid.SetCrateObstacle(_cratePosition, 1, 1, true);
    }

    [Theory]
    [InlineData(1.5f, 3.2f, 1.5f, 3.2f)]
    [InlineData(4.5f, 1.5f, 4.5f, 1.5f)] // reachable after the crate is destroyed
    [InlineData(3.5f, 1.5f, 2.9f, 1.5f)] // on the crate
    [InlineData(3.5f, 0.2f, 2.9f, 0.2f)] // in a wall
    [InlineData(7.5f, 3.2f, 4.9f, 3.2f)] // a free cell, but unreachable
    [InlineData(-30f, 99f, 0.1f, 3.9f)]
    public void UnitIsPlacedAtNearestReachablePosition(float x, float z, float foundX, float foundZ) =>
        Assert.Equal(new FVector3(foundX, 0, foundZ), _grid.FindReachablePosition(new FVector3(x, 0, z), _room.Birth));

    [Fact]
    public void RemovingCrateKeepsWallBlocked()
    {
        var beyond = new FVector3(7.5f, 0, 3.2f);
        _grid.SetCrateObstacle(_wallPosition, 1, 1, true);
        _grid.SetCrateObstacle(_wallPosition, 1, 1, false);
        Assert.True(_grid.IsInBlock(_wallPosition));
        Assert.NotEqual(beyond, _grid.FindReachablePosition(beyond, _room.Birth));

        _grid.SetBlock(_wallPosition, 1, 1, false);
        Assert.Equal(beyond, _grid.FindReachablePosition(beyond, _room.Birth));
    }
}
