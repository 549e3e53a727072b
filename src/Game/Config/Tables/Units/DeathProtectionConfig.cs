namespace Frameward.Game.Config.Tables.Units;

public partial class DeathProtectionConfig
{
}

public partial class DeathProtectionsConfig : ConfigContainer
{
}
