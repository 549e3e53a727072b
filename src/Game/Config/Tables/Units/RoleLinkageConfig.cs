namespace Frameward.Game.Config.Tables.Units;

/// <summary>A soul partner that can be linked to a role.</summary>
public sealed class RoleLinkageConfig
{
    public int id;
    public int type;
    public int[]? jobs;
    public int quest;
    public UnitAttr[]? unitAttrs;
    [RefersTo(typeof(MonsterConfig))] public int monster; // MonsterConfig created beside the hero; 0 = none
    public string? model;
    public string? highModel;

    /// <summary>Attribute set of heroes of a job while this is their main partner.</summary>
    public sealed class UnitAttr
    {
        public int job;
        [RefersTo(typeof(UnitAttrConfig))] public int id;
    }
}

/// <summary>The soul partners. Of two rows with one id the first counts.</summary>
public sealed class RoleLinkagesConfig : ListTable<RoleLinkageConfig>
{
    public RoleLinkageConfig? GetPartnerDataById(int id) => Find(id);

    /// <summary>The UnitAttrConfig for heroes of a job whose main partner this is; 0 = none.</summary>
    public int GetRoleUnitAttrIdByIdAndJobId(int id, int jobId)
    {
        foreach (var unitAttr in GetPartnerDataById(id)?.unitAttrs ?? [])
            if (unitAttr.job == jobId)
                return unitAttr.id;
        return 0;
    }
}
