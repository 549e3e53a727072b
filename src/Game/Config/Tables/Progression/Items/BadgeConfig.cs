namespace Frameward.Game.Config.Tables.Progression.Items;

public partial class BadgeConfig
{
}

public partial class BadgesConfig : ConfigContainer
{
}
