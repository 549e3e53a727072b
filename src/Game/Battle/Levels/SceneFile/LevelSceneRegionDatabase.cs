namespace Frameward.Game.Battle.Levels.SceneFile;

public partial class LevelSceneRegionDatabase : LevelSceneEntityDatabase
{
}

public partial class LevelSceneBuffRegionDatabase : LevelSceneRegionDatabase
{
}

public partial class LevelSceneHaloRegionDatabase : LevelSceneRegionDatabase
{
}

public partial class LevelSceneTrapRegionDatabase : LevelSceneRegionDatabase
{
}

public partial class LevelSceneBattlePortalDatabase : LevelSceneRegionDatabase
{
}

public partial class LevelSceneTownPortalDatabase : LevelSceneRegionDatabase
{
}

public partial class LevelSceneInvadePortalDatabase : LevelSceneTownPortalDatabase
{
}
