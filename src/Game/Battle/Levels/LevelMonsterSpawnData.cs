/*
 * Gives monster spawns the ids and placement inherited from LevelEntityData, and numbers the
 * states of a wave.
 */
namespace Frameward.Game.Battle.Levels;

public partial class LevelMonsterSpawnData : LevelEntityData
{
}

public enum LevelMonsterWaveStatus
{
    None = 0,
    Create = 1,
    Next = 2,
    End = 3,
    Will = 4,
}
