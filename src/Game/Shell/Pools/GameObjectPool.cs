namespace Frameward.Game.Shell.Pools;

public partial class GameObjectPool
{
}

public partial class PoolableGameObject
{
}
