namespace Frameward.Game.LevelFiles;

/// <summary>What an entity of a scene file is.</summary>
public enum LevelSceneEntityType
{
    NPC = 0,
    MONSTER = 1,
    DESTRUCTIBLE = 2,
    REGION = 3,
    BOX = 4,
}

/// <summary>When a region acts on a unit.</summary>
public enum LevelSceneRegionTriggerType
{
    Enter = 0,
    Exit = 1,
    Inside = 2,
    Nothing = 3,
    All = 4,
}

/// <summary>A side of a room.</summary>
public enum LevelScenePortalDirType
{
    Left = 0,
    Top = 1,
    Right = 2,
    Bottom = 3,
    None = 4,
}

/// <summary>Whether a town portal stays in its town.</summary>
public enum LevelSceneTownProtalType
{
    Inner = 0,
    Outside = 1,
}

/// <summary>Which way monsters face when they appear.</summary>
public enum LevelSceneFaceType
{
    Right = 0,
    Left = 1,
    Random = 2,
}

/// <summary>What a spawn point follows.</summary>
public enum LevelSceneFlowRegionType
{
    None = 0,
    Region = 1,
    Destruct = 2,
}

/// <summary>How the monsters of a wave come, and when it is over.</summary>
public enum LevelSceneMonsterWaveSwapConditionType
{
    /// <summary>All at once, and the next wave does not wait for their end.</summary>
    None = 0,
    /// <summary>All at once. The wave is over at the end of the last: its deadPlayTime after its death.</summary>
    WaveClean = 1,
    /// <summary>One after another. The wave is over when the last has come.</summary>
    Timmer = 2,
}

/// <summary>The kind of group that a spawn point brings, for phases that create monsters in time.</summary>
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
