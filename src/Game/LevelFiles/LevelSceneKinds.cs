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

/// <summary>What brings the next monster of a wave.</summary>
public enum LevelSceneMonsterWaveSwapConditionType
{
    None = 0,
    WaveClean = 1,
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
