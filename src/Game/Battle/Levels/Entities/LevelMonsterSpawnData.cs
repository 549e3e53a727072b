using Frameward.Game.LevelFiles;
using Netprotocol;

namespace Frameward.Game.Battle.Levels;

/// <summary>A point of a room at which monsters appear, wave by wave.</summary>
public sealed class LevelMonsterSpawnData : LevelEntityData
{
    // Spreads are drawn in thousandths; positions count in ten-thousandths.
    private const int ThousandthsPerMetre = 1000, PositionUnitsPerThousandth = 10;

    public readonly List<LevelMonsterWaveData> waves = [];
    public readonly SUMERU_MONSTERGROUP_TYPE monsterType;
    public readonly LevelSceneMonsterSwapType birthType;
    public readonly Vec2 randomSize;

    /// <summary>Spreads by a thousandth of its value: 1500 for a circle of 1.5.</summary>
    public readonly float randomRadius;

    /// <summary>The spawn point never ends.</summary>
    public readonly bool isLoop;

    public readonly bool ignoreMonsterClean;
    public readonly bool IsDisabledAIOnCreat;

    /// <summary>Monsters of another spawn point that have taken this one's place.</summary>
    public List<LevelMonsterData>? TempUseCreatePos;

    /// <summary>The spawn point whose place this one borrows for its next monsters.</summary>
    public LevelMonsterSpawnData? TempCreateSpawnPos;

    /// <summary>The first wave begins now, not when the party comes into the room.</summary>
    public LevelMonsterSpawnData(LevelSceneMonsterDatabase database, IList<MonsterGroupInfo> groups, Vec3 offset)
    {
        (GlobalId, ConfigId) = (database.Globalid, database.Resid);
        (monsterType, birthType) = (database.MonsterType, database.SwapType);
        (randomSize, randomRadius) = (new Vec2(database.Rect[0], database.Rect[1]), database.Radius);
        (isLoop, ignoreMonsterClean, IsDisabledAIOnCreat) = (database.UnlimitedWaves, database.IgnoreMonsterClean, database.IsDisabledAIOnCreat);
        InitFromDatabase(database, new Vec3(0, GetFacingAngle(database.FaceType), 0), offset);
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

    /// <summary>No more monsters will come. A place that is lent counts as in use; asking frees it once those monsters are gone.</summary>
    public bool IsEnd
    {
        get
        {
            if (TempUseCreatePos == null)
                return CurrentWave == null && (!isLoop || waves.Count == 0);
            if (TempUseCreatePos.Exists(static monster => monster.IsEnemy && !monster.IsWaveClean))
                return false;
            TempUseCreatePos = null;
            return true;
        }
    }

    private LevelMonsterWaveData? CurrentWave => waveIndex < waves.Count ? waves[waveIndex] : null;

    /// <summary>Fills the list with the monsters that are due. With isTimelyCreateMonster a wave that begins is asked at once.</summary>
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

    /// <summary>Draws a new place with every call.</summary>
    public FVector3 BirthPosition()
    {
        var spread = birthType switch
        {
            LevelSceneMonsterSwapType.CIRCLE_SWAP => BattleRandom.InsideUnitCircle(0, FMath.Float2Int(randomRadius, ThousandthsPerMetre), true),
            LevelSceneMonsterSwapType.RECT_SWAP => new FVector2(GetRandomOffset(randomSize.X), GetRandomOffset(randomSize.Y)),
            _ => default,
        };
        return new FVector3(position) + new FVector3(spread.x * PositionUnitsPerThousandth, 0, spread.y * PositionUnitsPerThousandth);
    }

    /// <summary>The monsters for which it has borrowed a place; null when it has none.</summary>
    public List<LevelMonsterData>? GetWillCreateMonster() => TempCreateSpawnPos == null ? null : CurrentWave?.GetWillCreateMonsters();

    public bool IsAllMonsterDead() => waves.TrueForAll(static wave => wave.IsAllDead());
    public bool IsAllMonsterDeadRightNow() => waves.TrueForAll(static wave => wave.IsAllDeadRightNow());

    /// <summary>Moves along x with its room, and begins again.</summary>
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

    private static float GetFacingAngle(LevelSceneFaceType type)
    {
        // The number decides nothing, but all later draws of the battle come after it.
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
        int half = FMath.Float2Int(length, ThousandthsPerMetre) / 2;
        return BattleRandom.RandomRange(-half, half);
    }
}

/// <summary>What a wave or a spawn point answers when it is asked for monsters.</summary>
public enum LevelMonsterWaveStatus
{
    None = 0,
    Create = 1, // monsters are in the list
    Next = 2, // the wave is over
    End = 3, // the spawn point is over
    Will = 4, // a wave has begun, but gives nothing yet
}
