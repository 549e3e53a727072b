namespace Frameward.Game.Battle.Levels.SceneFile;

public partial class LevelScenePhaseDatabase
{
}

public partial class LevelScenePhaseGroupDataBase
{
}

public partial class LevelScenePhaseEntityDatabase
{
}
