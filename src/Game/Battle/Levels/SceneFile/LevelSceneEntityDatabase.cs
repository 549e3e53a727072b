namespace Frameward.Game.Battle.Levels.SceneFile;

public partial class LevelSceneEntityDatabase
{
}

public partial class LevelSceneEntityJsonConverter : JsonConverterTemplate<LevelSceneEntityDatabase>
{
}

public partial class LevelSceneNPCDatabase : LevelSceneEntityDatabase
{
}

public partial class LevelSceneDestructibleDatabase : LevelSceneEntityDatabase
{
}

public partial class LevelSceneTreasureBoxDatabase : LevelSceneEntityDatabase
{
}
