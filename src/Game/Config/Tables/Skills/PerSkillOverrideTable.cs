namespace Frameward.Game.Config.Tables.Skills;

/// <summary>A table in which rows for individual skills override the general row with the same id. General rows have the skill id 0.</summary>
public abstract class PerSkillOverrideTable<TRow> : GroupedTable<TRow> where TRow : class, new()
{
    /// <summary>Returns the <c>skillId</c> of the given row.</summary>
    protected abstract int GetSkillId(TRow row);

    public override string[] UniqueColumns => DbHeaders;

    public override void SetDbHeaders() => DbHeaders = ["id", "skillId"];

    /// <summary>
    /// Returns the row for the given skill, or the default row (skill id 0) if the skill has no row of its own. Returns null if neither exists.
    /// </summary>
    public TRow? GetData(int id, int skillId)
    {
        if (GetList(id) is not { } rows)
            return null;
        TRow? general = null;
        foreach (var row in rows)
        {
            int skill = GetSkillId(row);
            if (skill == skillId)
                return row;
            if (skill == 0)
                general = row;
        }
        return general;
    }
}
