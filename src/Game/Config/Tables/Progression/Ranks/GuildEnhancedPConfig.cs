using Frameward.Game.Config.Tables.Progression.Equipment;

namespace Frameward.Game.Config.Tables.Progression.Ranks;

/// <summary>The bonuses that a guild member receives at a given personal enhancement level.</summary>
public sealed class GuildEnhancedPConfig
{
    public int group;
    public int level;
    [RefersTo(typeof(EquipAttrConfig))] public int value;
}

public sealed class GuildEnhancedPsConfig : MultiKeyTable<GuildEnhancedPConfig>
{
    public override void SetDbHeaders() => DbHeaders = ["group", "level"];

    public GuildEnhancedPConfig? GetData(int id, int level) => Find(id, level);
}
