namespace Frameward.Game.Config.Tables.Progression.Equipment;

public partial class EquipWashingConfig
{
}

public partial class EquipWashingsConfig : ConfigContainer
{
}
