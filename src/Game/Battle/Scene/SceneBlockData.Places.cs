using Frameward.Game.Battle.Levels;

namespace Frameward.Game.Battle.Scene;

// Where units can be put down: on the free cells to which heroes find a way. Crates are no walls there, since heroes break them.
public partial class SceneBlockData
{
    private readonly Queue<BlockGrid> _ahead = new();

    /// <summary>The cells to which a way leads from <see cref="_births"/>.</summary>
    private bool[,]? _reached;

    /// <summary>Null when the walls have changed.</summary>
    private List<LevelMapPos>? _births;

    public FVector3 FindPlace(FVector3 wanted, List<LevelMapPos> births)
    {
        if (births != _births)
            Explore(births);
        if (CanStand(CalGridByPosition(wanted)))
            return wanted;

        // Of equals the first is taken, so that all clients agree.
        var (nearest, least) = (wanted, long.MaxValue);
        for (int i = 0; i < _reached!.Length; i++)
        {
            if (!CanStand(CellAt(i)))
                continue;
            var place = PointWithin(CellAt(i), wanted);
            long distance = wanted.XZSqrMagnitude(place);
            if (distance < least)
                (nearest, least) = (place, distance);
        }
        return nearest;
    }

    private BlockGrid CellAt(int index) => new(index / m_BlockHeight, index % m_BlockHeight);

    private bool CanStand(BlockGrid cell) => !IsInBlock(cell) && _reached![cell.x, cell.y];

    /// <summary>The nearest point of a cell, a little inside it.</summary>
    private FVector3 PointWithin(BlockGrid cell, FVector3 wanted)
    {
        var corner = CalPositionByGrid(cell);
        return new FVector3(Within(wanted.x, corner.x, m_GridSize.x), wanted.y, Within(wanted.z, corner.z, m_GridSize.y));

        static int Within(int wanted, int start, int size) => Math.Clamp(wanted, start + size / 10, start + Math.Min(size - size / 10, size - 1));
    }

    private void Explore(List<LevelMapPos> births)
    {
        _births = births;
        if (_reached == null)
            _reached = new bool[m_BlockWidth, m_BlockHeight];
        else
            Array.Clear(_reached);
        foreach (var birth in births)
            Reach(CalGridByPosition(birth.Position));
        if (_ahead.Count == 0)
            for (int i = 0; i < _reached.Length; i++)
                Reach(CellAt(i)); // nobody appears on free ground, so all of it is as good

        while (_ahead.TryDequeue(out var cell))
        {
            Reach(new BlockGrid(cell.x + 1, cell.y));
            Reach(new BlockGrid(cell.x - 1, cell.y));
            Reach(new BlockGrid(cell.x, cell.y + 1));
            Reach(new BlockGrid(cell.x, cell.y - 1));
        }
    }

    private void Reach(BlockGrid cell)
    {
        if (IsWall(cell) || _reached![cell.x, cell.y])
            return;
        _reached[cell.x, cell.y] = true;
        _ahead.Enqueue(cell);
    }
}
