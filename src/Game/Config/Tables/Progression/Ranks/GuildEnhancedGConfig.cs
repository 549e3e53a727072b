namespace Frameward.Game.Config.Tables.Progression.Ranks;

/// <summary>A level of the guild's enhancement.</summary>
public sealed class GuildEnhancedGConfig
{
    public int group;
    public int level;
    public int value; // EquipAttrConfig
}

public partial class GuildEnhancedGsConfig : ConfigContainer
{
}
