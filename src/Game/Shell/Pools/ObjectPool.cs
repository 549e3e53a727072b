namespace Frameward.Game.Shell.Pools;

public partial class ObjectPool<T> : IObjectPool
{
}

public partial interface IObjectPool
{
}

public partial interface IPoolable
{
}
