using Frameward.Game.Battle.Levels;

namespace Frameward.Game.Battle.Scene;

/// <summary>The navigation grid of a room. Each cell is free or blocked. The y axis of the grid is the z axis of the world.</summary>
public interface ISceneBlockData
{
    FVector3 GetBlockOrigin();
    FVector2 GetBlockXSize();
    FVector2 GetBlockZSize();
    FVector2 GetBlockGridSize();
    BlockGrid CalGridByPosition(FVector3 position);
    FVector3 CalPositionByGrid(BlockGrid grid);
    bool IsInBlock(BlockGrid grid);
    bool IsInBlock(FVector3 position);
    /// <summary>Returns whether the cell at a position is permanently blocked, and not only by a destructible object.</summary>
    bool IsWall(FVector3 position);
    void SetBlock(BlockGrid grid, bool isBlock);
    void SetBlock(FVector3 pos, int width, int height, bool isBlock);
    int GetBlockWidth();
    int GetBlockHeight();

    /// <summary>Returns all cells in row-major order (x varies fastest). The array is cached, so do not modify it.</summary>
    int[] GetBlockInfo();
    int GetMinX();
    int GetMaxX();
    int GetMinZ();
    int GetMaxZ();
    int GetCenterX();
    int GetCenterZ();
    FVector2 GetLimitX();
    FVector2 GetLimitZ();

    /// <summary>Blocks or frees the cells under a crate. Cells with walls or other crates stay blocked.</summary>
    void SetCrateObstacle(FVector3 pos, int width, int height, bool isBlocking);

    /// <summary>Returns the reachable position closest to the target. Use this to avoid placing units behind walls.</summary>
    /// <param name="target">The requested position. Returned unchanged if heroes can reach it.</param>
    /// <param name="birthPoints">The spawn positions of the heroes in this room.</param>
    FVector3 FindReachablePosition(FVector3 target, List<LevelMapPos> birthPoints);

    /// <summary>Returns the first free position in a straight line from the given position, or null if there is none.</summary>
    /// <param name="step">The distance between two positions that are checked. Must not be 0.</param>
    FVector3? FindFreePositionBehind(FVector3 position, FVector3 step);

    /// <summary>Returns whether a position is on free ground that heroes cannot reach, for example behind a fence. Ignores crates.</summary>
    /// <param name="birthPoints">The spawn positions of the heroes in this room.</param>
    bool IsCutOff(FVector3 position, List<LevelMapPos> birthPoints);
}

/// <summary>The navigation grid of a room. The grid shares its cells with the room's <see cref="LevelSceneData"/>, so <c>SetBlock</c> changes both.</summary>
public sealed partial class SceneBlockData : ISceneBlockData
{
    private readonly int[,] _cells;
    private readonly FVector3 m_BlockOrigin;
    private readonly FVector2 m_GridSize;
    private readonly FVector2 m_BlockXSize;
    private readonly FVector2 m_BlockZSize;
    private readonly int m_BlockWidth;
    private readonly int m_BlockHeight;

    /// <summary>The number of crates in each cell. Null until the first crate is placed.</summary>
    private int[,]? _crateCounts;

    private int[]? _cachedCells;
    private FVector2 m_BlockXLimitSize;
    private FVector2 m_BlockZLimitSize;

    public SceneBlockData(LevelSceneData sceneData)
    {
        _cells = sceneData.Blocks;
        m_BlockOrigin = new FVector3(sceneData.PathOrigin);
        m_GridSize = new FVector2(sceneData.PathGridSize);
        m_BlockXSize = new FVector2(sceneData.PathXSize);
        m_BlockZSize = new FVector2(sceneData.PathYSize.Y, sceneData.PathYSize.X);
        // The scene file reader ensures that the size of the array matches the size of the grid.
        m_BlockWidth = _cells.GetLength(0);
        m_BlockHeight = _cells.GetLength(1);
        SetBlockLimitSize();
    }

    public FVector3 GetBlockOrigin() => m_BlockOrigin;
    public FVector2 GetBlockXSize() => m_BlockXSize;
    public FVector2 GetBlockZSize() => m_BlockZSize;
    public FVector2 GetBlockGridSize() => m_GridSize;
    public int GetBlockWidth() => m_BlockWidth;
    public int GetBlockHeight() => m_BlockHeight;
    public int GetMinX() => m_BlockOrigin.x + m_BlockXSize.x;
    public int GetMaxX() => m_BlockOrigin.x + m_BlockXSize.y;
    public int GetMinZ() => m_BlockOrigin.z + m_BlockZSize.x;
    public int GetMaxZ() => m_BlockOrigin.z + m_BlockZSize.y;
    public int GetCenterX() => GetMinX() + (m_BlockXSize.y - m_BlockXSize.x) / 2;
    public int GetCenterZ() => GetMinZ() + (m_BlockZSize.y - m_BlockZSize.x) / 2;

