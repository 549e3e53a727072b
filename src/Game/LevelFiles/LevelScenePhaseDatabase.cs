using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.LevelFiles;

/// <summary>A phase of a scene. The server chooses which entities spawn in the phase. The local server always spawns all entities in entityIds.</summary>
public sealed class LevelScenePhaseDatabase
{
    public int GlobalId;
    /// <summary>Whether the next wave can start before the current wave is defeated.</summary>
    public bool IsTimelyCreateMonster;
    public List<int> entityIds = [];
    public List<LevelScenePhaseEntityDatabase> entityDatas = [];
    public List<LevelSceneBehaviorDatabase> behaviors = [];
}

public sealed class LevelScenePhaseEntityDatabase
{
    public int entityId;
    [RefersTo(typeof(BuffConfig))] public List<int> buffs = [];
}

/// <summary>A group of connected phases. The local server randomly chooses one group for each scene.</summary>
public sealed class LevelScenePhaseGroupDataBase
{
    public int GlobalId;
    public List<LevelScenePhaseDatabase> Phases = [];
    [RandomWeight] public int Weight;
}
