namespace Frameward.Game.Config.Tables.Progression.Equipment;

public partial class EquipSympathizeConfig
{
}

public partial class EquipSympathizesConfig : ConfigContainer
{
}
