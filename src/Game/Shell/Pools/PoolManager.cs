namespace Frameward.Game.Shell.Pools;

public static partial class PoolManager
{
}
