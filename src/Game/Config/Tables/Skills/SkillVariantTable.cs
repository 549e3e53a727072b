namespace Frameward.Game.Config.Tables.Skills;

/// <summary>A table whose ids can have a row for each skill that uses them, and a row with skill 0 for all others.</summary>
public abstract class SkillVariantTable<TRow> : GroupedTable<TRow> where TRow : class, new()
{
    /// <summary>Returns the <c>skillId</c> of the given row.</summary>
    protected abstract int GetSkillId(TRow row);

    public override void SetDbHeaders() => DbHeaders = ["id", "skillId"];

    /// <summary>The first row for the skill, or the last one for any skill.</summary>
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
