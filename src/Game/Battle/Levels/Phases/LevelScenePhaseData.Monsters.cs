using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Session;
using Frameward.Game.LevelFiles;
using Frameward.Game.Shell.LuaHost;

namespace Frameward.Game.Battle.Levels;

// Spawns the monsters of the phase and checks whether they are dead.
public partial class LevelScenePhaseData
{
    /// <summary>The id of the first phase in greed corridor levels. The following phases have consecutive ids.</summary>
    internal const int FirstGreedCorridorPhaseId = 100;

    /// <summary>Whether a spawn point can start its next wave early once another spawn point has run out of monsters.</summary>
    private readonly bool m_IsTimelyCreateMonster;

    private readonly List<LevelMonsterData> _monsterBuffer = [];

    // Only used if waves can start early
    private readonly OrderedMap<SUMERU_MONSTERGROUP_TYPE, List<LevelMonsterSpawnData>> TempEndSpawn = new(); // spawn points that have no monsters left
    private readonly List<(LevelMonsterSpawnData Spawn, List<LevelMonsterData> Monsters)> TempSpawnMonster = []; // waves that spawn in this step

    private bool isInitNormalPhaseIndex;

    /// <summary>
    /// Whether there are so many living monsters in the room that spawn points must wait. Does not count bodies, because those of bosses stay in the room.
    /// </summary>
    private bool IsRoomFull
    {
        get
        {
            int count = Scene.GetAllMonster().CountMatches(0, static (monster, _) => monster.IsAlive());
            foreach (var (_, monsters) in TempSpawnMonster)
                count += monsters.Count;
            return count >= BattleLimits.MaxMonstersAtOnce;
        }
    }

    /// <summary>The number of spawn points whose waves have all ended. This value is not updated if waves are allowed to start early.</summary>
    public int PassPhase { get; private set; }

    /// <summary>
    /// Returns whether all hostile monsters from a spawn point are dead and their death animations have ended. Returns false if the phase does not contain the
    /// spawn point.
    /// </summary>
    public bool IsMonsterDead(int globalId)
    {
        bool isDead = false;
        foreach (var spawn in spawns)
        {
            if (spawn.GlobalId != globalId)
                continue;
            if (!spawn.IsAllMonsterDead())
                return false; // an action can add the same spawn point several times
            isDead = true;
        }
        return isDead;
    }

    internal bool HasSpawnPoint(int globalId)
    {
        foreach (var spawn in spawns)
            if (spawn.GlobalId == globalId)
                return true;
        return false;
    }

    public bool IsMonsterClean() => spawns.TrueForAll(static spawn => spawn.ignoreMonsterClean || spawn.IsAllMonsterDead()) && Scene.IsMonsterClean();

    /// <summary>Returns whether all hostile monsters are dead, even if their death animations are still playing.</summary>
    public bool IsMonsterCleanRightNow() =>
        spawns.TrueForAll(static spawn => spawn.ignoreMonsterClean || spawn.IsAllMonsterDeadRightNow()) && Scene.IsMonsterCleanRightNow();

    public bool HasMonster(int monsterId) => spawns.Exists(spawn => spawn.waves.Exists(wave => wave.HasMonster(monsterId)));

    private static void CreateMonster(LevelMonsterData monster, FVector3 position, Vec3 rotation, LevelMonsterSpawnData spawn) =>
        Scene.CreateMonster(monster, null, position, new FVector3(rotation), !spawn.IsDisabledAIOnCreat);

    /// <summary>Sets the room's progress (see UpdatePhaseProgress) and reports it to scripts.</summary>
    private static void SetRoomProgress(int passed)
    {
        Scene.PassPhase = passed;
        GameLuaBridge.UpdatePassPhase(passed);
    }

    private void UpdateMonsters()
    {
        if (spawns.Count == 0 || BattleManager.Instance.IsQinglongNetFinish() || BattleManager.Instance.IsEndlessFinish())
            return;
        if (m_IsTimelyCreateMonster)
            SpawnOverlappingWaves();
        else
            SpawnWavesInSequence();
    }

    /// <summary>Spawns the monsters that are due at each spawn point.</summary>
    private void SpawnWavesInSequence()
    {
        int endedCount = 0;
        // Not a foreach loop, because creating a monster can add a spawn point to the list.
        for (int i = 0; i < spawns.Count; i++)
        {
            var spawn = spawns[i];
            if (spawn.IsEnd)
                endedCount++;
            else if (!IsRoomFull && TryFillMonsterBuffer(spawn))
                foreach (var monster in _monsterBuffer)
                    CreateMonster(monster, spawn.BirthPosition(), spawn.rotation, spawn);
        }
        UpdatePhaseProgress(endedCount);
    }

