namespace Frameward.Game.Battle.Scene;

public partial class SceneBlockData : ISceneBlockData
{
}

public partial interface ISceneBlockData
{
}

public partial struct BlockGrid
{
}
