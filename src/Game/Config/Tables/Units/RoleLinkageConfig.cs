namespace Frameward.Game.Config.Tables.Units;

/// <summary>A soul partner. It can fight alongside a hero, and its attributes can replace the hero's own.</summary>
public sealed class RoleLinkageConfig
{
    public int id;
    public int type;
    public int[]? jobs;
    public int quest;
    public UnitAttr[]? unitAttrs;
    [RefersTo(typeof(MonsterConfig))] public int monster; // MonsterConfig id of the monster that accompanies the hero; 0 = none
    public string? model;
    public string? highModel;

    /// <summary>The attributes that this soul partner gives to heroes of one class in Cindral levels.</summary>
    public sealed class UnitAttr
    {
        public int job;
        [RefersTo(typeof(UnitAttrConfig))] public int id;
    }
}

/// <summary>The table of soul partners. If an id occurs several times, the first row is used.</summary>
public sealed class RoleLinkagesConfig : MultiKeyTable<RoleLinkageConfig>
{
    public RoleLinkageConfig? GetPartnerDataById(int id) => Find(id);

    /// <summary>Returns the UnitAttrConfig id for heroes with the given job and main partner, or 0.</summary>
    public int GetRoleUnitAttrIdByIdAndJobId(int id, int jobId)
    {
        foreach (var unitAttr in GetPartnerDataById(id)?.unitAttrs ?? [])
            if (unitAttr.job == jobId)
                return unitAttr.id;
        return 0;
    }
}
