using Frameward.Game.Config.Tables.Levels;

namespace Frameward.Game.Config.Tables.Units;

/// <summary>The attributes of a monster, either by monster level or by battle level and difficulty. Several rows have the same id.</summary>
public sealed class MonsterUnitAttrConfig
{
    public int id;
    public int level;
    [RefersTo(typeof(UnitAttrConfig))] public int unitAttrId;
    [RefersTo(typeof(UnitAttrConfig))] public int unitAttrIdPvp;
    public int hpNum; // number of health bars in the boss display; 0 = as in MonsterConfig
    [RefersTo(typeof(LevelConfig))] public int levelId;
    public int difficulty;
}

/// <summary>The table of monster attributes.</summary>
public sealed class MonsterUnitAttrsConfig : GroupedTable<MonsterUnitAttrConfig>
{
    public override void SetDbHeaders() => DbHeaders = ["id", "difficulty", "levelId"];

    public MonsterUnitAttrConfig? GetUnitAttrId(int id, int level)
    {
        foreach (var row in GetList(id) ?? [])
            if (row.level == level)
                return row;
        return null;
    }

    /// <summary>
    /// Returns the row that matches a battle level best. Prefers a match of level and difficulty, then of the level, then of the difficulty, and
    /// otherwise returns the first row.
    /// </summary>
    public MonsterUnitAttrConfig? GetUnitAttrIdWithLevelInfo(int id, int levelId, int difficulty)
    {
        MonsterUnitAttrConfig? best = null;
        int bestFit = -1;
        foreach (var row in GetList(id) ?? [])
        {
            int fit = (row.levelId == levelId ? 2 : 0) + (row.difficulty == difficulty ? 1 : 0);
            if (fit > bestFit)
                (best, bestFit) = (row, fit);
        }
        return best;
    }

    /// <summary>Returns the UnitAttrConfig id of a row for the running battle, or 0.</summary>
    public static int GetAttrId(MonsterUnitAttrConfig? row)
    {
        if (row == null)
            return 0;
        return IsPvp ? row.unitAttrIdPvp : row.unitAttrId;
    }
}
