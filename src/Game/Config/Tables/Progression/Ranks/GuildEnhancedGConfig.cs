using Frameward.Game.Config.Tables.Progression.Equipment;

namespace Frameward.Game.Config.Tables.Progression.Ranks;

/// <summary>A level of the guild's shared enhancement.</summary>
public sealed class GuildEnhancedGConfig
{
    public int group;
    public int level;
    [RefersTo(typeof(EquipAttrConfig))] public int value;
}

public sealed class GuildEnhancedGsConfig : ListTable<GuildEnhancedGConfig>
{
    public override void SetDbHeaders() => DbHeaders = ["group", "level"];

    public GuildEnhancedGConfig? GetData(int id, int level) => Find(id, level);
}
