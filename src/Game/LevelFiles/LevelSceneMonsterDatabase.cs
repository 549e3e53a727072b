using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Units;

namespace Frameward.Game.LevelFiles;

/// <summary>A point at which monsters appear, wave by wave.</summary>
public sealed class LevelSceneMonsterDatabase : LevelSceneEntityDatabase
{
    [Needed] public List<LevelSceneMonsterWaveDatabase> Waves = [];
    public bool UnlimitedWaves; // never counts as ended
    public LevelSceneMonsterSwapType SwapType;
    public float[] Rect = [1, 1]; // width and depth
    public float Radius = 1; // in thousandths of a world unit
    public LevelSceneFaceType FaceType = LevelSceneFaceType.Left;
    public LevelSceneFlowRegionType FlowRegionType;
    public bool IgnoreMonsterClean; // its monsters need not be defeated
    public string? Tag;
    public SUMERU_MONSTERGROUP_TYPE MonsterType;
    public bool IsDisabledAIOnCreat;
}

/// <summary>A wave. Times in ms.</summary>
public sealed class LevelSceneMonsterWaveDatabase
{
    /// <summary>An hour: no battle lasts longer.</summary>
    internal const int LongestWait = 3_600_000;

    public List<LevelSceneMonsterGroupDataBase> Groups = [];
    public int SwapNum = 1;
    [Milliseconds(Most = LongestWait)] public int SwapDelay;
    public LevelSceneMonsterWaveSwapOp swapOp = new();
}

/// <summary>A row of the monster group table.</summary>
public sealed class LevelSceneMonsterGroupDataBase
{
    [Needed, Names(typeof(MonsterGroupConfig))] public int ID;
    [Weight] public int Weight;
}

/// <summary>When the next monster of a wave appears.</summary>
public sealed class LevelSceneMonsterWaveSwapOp
{
    public LevelSceneMonsterWaveSwapConditionType conditionType = LevelSceneMonsterWaveSwapConditionType.WaveClean;
    [Milliseconds(Most = LevelSceneMonsterWaveDatabase.LongestWait)] public int swapParam; // Timmer: ms between two monsters
}
