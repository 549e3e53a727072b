namespace Frameward.Numbers;

public partial class OrderedMap<K,V>
{
}
