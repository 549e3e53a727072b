namespace Frameward.Numbers;

public static partial class FMath
{
}
