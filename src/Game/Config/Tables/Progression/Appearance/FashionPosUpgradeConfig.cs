namespace Frameward.Game.Config.Tables.Progression.Appearance;

public partial class FashionPosUpgradeConfig
{
}

public partial class FashionPosUpgradesConfig : ConfigContainer
{
}
