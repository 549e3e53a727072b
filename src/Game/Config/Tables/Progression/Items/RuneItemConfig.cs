namespace Frameward.Game.Config.Tables.Progression.Items;

public partial class RuneItemConfig
{
}

public partial class RuneItemsConfig : ConfigContainer
{
}
