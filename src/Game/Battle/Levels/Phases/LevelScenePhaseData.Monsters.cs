using Frameward.Game.Battle.Flow;
using Frameward.Game.LevelFiles;
using Frameward.Game.Shell.LuaHost;

namespace Frameward.Game.Battle.Levels;

// Sending in the monsters of the spawn points, and how they stand.
public partial class LevelScenePhaseData
{
    /// <summary>Phases of the greed corridor are numbered on from this, so the number tells how many were passed.</summary>
    internal const int FirstCorridorPhase = 100;

    /// <summary>A spawn point need not wait for its wave's end while another of its kind stands free.</summary>
    private readonly bool m_IsTimelyCreateMonster;

    private readonly List<LevelMonsterData> _due = [];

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

    private static void Create(LevelMonsterData monster, FVector3 place, Vec3 rotation, LevelMonsterSpawnData owner) =>
        Scene.CreateMonster(monster, null, place, new FVector3(rotation), !owner.IsDisabledAIOnCreat);

    private static void ReportPassPhase(int passed)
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
            CreateTimely();
        else
            CreateInTurn();
    }

    private void CreateInTurn()
    {
        int ended = 0;
        for (int i = 0; i < spawns.Count; i++)
        {
            var spawn = spawns[i];
            if (spawn.IsEnd)
                ended++;
            else if (TakeDue(spawn))
                foreach (var monster in _due)
                    Create(monster, spawn.BirthPosition(), spawn.rotation, spawn);
        }
        CountEnded(ended);
    }

    private bool TakeDue(LevelMonsterSpawnData spawn) => spawn.GetNextMonsters(_due, false) == LevelMonsterWaveStatus.Create;

    private void CountEnded(int ended)
    {
        if (ended != PassPhase)
        {
            PassPhase = ended;
            ReportPassPhase(Scene.PassPhase + 1);
        }
        else if (ended == 0 && !isInitNormalPhaseIndex)
        {
            isInitNormalPhaseIndex = true;
            if (BattleMain.Instance.GetLevelType() is BATTLE_LEVEL_TYPE.INSTANCE_76 or BATTLE_LEVEL_TYPE.INSTANCE_95 && SceneData.normalPhaseIndex > 0)
                ReportPassPhase(SceneData.normalPhaseIndex - FirstCorridorPhase);
        }
    }

    private void CreateTimely()
    {
        FindFreeSpawns();
        for (int i = 0; i < spawns.Count; i++)
        {
            var spawn = spawns[i];
            if (spawn.IsEnd || spawn.TempUseCreatePos != null)
                continue;
            if (TakeDue(spawn))
                CreateTogether(spawn);
            if (!spawn.isLoop)
                CallNextWaveEarly(spawn);
        }
        foreach (var (spawn, monsters) in TempSpawnMonster)
        {
            var lender = TakeFreeSpawn(spawn.monsterType, 0);
            lender.TempUseCreatePos = monsters;
            foreach (var monster in monsters)
                Create(monster, lender.BirthPosition(), spawn.rotation, spawn);
        }
        TempSpawnMonster.Clear();
    }

    private void FindFreeSpawns()
    {
        foreach (var (_, free) in TempEndSpawn)
            free.Clear();
        foreach (var spawn in spawns)
            if (spawn.TempUseCreatePos == null && spawn.IsEnd && spawn.IsAllMonsterDead())
                TempEndSpawn[spawn.monsterType].Add(spawn);
    }

    /// <summary>All due monsters at one place: the borrowed one if there is one, though the own is drawn in any case.</summary>
    private void CreateTogether(LevelMonsterSpawnData spawn)
    {
        var (place, rotation) = (spawn.BirthPosition(), spawn.rotation);
        if (spawn.TempCreateSpawnPos is { } lender)
            (place, rotation) = (lender.BirthPosition(), lender.rotation);
        spawn.TempCreateSpawnPos = null;
        foreach (var monster in _due)
            Create(monster, place, rotation, spawn);
    }

    /// <summary>With a free spawn point left over, the next wave comes there: in this step, or when its delay is over.</summary>
    private void CallNextWaveEarly(LevelMonsterSpawnData spawn)
    {
        int promised = 0;
        foreach (var (other, _) in TempSpawnMonster)
            if (other.monsterType == spawn.monsterType)
                promised++;
        if (promised >= TempEndSpawn[spawn.monsterType].Count)
            return;

        var status = spawn.GetNextMonsters(_due, true);
        if (status == LevelMonsterWaveStatus.Create)
        {
            TempSpawnMonster.Add((spawn, [.. _due]));
        }
        else if (status == LevelMonsterWaveStatus.Will)
        {
            spawn.TempCreateSpawnPos = TakeFreeSpawn(spawn.monsterType, promised);
            spawn.TempCreateSpawnPos.TempUseCreatePos = spawn.GetWillCreateMonster();
        }
    }

    private LevelMonsterSpawnData TakeFreeSpawn(SUMERU_MONSTERGROUP_TYPE kind, int index)
    {
        var spawn = TempEndSpawn[kind][index];
        TempEndSpawn[kind].RemoveAt(index);
        return spawn;
    }
}
