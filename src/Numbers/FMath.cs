namespace Frameward.Numbers;

public static partial class FMath
{
}

public static partial class GlobalConst
{
}
