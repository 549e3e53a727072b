using Frameward.Game.Battle.Levels;

namespace Frameward.Game.Battle.Scene;

// Finds free positions that heroes can reach. Cells behind crates count as reachable, because heroes can destroy crates.
public partial class SceneBlockData
{
    private readonly Queue<BlockGrid> _cellsToVisit = new();

    /// <summary>The cells that heroes can reach from <see cref="_reachabilityStartPoints"/>.</summary>
    private bool[,]? _reachableCells;

    /// <summary>The spawn positions for which <see cref="_reachableCells"/> was calculated. Null if the walls have changed since then.</summary>
    private List<LevelMapPos>? _reachabilityStartPoints;

    public FVector3? FindFreePositionBehind(FVector3 position, FVector3 step)
    {
        for (; CalGridByPosition(position) is var cell && Contains(cell.x, cell.y); position += step)
            if (!IsInBlock(cell))
                return position;
        return null;
    }

    public bool IsCutOff(FVector3 position, List<LevelMapPos> birthPoints)
    {
        UpdateReachableCells(birthPoints);
        return CalGridByPosition(position) is var cell && !IsWall(cell) && !_reachableCells![cell.x, cell.y];
    }

    public FVector3 FindReachablePosition(FVector3 target, List<LevelMapPos> birthPoints)
    {
        UpdateReachableCells(birthPoints);
        if (IsFreeAndReachable(CalGridByPosition(target)))
            return target;

        // All clients must choose the same cell. If several are equally close, choose the first one.
        var (nearest, minDistance) = (target, long.MaxValue);
        for (int i = 0; i < _reachableCells!.Length; i++)
        {
            if (!IsFreeAndReachable(GetCell(i)))
                continue;
            var position = GetNearestPointInCell(GetCell(i), target);
            long distance = target.XZSqrMagnitude(position);
            if (distance < minDistance)
                (nearest, minDistance) = (position, distance);
        }
        return nearest;
    }

    private BlockGrid GetCell(int index) => new(index / m_BlockHeight, index % m_BlockHeight);

    private bool IsFreeAndReachable(BlockGrid cell) => !IsInBlock(cell) && _reachableCells![cell.x, cell.y];

    /// <summary>Returns the point in the cell that is closest to the target, keeping a small margin from the cell's edges.</summary>
    private FVector3 GetNearestPointInCell(BlockGrid cell, FVector3 target)
    {
        var corner = CalPositionByGrid(cell);
        return new FVector3(ClampToCell(target.x, corner.x, m_GridSize.x), target.y, ClampToCell(target.z, corner.z, m_GridSize.y));

        static int ClampToCell(int target, int start, int size) => Math.Clamp(target, start + size / 10, start + Math.Min(size - size / 10, size - 1));
    }

    private void UpdateReachableCells(List<LevelMapPos> birthPoints)
    {
        if (birthPoints == _reachabilityStartPoints)
            return;
        _reachabilityStartPoints = birthPoints;
        if (_reachableCells == null)
            _reachableCells = new bool[m_BlockWidth, m_BlockHeight];
        else
            Array.Clear(_reachableCells);
        foreach (var birth in birthPoints)
            MarkReachable(CalGridByPosition(birth.Position));
        if (_cellsToVisit.Count == 0)
            for (int i = 0; i < _reachableCells.Length; i++)
                MarkReachable(GetCell(i)); // if no spawn position is on a free cell, all free cells count as reachable

        while (_cellsToVisit.TryDequeue(out var cell))
        {
            MarkReachable(new BlockGrid(cell.x + 1, cell.y));
            MarkReachable(new BlockGrid(cell.x - 1, cell.y));
            MarkReachable(new BlockGrid(cell.x, cell.y + 1));
            MarkReachable(new BlockGrid(cell.x, cell.y - 1));
        }
    }

    private void MarkReachable(BlockGrid cell)
    {
        if (IsWall(cell) || _reachableCells![cell.x, cell.y])
            return;
        _reachableCells[cell.x, cell.y] = true;
        _cellsToVisit.Enqueue(cell);
    }
}
