namespace Frameward.Game.Tests.Battle.Rooms;

/// <summary>Where units are put down.</summary>
public class UnitPlacementTests
{
    private static readonly FVector3 _cratePosition = new(3.5f, 0, 1.5f), _wallPosition = new(5.5f, 0, 1.5f);

    /// <summary>Cells of one unit, x to the right and z downwards. Heroes appear at H, and c is a crate.</summary>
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
        _grid.SetCrateBlock(_cratePosition, 1, 1, true);
    }

    [Theory]
    [InlineData(1.5f, 3.2f, 1.5f, 3.2f)]
    [InlineData(4.5f, 1.5f, 4.5f, 1.5f)] // heroes come there when they have broken the crate
    [InlineData(3.5f, 1.5f, 2.9f, 1.5f)] // on the crate
    [InlineData(3.5f, 0.2f, 2.9f, 0.2f)] // in a wall
    [InlineData(7.5f, 3.2f, 4.9f, 3.2f)] // free, but nobody comes there
    [InlineData(-30f, 99f, 0.1f, 3.9f)]
    public void UnitIsPlacedAtNearestReachablePosition(float x, float z, float foundX, float foundZ) =>
        Assert.Equal(new FVector3(foundX, 0, foundZ), _grid.FindReachablePosition(new FVector3(x, 0, z), _room.Birth));

    [Fact]
    public void RemovingCrateKeepsWallBlocked()
    {
        var beyond = new FVector3(7.5f, 0, 3.2f);
        _grid.SetCrateBlock(_wallPosition, 1, 1, true);
        _grid.SetCrateBlock(_wallPosition, 1, 1, false);
        Assert.True(_grid.IsInBlock(_wallPosition));
        Assert.NotEqual(beyond, _grid.FindReachablePosition(beyond, _room.Birth));

        _grid.SetBlock(_wallPosition, 1, 1, false);
        Assert.Equal(beyond, _grid.FindReachablePosition(beyond, _room.Birth));
    }
}