    private bool TryFillMonsterBuffer(LevelMonsterSpawnData spawn) => spawn.GetNextMonsters(_monsterBuffer, false) == LevelMonsterWaveStatus.Create;

    /// <summary>
    /// Increases the room's progress by 1 if any spawn points have finished their waves since the last step. At the start of a greed corridor phase, sets the
    /// progress to the number of earlier phases.
    /// </summary>
    private void UpdatePhaseProgress(int endedCount)
    {
        if (endedCount != PassPhase)
        {
            PassPhase = endedCount;
            SetRoomProgress(Scene.PassPhase + 1);
        }
        else if (endedCount == 0 && !isInitNormalPhaseIndex)
        {
            isInitNormalPhaseIndex = true;
            if (BattleMain.Instance.GetLevelType() is BATTLE_LEVEL_TYPE.INSTANCE_76 or BATTLE_LEVEL_TYPE.INSTANCE_95 && SceneData.normalPhaseIndex > 0)
                SetRoomProgress(SceneData.normalPhaseIndex - FirstGreedCorridorPhaseId);
        }
    }

    private void SpawnOverlappingWaves()
    {
        CollectAvailableSpawnPoints();
        // Not a foreach loop, because creating a monster can add a spawn point to the list.
        for (int i = 0; i < spawns.Count; i++)
        {
            var spawn = spawns[i];
            if (spawn.IsEnd || spawn.TempUseCreatePos != null || IsRoomFull)
                continue;
            if (TryFillMonsterBuffer(spawn))
                CreateMonstersAtSamePosition(spawn);
            if (!spawn.isLoop)
                TryStartNextWaveEarly(spawn);
        }
        foreach (var (spawn, monsters) in TempSpawnMonster)
        {
            var borrowedSpawn = TakeAvailableSpawnPoint(spawn.monsterType, 0);
            borrowedSpawn.TempUseCreatePos = monsters;
            foreach (var monster in monsters)
                CreateMonster(monster, borrowedSpawn.BirthPosition(), spawn.rotation, spawn);
        }
        TempSpawnMonster.Clear();
    }

    private void CollectAvailableSpawnPoints()
    {
        foreach (var (_, free) in TempEndSpawn)
            free.Clear();
        foreach (var spawn in spawns)
            if (spawn.TempUseCreatePos == null && spawn.IsEnd && spawn.IsAllMonsterDead())
                TempEndSpawn[spawn.monsterType].Add(spawn);
    }

    /// <summary>Spawns all monsters that are currently due, all at the same random position.</summary>
    private void CreateMonstersAtSamePosition(LevelMonsterSpawnData spawn)
    {
        // Call BirthPosition even if the result is not used, to keep the battle's random sequence unchanged.
        var (position, rotation) = (spawn.BirthPosition(), spawn.rotation);
        if (spawn.TempCreateSpawnPos is { } borrowedSpawn)
            (position, rotation) = (borrowedSpawn.BirthPosition(), borrowedSpawn.rotation);
        spawn.TempCreateSpawnPos = null;
        foreach (var monster in _monsterBuffer)
            CreateMonster(monster, position, rotation, spawn);
    }

    /// <summary>
    /// Starts the given spawn point's next wave early if another spawn point has no monsters left. The wave then appears at that other spawn point.
    /// </summary>
    private void TryStartNextWaveEarly(LevelMonsterSpawnData spawn)
    {
        int reservedCount = 0;
        foreach (var (other, _) in TempSpawnMonster)
            if (other.monsterType == spawn.monsterType)
                reservedCount++;
        if (reservedCount >= TempEndSpawn[spawn.monsterType].Count)
            return;

        var status = spawn.GetNextMonsters(_monsterBuffer, true);
        if (status == LevelMonsterWaveStatus.Create)
        {
            TempSpawnMonster.Add((spawn, [.. _monsterBuffer]));
        }
        else if (status == LevelMonsterWaveStatus.Will)
        {
            spawn.TempCreateSpawnPos = TakeAvailableSpawnPoint(spawn.monsterType, reservedCount);
            spawn.TempCreateSpawnPos.TempUseCreatePos = spawn.GetWillCreateMonster();
        }
    }

    private LevelMonsterSpawnData TakeAvailableSpawnPoint(SUMERU_MONSTERGROUP_TYPE groupType, int index)
    {
        var spawn = TempEndSpawn[groupType][index];
        TempEndSpawn[groupType].RemoveAt(index);
        return spawn;
    }
}
