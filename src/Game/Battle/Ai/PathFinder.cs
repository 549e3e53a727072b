namespace Frameward.Game.Battle.Ai;

/// <summary>
/// Finds paths on a grid of free and blocked cells. It uses only integers and a fixed search order, so that every client finds the same path.
/// </summary>
public static partial class PathFinder
{
    /// <summary>The coordinates of a grid cell: x along the world's x axis, y along its z axis.</summary>
    public sealed class Point(int px = 0, int py = 0)
    {
        public int x = px;
        public int y = py;

        public void Set(int px, int py) => (x, y) = (px, py);
        public bool IsIn(int w, int h) => (uint)x < (uint)w && (uint)y < (uint)h;
    }

    public static class PathHelper
    {
        /// <summary>The cell offset for each <see cref="MoveDir"/>. Neighbours are searched in this order.</summary>
        public static readonly (int dx, int dy)[] DIR_VALUE2 = [(1, 0), (-1, 0), (0, 1), (0, -1), (1, 1), (-1, 1), (1, -1), (-1, -1)];

        public static readonly Point _start = new();
        public static readonly Point _end = new();
        public static readonly AStar _astar = new();

        public enum MoveDir
        {
            RIGHT = 0,
            LEFT = 1,
            TOP = 2,
            DOWN = 3,
            RIGHT_TOP = 4,
            LEFT_TOP = 5,
            RIGHT_DOWN = 6,
            LEFT_DOWN = 7,
            COUNT = 8,
        }
    }

    /// <summary>
    /// Finds a path between two grid cells. Cell (x, y) is at index x + width * y of the obstacle array, and free cells are 0. The path is returned either as
    /// <see cref="PathHelper.MoveDir"/> values or as a list of cells that does not include the start.
    /// </summary>
    public interface IPathFinder
    {
        bool Do(int[] obstacle, int width, int height, Point pstart, Point pend, List<int> steps);
        bool Do(int[] obstacle, int width, int height, Point pstart, Point pend, List<Point> steps);
        bool Do(byte[] obstacle, int width, int height, Point pstart, Point pend, List<int> steps);
        bool Do(byte[] obstacle, int width, int height, Point pstart, Point pend, List<Point> steps);
    }

    /// <summary>A cell visited by the search.</summary>
    public sealed class AStarPoint : IComparable<AStarPoint>
    {
        public int x, y;

        /// <summary>
        /// The cost from this cell to the end of the path (g), and the estimated total cost of the path (f). The search runs backwards from the end.
        /// </summary>
        public int g, f;

        /// <summary>Whether the cell has been added to the open set, and whether it has been moved to the closed set.</summary>
        public bool open, close;
        /// <summary>The next cell on the path to the destination.</summary>
        public AStarPoint? parent;

        public void ResetState(int px, int py)
        {
            (x, y, g, f) = (px, py, 0, 0);
            open = close = false;
            parent = null;
        }

        /// <summary>
        /// Returns a positive value if the search should visit this cell before the other cell. The cell with the lower value of 5 * f - g comes first.
        /// </summary>
        public int CompareTo(AStarPoint? other) => g - other!.g + 5 * (other.f - f);
    }

    /// <summary>A binary max-heap. Do not change the algorithm, because the order of equal elements affects the resulting paths.</summary>
    public sealed class MaxHeap<T>(int capacity) where T : class, IComparable<T>
    {
        private T[] _array = new T[Math.Max(capacity, 1)];

        public int Count { get; private set; }

        public void Clear() => Count = 0;

        public void Add(T item)
        {
            if (Count == _array.Length)
                Array.Resize(ref _array, Count * 2);
            Up(item, Count++);
        }

        public T? Pop()
        {
            if (Count == 0)
                return null;
            var top = _array[0];
            Down(_array[--Count], 0);
            return top;
        }

        /// <summary>Restores the heap order after the priority of an item has changed.</summary>
        public void RebuildElement(T item)
        {
            for (int index = 0; index < Count; index++)
            {
                if (!ReferenceEquals(_array[index], item))
                    continue;
                if (Up(item, index) == index)
                    Down(item, index);
                return;
            }
        }

        private int Up(T item, int index)
        {
            for (; index > 0 && item.CompareTo(_array[(index - 1) / 2]) > 0; index = (index - 1) / 2)
                _array[index] = _array[(index - 1) / 2];
            _array[index] = item;
            return index;
        }

        private void Down(T item, int index)
        {
            for (int child = 2 * index + 1; child < Count; child = 2 * index + 1)
            {
                if (child + 1 < Count && _array[child + 1].CompareTo(_array[child]) > 0)
                    child++;
                if (_array[child].CompareTo(item) <= 0)
                    break;
                _array[index] = _array[child];
                index = child;
            }
            _array[index] = item;
        }
    }
}
