namespace Frameward.Game.LevelFiles;

/// <summary>The types of entities in a scene file.</summary>
public enum LevelSceneEntityType
{
    NPC = 0,
    MONSTER = 1,
    DESTRUCTIBLE = 2,
    REGION = 3,
    BOX = 4,
}

/// <summary>When a region affects a unit.</summary>
public enum LevelSceneRegionTriggerType
{
    Enter = 0,
    Exit = 1,
    Inside = 2,
    Nothing = 3,
    All = 4,
}

/// <summary>The side of a room on which a portal is located.</summary>
public enum LevelScenePortalDirType
{
    Left = 0,
    Top = 1,
    Right = 2,
    Bottom = 3,
    None = 4,
}

/// <summary>The destination of a town portal: inside or outside the town.</summary>
public enum LevelSceneTownProtalType
{
    Inner = 0,
    Outside = 1,
}

/// <summary>The direction that monsters face when they spawn.</summary>
public enum LevelSceneFaceType
{
    Right = 0,
    Left = 1,
    Random = 2,
}

/// <summary>The target that a spawn point follows.</summary>
public enum LevelSceneFlowRegionType
{
    None = 0,
    Region = 1,
    Destruct = 2,
}

/// <summary>How the monsters of a wave appear, and when the wave ends.</summary>
public enum LevelSceneMonsterWaveSwapConditionType
{
    /// <summary>All monsters spawn at once. The next wave starts without waiting for them to die.</summary>
    None = 0,
    /// <summary>All monsters spawn at once. The wave ends when the last death animation has ended.</summary>
    WaveClean = 1,
    /// <summary>The monsters spawn one at a time. The wave ends as soon as the last one has spawned.</summary>
    Timmer = 2,
}

/// <summary>The type of monsters that a spawn point creates.</summary>
public enum SUMERU_MONSTERGROUP_TYPE
{
    None = -1,
    Normal = 0,
    Elite = 1,
    Boss = 2,
    Monster = 3,
    Env = 4,
    Difficulty = 5,
}
