namespace Frameward.Game.Battle.Levels;

public partial class LevelScenePhaseData
{
}
