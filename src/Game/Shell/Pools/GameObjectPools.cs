namespace Frameward.Game.Shell.Pools;

public partial class GameObjectPools
{
}

public enum PoolType
{
    Effect = 0,
}
