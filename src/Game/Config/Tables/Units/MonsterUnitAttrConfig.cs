using Frameward.Game.Config.Tables.Levels;

namespace Frameward.Game.Config.Tables.Units;

/// <summary>The attributes of a monster at a level, or in a battle level of a difficulty. Several rows share an id.</summary>
public sealed class MonsterUnitAttrConfig
{
    public int id;
    public int level;
    [RefersTo(typeof(UnitAttrConfig))] public int unitAttrId;
    [RefersTo(typeof(UnitAttrConfig))] public int unitAttrIdPvp;
    public int hpNum; // bars of the boss HP display; 0 keeps the monster's
    [RefersTo(typeof(LevelConfig))] public int levelId;
    public int difficulty;
}

/// <summary>The attribute rows of monsters, and the rules that pick one.</summary>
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

    /// <summary>The row that fits a battle level best: by level and difficulty, else by level, else by difficulty, else the first.</summary>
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

    /// <summary>The UnitAttrConfig that a row names for the running battle; 0 = none.</summary>
    public static int GetAttrId(MonsterUnitAttrConfig? row)
    {
        if (row == null)
            return 0;
        return IsPvp ? row.unitAttrIdPvp : row.unitAttrId;
    }
}
