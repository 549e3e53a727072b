using Frameward.Game.Battle.Flow;
using Frameward.Game.LevelFiles;
using Frameward.Game.Shell.LuaHost;

namespace Frameward.Game.Battle.Levels;

// Sending in the monsters of the spawn points, and how they stand.
public partial class LevelScenePhaseData
{
    /// <summary>Phases of the greed corridor are numbered on from this, so the number tells how many were passed.</summary>
    internal const int FirstCorridorPhaseId = 100;

    /// <summary>A spawn point need not wait for its wave's end while another of its kind stands free.</summary>
    private readonly bool m_IsTimelyCreateMonster;

    private readonly List<LevelMonsterData> _dueMonsters = [];

    // Within one step of timely creation: the free spawn points by kind, and the waves that come early
    private readonly OrderedMap<SUMERU_MONSTERGROUP_TYPE, List<LevelMonsterSpawnData>> TempEndSpawn = new();
    private readonly List<(LevelMonsterSpawnData Spawn, List<LevelMonsterData> Monsters)> TempSpawnMonster = [];

    private bool isInitNormalPhaseIndex;

    /// <summary>How many spawn points had ended at the last count.</summary>
    public int PassPhase { get; private set; }

    /// <summary>Whether all monsters of a spawn point have finished dying.</summary>
    public bool IsMonsterDead(int globalId)
    {
        foreach (var spawn in spawns)
            if (spawn.GlobalId == globalId && spawn.IsAllMonsterDead())
                return true;
        return false;
    }

    public bool IsMonsterClean() => spawns.TrueForAll(static spawn => spawn.ignoreMonsterClean || spawn.IsAllMonsterDead()) && Scene.IsMonsterClean();

    /// <summary>The same without waiting for the dying.</summary>
    public bool IsMonsterCleanRightNow() =>
        spawns.TrueForAll(static spawn => spawn.ignoreMonsterClean || spawn.IsAllMonsterDeadRightNow()) && Scene.IsMonsterCleanRightNow();

    public bool HasMonster(int monsterId) => spawns.Exists(spawn => spawn.waves.Exists(wave => wave.HasMonster(monsterId)));

    private static void CreateMonster(LevelMonsterData monster, FVector3 position, Vec3 rotation, LevelMonsterSpawnData spawn) =>
        Scene.CreateMonster(monster, null, position, new FVector3(rotation), !spawn.IsDisabledAIOnCreat);

    private static void ReportPassedPhases(int passed)
    {
        Scene.PassPhase = passed;
        GameLuaBridge.UpdatePassPhase(passed);
    }

    // Spawn points are walked by index: a monster's creation may set off an action that adds one.
    private void UpdateMonsters()
    {
        if (spawns.Count == 0 || BattleManager.Instance.IsQinglongNetFinish() || BattleManager.Instance.IsEndlessFinish())
            return;
        if (m_IsTimelyCreateMonster)
            CreateWavesEarly();
        else
            CreateWavesInSequence();
    }

    private void CreateWavesInSequence()
    {
        int endedCount = 0;
        for (int i = 0; i < spawns.Count; i++)
        {
            var spawn = spawns[i];
            if (spawn.IsEnd)
                endedCount++;
            else if (TryGetDueMonsters(spawn))
                foreach (var monster in _dueMonsters)
                    CreateMonster(monster, spawn.BirthPosition(), spawn.rotation, spawn);
        }
        UpdatePassedPhases(endedCount);
    }

    private bool TryGetDueMonsters(LevelMonsterSpawnData spawn) => spawn.GetNextMonsters(_dueMonsters, false) == LevelMonsterWaveStatus.Create;

    private void UpdatePassedPhases(int endedCount)
    {
        if (endedCount != PassPhase)
        {
            PassPhase = endedCount;
            ReportPassedPhases(Scene.PassPhase + 1);
        }
        else if (endedCount == 0 && !isInitNormalPhaseIndex)
        {
            isInitNormalPhaseIndex = true;
            if (BattleMain.Instance.GetLevelType() is BATTLE_LEVEL_TYPE.INSTANCE_76 or BATTLE_LEVEL_TYPE.INSTANCE_95 && SceneData.normalPhaseIndex > 0)
                ReportPassedPhases(SceneData.normalPhaseIndex - FirstCorridorPhaseId);
        }
    }

    private void CreateWavesEarly()
    {
        CollectFreeSpawns();
        for (int i = 0; i < spawns.Count; i++)
        {
            var spawn = spawns[i];
            if (spawn.IsEnd || spawn.TempUseCreatePos != null)
                continue;
            if (TryGetDueMonsters(spawn))
                CreateDueMonstersTogether(spawn);
            if (!spawn.isLoop)
                StartNextWaveEarly(spawn);
        }
        foreach (var (spawn, monsters) in TempSpawnMonster)
        {
            var borrowedSpawn = TakeFreeSpawn(spawn.monsterType, 0);
            borrowedSpawn.TempUseCreatePos = monsters;
            foreach (var monster in monsters)
                CreateMonster(monster, borrowedSpawn.BirthPosition(), spawn.rotation, spawn);
        }
        TempSpawnMonster.Clear();
    }

    private void CollectFreeSpawns()
    {
        foreach (var (_, free) in TempEndSpawn)
            free.Clear();
        foreach (var spawn in spawns)
            if (spawn.TempUseCreatePos == null && spawn.IsEnd && spawn.IsAllMonsterDead())
                TempEndSpawn[spawn.monsterType].Add(spawn);
    }

    /// <summary>All due monsters at one place: the borrowed one if there is one, though the own is drawn in any case.</summary>
    private void CreateDueMonstersTogether(LevelMonsterSpawnData spawn)
    {
        var (position, rotation) = (spawn.BirthPosition(), spawn.rotation);
        if (spawn.TempCreateSpawnPos is { } borrowedSpawn)
            (position, rotation) = (borrowedSpawn.BirthPosition(), borrowedSpawn.rotation);
        spawn.TempCreateSpawnPos = null;
        foreach (var monster in _dueMonsters)
            CreateMonster(monster, position, rotation, spawn);
    }

    /// <summary>With a free spawn point left over, the next wave comes there: in this step, or when its delay is over.</summary>
    private void StartNextWaveEarly(LevelMonsterSpawnData spawn)
    {
        int reservedCount = 0;
        foreach (var (other, _) in TempSpawnMonster)
            if (other.monsterType == spawn.monsterType)
                reservedCount++;
        if (reservedCount >= TempEndSpawn[spawn.monsterType].Count)
            return;

        var status = spawn.GetNextMonsters(_dueMonsters, true);
        if (status == LevelMonsterWaveStatus.Create)
        {
            TempSpawnMonster.Add((spawn, [.. _dueMonsters]));
        }
        else if (status == LevelMonsterWaveStatus.Will)
        {
            spawn.TempCreateSpawnPos = TakeFreeSpawn(spawn.monsterType, reservedCount);
            spawn.TempCreateSpawnPos.TempUseCreatePos = spawn.GetWillCreateMonster();
        }
    }

    private LevelMonsterSpawnData TakeFreeSpawn(SUMERU_MONSTERGROUP_TYPE groupType, int index)
    {
        var spawn = TempEndSpawn[groupType][index];
        TempEndSpawn[groupType].RemoveAt(index);
        return spawn;
    }
}