    /// <summary>Returns the minimum and maximum x of the walkable area in world coordinates, excluding a small margin.</summary>
    public FVector2 GetLimitX() => m_BlockXLimitSize;

    public FVector2 GetLimitZ() => m_BlockZLimitSize;

    /// <summary>Returns the cell that contains a position. A position just outside the minimum x or z edge counts as part of the first column or row.</summary>
    public BlockGrid CalGridByPosition(FVector3 position) =>
        new((position.x - GetMinX()) / m_GridSize.x, (position.z - GetMinZ()) / m_GridSize.y);

    /// <summary>Returns the world position of the cell's corner with the smallest x and z.</summary>
    public FVector3 CalPositionByGrid(BlockGrid grid) =>
        new(GetMinX() + m_GridSize.x * grid.x, m_BlockOrigin.y, GetMinZ() + m_GridSize.y * grid.y);

    public bool IsInBlock(BlockGrid grid) => IsWall(grid) || _crateCounts?[grid.x, grid.y] > 0;
    public bool IsInBlock(FVector3 position) => IsInBlock(CalGridByPosition(position));
    public bool IsWall(FVector3 position) => IsWall(CalGridByPosition(position));

    public void SetBlock(BlockGrid grid, bool isBlock)
    {
        if (!Contains(grid.x, grid.y))
            return;
        _cells[grid.x, grid.y] = isBlock ? 1 : 0;
        _cachedCells = null;
        _reachabilityStartPoints = null;
    }

    /// <summary>Blocks or frees a rectangle of cells around a position. An even width or height is increased by one.</summary>
    public void SetBlock(FVector3 pos, int width, int height, bool isBlock)
    {
        var (near, far) = GetCellRange(pos, width, height);
        for (int x = near.x; x <= far.x; x++)
            for (int z = near.y; z <= far.y; z++)
                SetBlock(new BlockGrid(x, z), isBlock);
    }

    public void SetCrateObstacle(FVector3 pos, int width, int height, bool isBlocking)
    {
        _crateCounts ??= new int[m_BlockWidth, m_BlockHeight];
        _cachedCells = null;
        var (near, far) = GetCellRange(pos, width, height);
        for (int x = near.x; x <= far.x; x++)
            for (int z = near.y; z <= far.y; z++)
                _crateCounts[x, z] += isBlocking ? 1 : -1;
    }

    public int[] GetBlockInfo() => _cachedCells ??= CreateCellArray();

    private int[] CreateCellArray()
    {
        var cells = new int[m_BlockWidth * m_BlockHeight];
        for (int z = 0; z < m_BlockHeight; z++)
            for (int x = 0; x < m_BlockWidth; x++)
                cells[z * m_BlockWidth + x] = _crateCounts?[x, z] > 0 ? 1 : _cells[x, z];
        return cells;
    }

    private bool IsWall(BlockGrid grid) => !Contains(grid.x, grid.y) || _cells[grid.x, grid.y] > 0;

    private (BlockGrid Near, BlockGrid Far) GetCellRange(FVector3 pos, int width, int height)
    {
        var centre = CalGridByPosition(pos);
        int right = width / 2, far = height / 2;
        return (new BlockGrid(Math.Max(centre.x - right, 0), Math.Max(centre.y - far, 0)),
            new BlockGrid(Math.Min(centre.x + right, m_BlockWidth - 1), Math.Min(centre.y + far, m_BlockHeight - 1)));
    }

    private bool Contains(int x, int z) => (uint)x < (uint)m_BlockWidth && (uint)z < (uint)m_BlockHeight;

    /// <summary>Calculates the bounds of the walkable area from the outermost free cells of all rows and columns.</summary>
    private void SetBlockLimitSize()
    {
        int left = m_BlockWidth, right = -1, near = m_BlockHeight, far = -1;
        for (int x = 0; x < m_BlockWidth; x++)
            for (int z = 0; z < m_BlockHeight; z++)
                if (_cells[x, z] == 0)
                    (left, right, near, far) = (Math.Min(left, x), x, Math.Min(near, z), Math.Max(far, z));
        if (right > left && far > near)
            SetWalkableBounds(new BlockGrid(left, near), new BlockGrid(right, far));
    }

    private void SetWalkableBounds(BlockGrid near, BlockGrid far)
    {
        var from = CalPositionByGrid(near);
        var to = CalPositionByGrid(far) + new FVector3(m_GridSize.x, 0, m_GridSize.y);
        int marginX = m_GridSize.x / 10, marginZ = m_GridSize.y / 10;
        m_BlockXLimitSize = new FVector2(from.x + marginX, to.x - marginX);
        m_BlockZLimitSize = new FVector2(from.z + marginZ, to.z - marginZ);
    }
}

/// <summary>The coordinates of a cell in the navigation grid. x runs along the world's x axis, y along its z axis.</summary>
public readonly record struct BlockGrid(int x, int y)
{
    public readonly int x = x;
    public readonly int y = y;
}
