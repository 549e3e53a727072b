namespace Frameward.Game.Battle.Levels.SceneFile;

public partial class LevelSceneDatabase
{
}

public partial class LevelMapPosData
{
}

public partial class LevelCustomPosData
{
}

public partial class LevelSceneDataJsonConverter : JsonConverterTemplate<LevelSceneDatabase>
{
}
