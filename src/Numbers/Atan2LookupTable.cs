namespace Frameward.Numbers;

public static partial class Atan2LookupTable
{
}
