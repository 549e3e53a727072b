using Frameward.Game.Battle.Flow;
using Frameward.Game.LevelFiles;
using Netprotocol;

namespace Frameward.Game.Battle.Levels;

/// <summary>A wave of monsters. The server selects the monsters, and the scene file defines when they spawn.</summary>
public sealed class LevelMonsterWaveData
{
    /// <summary>
    /// The delay in ms after the end of the previous wave. For the first wave, the delay begins when the spawn point is created, usually at the start of the
    /// battle.
    /// </summary>
    private readonly int Delay;
    private readonly LevelSceneMonsterWaveSwapOp condition;
    private readonly List<LevelMonsterData> monsters = [];
    private readonly Queue<LevelMonsterData> monsterQueue = new();

    private int timeNode; // the battle time at which Delay began
    private int delayTimeNode; // the battle time at which the current spawn interval began. The first interval always begins at 0, the start of the battle.

    /// <summary>Creates the wave. If isLoop is true, the wave does not count as cleared when its monsters die.</summary>
    public LevelMonsterWaveData(LevelSceneMonsterDatabase database, LevelSceneMonsterWaveDatabase waves, IEnumerable<MonsterInfo> infos,
        bool isLoop, int spawnGlobalId, bool ignoreMonsterClean)
    {
        Delay = waves.SwapDelay;
        condition = waves.swapOp;
        foreach (var info in infos)
        {
            if (LevelMonsterData.Create(info) is not { } monster)
                continue;
            monster.m_SpawnId = spawnGlobalId;
            monster.MonsterCreateType = database.MonsterType;
            monster.SetLoop(isLoop);
            monster.SetIgnoreMonsterClean(ignoreMonsterClean);
            monsters.Add(monster);
            monsterQueue.Enqueue(monster);
        }
    }

    private static int Now => BTimerManager.Instance.BTime;

    public void Enter() => (timeNode, delayTimeNode) = (Now, 0);

    /// <summary>
    /// Fills the list with the monsters that must spawn now, and returns the status of the wave. If <c>isTimelyCreateMonster</c> is true, a wave can be
    /// finished while some of its monsters are still alive.
    /// </summary>
    public LevelMonsterWaveStatus GetMonsters(List<LevelMonsterData> values, bool isTimelyCreateMonster)
    {
        values.Clear();
        if (Now - timeNode < Delay)
            return LevelMonsterWaveStatus.None;
        switch (condition.conditionType)
        {
            case LevelSceneMonsterWaveSwapConditionType.None:
                return DequeueMonsters(values, monsterQueue.Count);
            case LevelSceneMonsterWaveSwapConditionType.WaveClean:
                bool isWaiting = monsterQueue.Count == 0 && !isTimelyCreateMonster && monsters.Exists(static monster => !monster.IsWaveClean);
                return isWaiting ? LevelMonsterWaveStatus.None : DequeueMonsters(values, monsterQueue.Count);
            case LevelSceneMonsterWaveSwapConditionType.Timmer:
                return DequeueNextMonsterIfDue(values);
            default:
                GameLog.LogError("waves does not recognize other condition types:" + condition.conditionType);
                return LevelMonsterWaveStatus.None;
        }
    }

    /// <summary>Returns all monsters of the wave. For a timed wave, returns only the next monster and moves that monster to the end of the queue.</summary>
    public List<LevelMonsterData> GetWillCreateMonsters()
    {
        var upcoming = new List<LevelMonsterData>();
        switch (condition.conditionType)
        {
            case LevelSceneMonsterWaveSwapConditionType.None or LevelSceneMonsterWaveSwapConditionType.WaveClean:
                upcoming.AddRange(monsters);
                upcoming.Reverse();
                break;
            case LevelSceneMonsterWaveSwapConditionType.Timmer when monsterQueue.TryDequeue(out var first):
                upcoming.Add(first);
                monsterQueue.Enqueue(first); // the monster now spawns last
                break;
        }
        return upcoming;
    }

    /// <summary>
    /// Returns whether all hostile monsters are dead and their death animations have ended. Monsters that have not spawned yet count as alive.
    /// </summary>
    public bool IsAllDead() => !monsters.Exists(static monster => monster.IsEnemy && !monster.IsWaveClean);

    public bool IsAllDeadRightNow() => !monsters.Exists(static monster => monster.IsEnemy && !monster.isDead);
    public bool HasMonster(int monsterId) => monsters.Exists(monster => monster.config.id == monsterId);
    public List<LevelMonsterData> GetAllMonsterInfo() => monsters;

    /// <summary>Unused. Resets all monsters, so that the wave can spawn again.</summary>
    public void HangupMove()
    {
        monsterQueue.Clear();
        foreach (var monster in monsters)
        {
            monster.Reset();
            monsterQueue.Enqueue(monster);
        }
    }

    public void Dispose()
    {
        monsterQueue.Clear();
        monsters.Clear();
    }

    private LevelMonsterWaveStatus DequeueNextMonsterIfDue(List<LevelMonsterData> values)
    {
        if (monsterQueue.Count == 0)
            return LevelMonsterWaveStatus.Next;
        if (Now - delayTimeNode < condition.swapParam)
            return LevelMonsterWaveStatus.None;
        delayTimeNode = Now;
        return DequeueMonsters(values, 1);
    }

    private LevelMonsterWaveStatus DequeueMonsters(List<LevelMonsterData> values, int count)
    {
        for (int i = 0; i < count; i++)
            values.Add(monsterQueue.Dequeue());
        return count > 0 ? LevelMonsterWaveStatus.Create : LevelMonsterWaveStatus.Next;
    }
}
