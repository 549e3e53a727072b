namespace Frameward.Game.Battle.Ai;

public static partial class PathFinder
{
    /// <summary>
    /// A* search in eight directions. It searches backwards from the goal, so that following the parent links from the start yields the path in the correct
    /// order.
    /// </summary>
    public sealed class AStar : IPathFinder
    {
        /// <summary>The maximum number of cells that a search can visit. A search that reaches this limit may miss an existing path.</summary>
        private const int MaxVisitedCells = 4096;

        /// <summary>Returned if start and end are the same cell.</summary>
        private static readonly AStarPoint EmptyPath = new();

        private readonly AStarPoint?[] _pointPool = new AStarPoint[MaxVisitedCells];
        /// <summary>The cells to visit next. Their order (see AStarPoint.CompareTo) does not guarantee the shortest path.</summary>
        private readonly MaxHeap<AStarPoint> _openlist = new(1024);
        private AStarPoint?[] _helper = new AStarPoint[100 * 100];
        private int _usedPointCount;
        private int _currentwidth;
        private Func<AStarPoint, AStarPoint, int> _g = DefaultG;
        private Func<AStarPoint, AStarPoint, int> _f = DefaultF;

        /// <summary>Sets the function that returns the cost of a step.</summary>
        public void SetG(Func<AStarPoint, AStarPoint, int> g) => _g = g;

        /// <summary>Sets the heuristic, which estimates the remaining cost of a path.</summary>
        public void SetF(Func<AStarPoint, AStarPoint, int> f) => _f = f;

        public bool Do(int[] obstacle, int width, int height, Point pstart, Point pend, List<int> steps) =>
            BackTraceDirection(SearchPath(obstacle, width, height, pstart, pend), steps);

        public bool Do(int[] obstacle, int width, int height, Point pstart, Point pend, List<Point> steps) =>
            BackTracePoint(SearchPath(obstacle, width, height, pstart, pend), steps);

        public bool Do(byte[] obstacle, int width, int height, Point pstart, Point pend, List<int> steps) =>
            BackTraceDirection(SearchPath(obstacle, width, height, pstart, pend), steps);

        public bool Do(byte[] obstacle, int width, int height, Point pstart, Point pend, List<Point> steps) =>
            BackTracePoint(SearchPath(obstacle, width, height, pstart, pend), steps);

        private static int DefaultG(AStarPoint a, AStarPoint b) => a.x == b.x || a.y == b.y ? 10 : 14;

        private static int DefaultF(AStarPoint a, AStarPoint b)
        {
            int dx = Math.Abs(a.x - b.x), dy = Math.Abs(a.y - b.y);
            return 10 * Math.Max(dx, dy) + 4 * Math.Min(dx, dy);
        }

        private static bool BackTraceDirection(AStarPoint? start, List<int> steps)
        {
            steps.Clear();
            for (var point = start; point?.parent is { } next; point = next)
                steps.Add(Array.IndexOf(PathHelper.DIR_VALUE2, (next.x - point.x, next.y - point.y)));
            return start != null;
        }

        private static bool BackTracePoint(AStarPoint? start, List<Point> steps)
        {
            steps.Clear();
            for (var point = start?.parent; point != null; point = point.parent)
                steps.Add(new Point(point.x, point.y));
            return start != null;
        }

        private static bool IsWalkableCell<T>(T[] obstacle, int width, int height, int x, int y) where T : struct, IEquatable<T> =>
            (uint)x < (uint)width && (uint)y < (uint)height && obstacle[x + width * y].Equals(default);

        /// <summary>Returns whether the cell is outside the grid, blocked, or surrounded by blocked cells.</summary>
        private static bool IsCloseInObstacle<T>(Point point, T[] obstacle, int width, int height) where T : struct, IEquatable<T>
        {
            if (!IsWalkableCell(obstacle, width, height, point.x, point.y))
                return true;
            foreach (var (dx, dy) in PathHelper.DIR_VALUE2)
            {
                if (IsWalkableCell(obstacle, width, height, point.x + dx, point.y + dy))
                    return false;
            }
            return true;
        }

        /// <summary>Returns the start cell, whose parent links lead to the end, or null if there is no path.</summary>
        private AStarPoint? SearchPath<T>(T[] obstacle, int width, int height, Point pstart, Point pend) where T : struct, IEquatable<T>
        {
            if (pstart.x == pend.x && pstart.y == pend.y)
                return EmptyPath;
            if (IsCloseInObstacle(pstart, obstacle, width, height) || IsCloseInObstacle(pend, obstacle, width, height))
                return null;
            Reset(width, height);
            _openlist.Add(GetPoint(pend.x, pend.y)!);
            var start = GetPoint(pstart.x, pstart.y)!;
            while (_openlist.Pop() is { } current)
            {
                current.close = true;
                foreach (var (dx, dy) in PathHelper.DIR_VALUE2)
                {
                    int x = current.x + dx, y = current.y + dy;
                    if (!IsWalkableCell(obstacle, width, height, x, y) || GetPoint(x, y) is not { close: false } point)
                        continue;
                    if (point == start)
                    {
                        start.parent = current;
                        return start;
                    }
                    VisitNeighbour(point, current, start);
                }
            }
            return null;
        }

        private void VisitNeighbour(AStarPoint point, AStarPoint previous, AStarPoint start)
        {
            int cost = previous.g + _g(previous, point);
            if (!point.open)
            {
                (point.open, point.parent, point.g, point.f) = (true, previous, cost, cost + _f(start, point));
                _openlist.Add(point);
            }
            else if (cost < point.g)
            {
                (point.parent, point.g, point.f) = (previous, cost, point.f - point.g + cost);
                _openlist.RebuildElement(point);
            }
        }

        private void Reset(int width, int height)
        {
            for (int i = 0; i < _usedPointCount; i++)
                _helper[_pointPool[i]!.x + _currentwidth * _pointPool[i]!.y] = null;
            if (_helper.Length < width * height)
                _helper = new AStarPoint[width * height];
            _usedPointCount = 0;
            _currentwidth = width;
            _openlist.Clear();
        }

        private AStarPoint? GetPoint(int x, int y)
        {
            if (_helper[x + _currentwidth * y] is { } existing)
                return existing;
            if (_usedPointCount == MaxVisitedCells)
                return null;
            var point = _pointPool[_usedPointCount++] ??= new AStarPoint();
            point.ResetState(x, y);
            return _helper[x + _currentwidth * y] = point;
        }
    }
}
