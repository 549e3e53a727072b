/*
 * Tests the A* search on small grids written as text, and checks that a search object can be used
 * again after a search that gave up.
 */
namespace Frameward.Game.Tests.Battle.Ai;

public class PathFinderTests
{
    // S = start, E = end, # = blocked cell, / = new row. Directions in the expected path: 0 = right, 2 = down, 3 = up, 4 = down right, 6 = up right.
    [Theory]
    [InlineData("S..E/....", "000")]
    [InlineData("S#/#E", "4")] // between two corners
    [InlineData("S#E/.#./...", "2463")]
    [InlineData("S#./##./..E", null)] // start is enclosed
    [InlineData("S.#E/..#.", null)]
    public void PathAvoidsBlockedCells(string grid, string? expected)
    {
        // Without the slashes, the index of a character is x + y * width. In "S#./##./..E" the
        // width is 3 and E has index 8, which gives (2, 2).
        string cells = grid.Replace("/", "");
        int width = grid.IndexOf('/'), start = cells.IndexOf('S'), end = cells.IndexOf('E');
        // The list is not empty at the start, so Do has to clear it, or the first path would read
        // 7000 instead of 000.
        List<int> steps = [7];
        bool isFound = new PathFinder.AStar().Do(
            [.. cells.Select(cell => cell == '#' ? 1 : 0)], width, cells.Length / width, new(start % width, start / width),
            new(end % width, end / width), steps);
        Assert.Equal(expected, isFound ? string.Concat(steps) : null);
    }

    [Fact]
    public void AbortedSearchDoesNotAffectNextSearch()
    {
        var search = new PathFinder.AStar();
        var gridWithWall = new byte[120 * 120];
        // The wall at x = 10 leaves only row 119 open. A path exists, but it needs at least 238
        // moves, and the search returns false before it finds one.
        for (int y = 0; y < 119; y++)
            gridWithWall[10 + 120 * y] = 1;
        var cells = new List<PathFinder.Point>();
        Assert.False(search.Do(gridWithWall, 120, 120, new(0, 0), new(70, 0), cells));
        // The same object and list are used for a much smaller grid, so anything left over from
        // the first search would show. The path contains the end but not the start.
        Assert.True(search.Do(new byte[9], 3, 3, new(0, 0), new(2, 2), cells));
        Assert.Equal([(1, 1), (2, 2)], cells.Select(cell => (cell.x, cell.y)));
    }
}
