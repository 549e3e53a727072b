namespace Frameward.Game.Config.Tables.Progression.Ranks;

public partial class GuildEnhancedGConfig
{
}

public partial class GuildEnhancedGsConfig : ConfigContainer
{
}
