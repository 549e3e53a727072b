using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Units;

namespace Frameward.Game.LevelFiles;

/// <summary>A point at which monsters spawn in waves.</summary>
public sealed class LevelSceneMonsterDatabase : LevelSceneEntityDatabase
{
    /// <summary>The waves of monsters. Each wave starts when the previous one has ended.</summary>
    [RequiredValue]
    public List<LevelSceneMonsterWaveDatabase> Waves = [];
    /// <summary>If true, the spawn point never counts as cleared. Despite the name, the waves do not repeat.</summary>
    public bool UnlimitedWaves;
    /// <summary>The area in which the monsters spawn.</summary>
    public LevelSceneMonsterSwapType SwapType;
    /// <summary>The width and depth of a rectangular spawn area in metres.</summary>
    [RequiresField(nameof(SwapType), LevelSceneMonsterSwapType.RECT_SWAP)]
    public float[] Rect = [1, 1];
    /// <summary>The radius of a circular spawn area in millimetres.</summary>
    [RequiresField(nameof(SwapType), LevelSceneMonsterSwapType.CIRCLE_SWAP)]
    public float Radius = 1;
    public LevelSceneFaceType FaceType = LevelSceneFaceType.Left;
    public LevelSceneFlowRegionType FlowRegionType;
    /// <summary>Whether the phase can be cleared before the waves of this spawn point have ended.</summary>
    public bool IgnoreMonsterClean;
    public string? Tag;
    /// <summary>The type of monster that spawns here.</summary>
    public SUMERU_MONSTERGROUP_TYPE MonsterType;
    /// <summary>Whether the monsters spawn with their AI disabled. The AI is enabled by the action EnableAllMonsterAI or at the end of a dialogue.</summary>
    public bool IsDisabledAIOnCreat;
}

/// <summary>A wave of monsters. Times are in ms.</summary>
public sealed class LevelSceneMonsterWaveDatabase
{
    /// <summary>The ids of rows in MonsterGroupsConfig. One of them is chosen randomly by weight.</summary>
    public List<LevelSceneMonsterGroupDataBase> Groups = [];
    public int SwapNum = 1;
    /// <summary>
    /// The time in ms between the end of the previous wave and the start of this wave. For the first wave, the time is usually measured from the start of the
    /// battle.
    /// </summary>
    [Milliseconds]
    public int SwapDelay;
    /// <summary>How the monsters spawn, and when the wave ends.</summary>
    public LevelSceneMonsterWaveSwapOp swapOp = new();
}

/// <summary>A row of MonsterGroupsConfig with its weight for random selection.</summary>
public sealed class LevelSceneMonsterGroupDataBase
{
    [RequiredValue, RefersTo(typeof(MonsterGroupConfig))] public int ID;
    [RandomWeight] public int Weight;
}

/// <summary>How the monsters of a wave appear.</summary>
public sealed class LevelSceneMonsterWaveSwapOp
{
    /// <summary>How the monsters spawn and when the wave ends. The default is WaveClean.</summary>
    public LevelSceneMonsterWaveSwapConditionType conditionType = LevelSceneMonsterWaveSwapConditionType.WaveClean;
    /// <summary>The interval in ms between monster spawns. For the first monster, the interval begins at the start of the battle.</summary>
    [RequiredValue(WhenField = nameof(conditionType), WhenValue = LevelSceneMonsterWaveSwapConditionType.Timmer),
        RequiresField(nameof(conditionType), LevelSceneMonsterWaveSwapConditionType.Timmer)]
    [Milliseconds] public int swapParam;
}
