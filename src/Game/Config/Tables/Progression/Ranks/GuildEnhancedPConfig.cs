namespace Frameward.Game.Config.Tables.Progression.Ranks;

public partial class GuildEnhancedPConfig
{
}

public partial class GuildEnhancedPsConfig : ConfigContainer
{
}
