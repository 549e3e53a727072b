using Frameward.Game.Config.Tables.Progression.Equipment;

namespace Frameward.Game.Config.Tables.Progression.Ranks;

/// <summary>The bonus that all guild members receive at a certain guild enhancement level.</summary>
public sealed class GuildEnhancedGConfig
{
    public int group;
    public int level;
    [RefersTo(typeof(EquipAttrConfig))] public int value;
}

public sealed class GuildEnhancedGsConfig : MultiKeyTable<GuildEnhancedGConfig>
{
    public override void SetDbHeaders() => DbHeaders = ["group", "level"];

    public GuildEnhancedGConfig? GetData(int id, int level) => Find(id, level);
}
