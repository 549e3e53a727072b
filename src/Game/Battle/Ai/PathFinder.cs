namespace Frameward.Game.Battle.Ai;

public static partial class PathFinder
{
    public partial class Point
    {
        public int x;
        public int y;

        public void Set(int px, int py) => (x, y) = (px, py);
    }
    public static partial class PathHelper
    {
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
    public partial class AStarPoint : IComparable<AStarPoint>
    {
        public int CompareTo(AStarPoint? other) => 0;
    }
    public partial class MaxHeap<T>
    {
    }
    public partial class AStar : PathFinder.IPathFinder
    {
        public bool Do(int[] obstacle, int width, int height, Point pstart, Point pend, List<int> steps) => false;
    }
    public partial interface IPathFinder
    {
    }
}
