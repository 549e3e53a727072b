namespace Frameward.Game.Config.Tables.Units;

/// <summary>A soul partner that can be linked to a role.</summary>
public sealed class RoleLinkageConfig
{
    public int id;
    public int type;
    public int[]? jobs;
    public int quest;
    public UnitAttr[]? unitAttrs;
    public int monster; // MonsterConfig created beside the hero; 0 = none
    public string? model;
    public string? highModel;

    /// <summary>Attribute set of heroes of a job while this is their main partner.</summary>
    public sealed class UnitAttr
    {
        public int job;
        public int id; // UnitAttrConfig
    }
}

public partial class RoleLinkagesConfig : ConfigContainer
{
}
