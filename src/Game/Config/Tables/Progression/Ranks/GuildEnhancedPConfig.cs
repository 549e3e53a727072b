namespace Frameward.Game.Config.Tables.Progression.Ranks;

/// <summary>A level of a player's own guild enhancement.</summary>
public sealed class GuildEnhancedPConfig
{
    public int group;
    public int level;
    public int value; // EquipAttrConfig
}

public partial class GuildEnhancedPsConfig : ConfigContainer
{
}
