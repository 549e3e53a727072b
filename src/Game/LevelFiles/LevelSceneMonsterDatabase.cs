using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Units;

namespace Frameward.Game.LevelFiles;

/// <summary>A spawn point at which monsters appear in waves.</summary>
public sealed class LevelSceneMonsterDatabase : LevelSceneEntityDatabase
{
    /// <summary>The waves of monsters. Each wave starts when the previous one has ended.</summary>
    [RequiredValue] public List<LevelSceneMonsterWaveDatabase> Waves = [];
    /// <summary>
    /// Whether the spawn point stays active after its last wave. No more monsters appear, but the phase can only be cleared if IgnoreMonsterClean is set as
    /// well.
    /// </summary>
    public bool UnlimitedWaves;
    /// <summary>The area in which the monsters appear.</summary>
    public LevelSceneMonsterSwapType SwapType;
    /// <summary>The width and depth of the rectangle in metres.</summary>
    [RequiresField(nameof(SwapType), LevelSceneMonsterSwapType.RECT_SWAP)] public float[] Rect = [1, 1];
    /// <summary>The radius of the circle in thousandths of a metre. 1500 = 1.5 m.</summary>
    public float Radius = 1;
    public LevelSceneFaceType FaceType = LevelSceneFaceType.Left;
    public LevelSceneFlowRegionType FlowRegionType;
    /// <summary>Whether the phase can be cleared before the waves of this spawn point have ended.</summary>
    public bool IgnoreMonsterClean;
    public string? Tag;
    /// <summary>
    /// The type of the monsters. If the phase sets IsTimelyCreateMonster, the next wave can start early at the position of a finished spawn point with the same
    /// type.
    /// </summary>
    public SUMERU_MONSTERGROUP_TYPE MonsterType;
    /// <summary>Whether the monsters appear with their AI turned off. The action EnableAllMonsterAI or the end of a dialogue turns it on.</summary>
    public bool IsDisabledAIOnCreat;
}

/// <summary>A wave of monsters. Times are in ms.</summary>
public sealed class LevelSceneMonsterWaveDatabase
{
    /// <summary>The ids of rows in MonsterGroupsConfig. One of them is chosen randomly by weight.</summary>
    public List<LevelSceneMonsterGroupDataBase> Groups = [];
    public int SwapNum = 1;
    /// <summary>
    /// The delay between the end of the previous wave and this one. For the first wave, the delay starts with the battle or with the action AddEntity. To start
    /// it with the phase instead, insert an empty wave, {}, before the first one.
    /// </summary>
    [Milliseconds] public int SwapDelay;
    /// <summary>How the monsters appear, and when the wave ends.</summary>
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
    /// <summary>How the monsters appear. The default is WaveClean.</summary>
    public LevelSceneMonsterWaveSwapConditionType conditionType = LevelSceneMonsterWaveSwapConditionType.WaveClean;
    /// <summary>For Timmer: the interval between two monsters. The first monster does not appear until the battle has lasted this long.</summary>
    [RequiredValue(WhenField = nameof(conditionType), WhenValue = LevelSceneMonsterWaveSwapConditionType.Timmer),
        RequiresField(nameof(conditionType), LevelSceneMonsterWaveSwapConditionType.Timmer)]
    [Milliseconds] public int swapParam;
}
