using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.LevelFiles;

/// <summary>A phase of a scene. The server decides which entities it places.</summary>
public sealed class LevelScenePhaseDatabase
{
    public int GlobalId;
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

/// <summary>Phases that a normal scene can run together.</summary>
public sealed class LevelScenePhaseGroupDataBase
{
    public int GlobalId;
    public List<LevelScenePhaseDatabase> Phases = [];
    [Weight] public int Weight;
}
