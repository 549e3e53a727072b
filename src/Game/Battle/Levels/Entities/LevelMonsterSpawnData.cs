using Frameward.Game.Battle.Flow;
using Frameward.Game.LevelFiles;
using Netprotocol;

namespace Frameward.Game.Battle.Levels;

/// <summary>A monster spawn point in a room. Monsters spawn in one or more waves.</summary>
public sealed class LevelMonsterSpawnData : LevelEntityData
{
    // Random offsets are generated in thousandths of a world unit, and positions are stored in ten-thousandths.
    private const int ThousandthsPerUnit = 1000, PositionUnitsPerMillimetre = 10;

    public readonly List<LevelMonsterWaveData> waves = [];
    public readonly SUMERU_MONSTERGROUP_TYPE monsterType;
    public readonly LevelSceneMonsterSwapType birthType;
    public readonly Vec2 randomSize;

    /// <summary>The radius of a circular spawn area, in millimetres.</summary>
    public readonly float randomRadius;

    /// <summary>If true, the spawn point never counts as finished, even after its last wave. The waves do not repeat.</summary>
    public readonly bool isLoop;

    public readonly bool ignoreMonsterClean;
    public readonly bool IsDisabledAIOnCreat;

    /// <summary>Monsters that belong to another spawn point but spawn at this one, or null if there are none.</summary>
    public List<LevelMonsterData>? TempUseCreatePos;

    /// <summary>The spawn point to use for the next monsters instead of this one, or null.</summary>
    public LevelMonsterSpawnData? TempCreateSpawnPos;

    /// <summary>Creates the spawn point and starts the countdown to its first wave.</summary>
    public LevelMonsterSpawnData(LevelSceneMonsterDatabase database, IList<MonsterGroupInfo> groups, Vec3 offset)
    {
        (GlobalId, ConfigId) = (database.Globalid, database.Resid);
        (monsterType, birthType) = (database.MonsterType, database.SwapType);
        (randomSize, randomRadius) = (new Vec2(database.Rect[0], database.Rect[1]), database.Radius);
        (isLoop, ignoreMonsterClean, IsDisabledAIOnCreat) = (database.UnlimitedWaves, database.IgnoreMonsterClean, database.IsDisabledAIOnCreat);
        InitFromSceneData(database, new Vec3(0, PickFacingAngle(database.FaceType), 0), offset);
        if (groups.Count != database.Waves.Count)
        {
            GameLog.LogError("server waves config do not match client waves config with entityId:" + GlobalId);
            return;
        }
        for (int i = 0; i < groups.Count; i++)
            waves.Add(new LevelMonsterWaveData(database, database.Waves[i], groups[i].MonsterList, isLoop, GlobalId, ignoreMonsterClean));
        CurrentWave?.Enter();
    }

    public int waveIndex { get; private set; }

    /// <summary>Whether all waves of this spawn point have ended.</summary>
    public bool IsEnd
    {
        get
        {
            if (TempUseCreatePos == null)
                return CurrentWave == null && (!isLoop || waves.Count == 0);
            // If another spawn point has placed its monsters here, wait until the hostile ones are dead.
            if (TempUseCreatePos.Exists(static monster => monster.IsEnemy && !monster.IsWaveClean))
                return false;
            TempUseCreatePos = null;
            return true;
        }
    }

    private LevelMonsterWaveData? CurrentWave => waveIndex < waves.Count ? waves[waveIndex] : null;

    /// <summary>
    /// Fills the list with the monsters that must spawn now. <c>isTimelyCreateMonster</c> allows the next wave to start before all current monsters are dead.
    /// </summary>
    public LevelMonsterWaveStatus GetNextMonsters(List<LevelMonsterData> monsters, bool isTimelyCreateMonster)
    {
        monsters.Clear();
        if (IsEnd)
            return LevelMonsterWaveStatus.End;
        if (CurrentWave is not { } wave)
            return isLoop ? LevelMonsterWaveStatus.None : LevelMonsterWaveStatus.End;
        var status = wave.GetMonsters(monsters, isTimelyCreateMonster);
        if (status != LevelMonsterWaveStatus.Next)
            return status;

        waveIndex++;
        CurrentWave?.Enter();
        if (CurrentWave == null || !isTimelyCreateMonster)
            return LevelMonsterWaveStatus.Next;
        status = CurrentWave.GetMonsters(monsters, false);
        return monsters.Count > 0 ? status : LevelMonsterWaveStatus.Will;
    }

    /// <summary>Returns a random position in the spawn area. If heroes can reach the centre of the area, they can also reach this position.</summary>
    public FVector3 BirthPosition()
    {
        var centre = new FVector3(position);
        var spread = birthType switch
        {
            LevelSceneMonsterSwapType.CIRCLE_SWAP => BattleRandom.InsideUnitCircle(0, FMath.Float2Int(randomRadius, ThousandthsPerUnit), true),
            LevelSceneMonsterSwapType.RECT_SWAP => new FVector2(GetRandomOffset(randomSize.X), GetRandomOffset(randomSize.Y)),
            _ => default,
        };
        var place = centre + new FVector3(spread.x * PositionUnitsPerMillimetre, 0, spread.y * PositionUnitsPerMillimetre);
        return BattleMain.Instance.BattleScene!.FindFreePosition(place, centre);
    }

    /// <summary>
    /// Returns the next monsters in the spawn queue, or null if TempCreateSpawnPos is null. Not a pure getter: in a timed wave, each call rotates the queue.
    /// </summary>
    public List<LevelMonsterData>? GetWillCreateMonster() => TempCreateSpawnPos == null ? null : CurrentWave?.GetWillCreateMonsters();

    /// <summary>Returns whether the hostile monsters of all waves are dead and their death animations have ended.</summary>
    public bool IsAllMonsterDead() => waves.TrueForAll(static wave => wave.IsAllDead());
    /// <summary>Returns whether the hostile monsters of all waves are dead. Monsters whose death animation is still playing count as dead.</summary>
    public bool IsAllMonsterDeadRightNow() => waves.TrueForAll(static wave => wave.IsAllDeadRightNow());

    /// <summary>Unused. Shifts the spawn point along the x axis, and restarts its waves.</summary>
    public void HangupMove(int offset)
    {
        position += new Vec3(offset, 0, 0);
        waveIndex = 0;
        foreach (var wave in waves)
            wave.HangupMove();
    }

    public void Dispose()
    {
        foreach (var wave in waves)
            wave.Dispose();
        waves.Clear();
    }

    private static float PickFacingAngle(LevelSceneFaceType type)
    {
        // LevelSceneFaceType.Random always yields angle 0. Draw a random number anyway, to keep the battle's random sequence unchanged.
        if (type == LevelSceneFaceType.Random)
            BattleRandom.Random(1);
        return type switch
        {
            LevelSceneFaceType.Right => 90,
            LevelSceneFaceType.Left => -90,
            _ => 0,
        };
    }

    private static int GetRandomOffset(float length)
    {
        int half = FMath.Float2Int(length, ThousandthsPerUnit) / 2;
        return BattleRandom.RandomRange(-half, half);
    }
}

/// <summary>The result of requesting the next monsters from a wave or spawn point.</summary>
public enum LevelMonsterWaveStatus
{
    None = 0,
    Create = 1, // the list contains monsters to spawn
    Next = 2, // the wave has ended
    End = 3, // the spawn point has ended
    Will = 4, // the next wave has started, but none of its monsters are due yet
}
