namespace Frameward.Game.Config.Tables.Progression.Equipment;

public partial class EquipUpgradeConfig
{
}

public partial class EquipUpgradesConfig : ConfigContainer
{
}
