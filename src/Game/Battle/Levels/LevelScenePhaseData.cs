namespace Frameward.Game.Battle.Levels;

public partial class LevelScenePhaseData
{
    /// <summary>Whether all monsters of a spawn point have died.</summary>
    public bool IsMonsterDead(int globalId) => false; // UNBUILT
}
