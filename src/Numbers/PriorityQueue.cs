namespace Frameward.Numbers;

public partial class PriorityQueue<T>
{
}
