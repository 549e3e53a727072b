using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Units;

namespace Frameward.Game.LevelFiles;

/// <summary>A point at which monsters appear, wave by wave.</summary>
public sealed class LevelSceneMonsterDatabase : LevelSceneEntityDatabase
{
    /// <summary>Who comes. Each wave begins when the one before is over.</summary>
    [RequiredValue] public List<LevelSceneMonsterWaveDatabase> Waves = [];
    /// <summary>The point never counts as ended, though no wave comes again. Its phase is clean only with IgnoreMonsterClean.</summary>
    public bool UnlimitedWaves;
    /// <summary>Where its monsters appear.</summary>
    public LevelSceneMonsterSwapType SwapType;
    /// <summary>Width and depth of the rectangle, in metres.</summary>
    [RequiresField(nameof(SwapType), LevelSceneMonsterSwapType.RECT_SWAP)] public float[] Rect = [1, 1];
    /// <summary>Radius of the circle, in thousandths: 1500 for 1.5 m.</summary>
    public float Radius = 1;
    public LevelSceneFaceType FaceType = LevelSceneFaceType.Left;
    public LevelSceneFlowRegionType FlowRegionType;
    /// <summary>The phase is clean without the end of its waves.</summary>
    public bool IgnoreMonsterClean;
    public string? Tag;
    /// <summary>Its kind. With IsTimelyCreateMonster points of one kind help each other out.</summary>
    public SUMERU_MONSTERGROUP_TYPE MonsterType;
    /// <summary>Its monsters sleep until the action EnableAllMonsterAI or the end of a dialogue wakes them.</summary>
    public bool IsDisabledAIOnCreat;
}

/// <summary>A wave. Times in ms.</summary>
public sealed class LevelSceneMonsterWaveDatabase
{
    /// <summary>The ID of a row of MonsterGroupsConfig. Of several one is drawn by its Weight.</summary>
    public List<LevelSceneMonsterGroupDataBase> Groups = [];
    public int SwapNum = 1;
    /// <summary>
    /// How long it waits once the wave before is over. For the first wave the time runs from the start of the battle, or from AddEntity:
    /// to count from the start of the phase, put an empty wave, {}, before it.
    /// </summary>
    [Milliseconds] public int SwapDelay;
    /// <summary>How its monsters come, and when it is over.</summary>
    public LevelSceneMonsterWaveSwapOp swapOp = new();
}

/// <summary>A row of the monster group table.</summary>
public sealed class LevelSceneMonsterGroupDataBase
{
    [RequiredValue, RefersTo(typeof(MonsterGroupConfig))] public int ID;
    [Weight] public int Weight;
}

/// <summary>How the monsters of a wave appear.</summary>
public sealed class LevelSceneMonsterWaveSwapOp
{
    /// <summary>Without it WaveClean.</summary>
    public LevelSceneMonsterWaveSwapConditionType conditionType = LevelSceneMonsterWaveSwapConditionType.WaveClean;
    /// <summary>For Timmer: the time between two monsters. The first comes at once, but in no battle earlier than so long after its start.</summary>
    [RequiredValue(WhenField = nameof(conditionType), WhenValue = LevelSceneMonsterWaveSwapConditionType.Timmer),
        RequiresField(nameof(conditionType), LevelSceneMonsterWaveSwapConditionType.Timmer)]
    [Milliseconds] public int swapParam;
}
