using Frameward.Game.Config.Tables.Levels;

namespace Frameward.Game.Config.Tables.Units;

/// <summary>
/// The attributes of a monster for the given battle level (<c>levelId</c>) and difficulty. Summons and training monsters use the row that matches their own
/// <c>level</c> instead.
/// </summary>
public sealed class MonsterUnitAttrConfig
{
    public int id;
    public int level;
    [RefersTo(typeof(UnitAttrConfig))] public int unitAttrId;
    [RefersTo(typeof(UnitAttrConfig))] public int unitAttrIdPvp;
    public int hpNum; // number of layers in the boss health bar; 0 = MonsterConfig.hpNum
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
    /// Returns the row that best matches the given level and difficulty. The level takes priority. If nothing matches, returns the first row.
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

    /// <summary>Returns the UnitAttrConfig id for the current battle, or 0 if the row is null.</summary>
    public static int GetAttrId(MonsterUnitAttrConfig? row)
    {
        if (row == null)
            return 0;
        return IsPvp ? row.unitAttrIdPvp : row.unitAttrId;
    }
}
