namespace Frameward.Game.Battle.Levels.SceneFile;

public partial class LevelSceneMonsterDatabase : LevelSceneEntityDatabase
{
}

public partial class LevelSceneMonsterWaveDatabase
{
}

public partial class LevelSceneMonsterGroupDataBase
{
}

public partial class LevelSceneMonsterWaveSwapOp
{
}

public partial class LevelSceneBossDatabase
{
}

public partial class LevelSceneBusinessDatabase
{
}
