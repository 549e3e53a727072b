namespace Frameward.Game.Config.Tables.Progression.Equipment;

public partial class EquipAttrMainAttrMaxConfig
{
}

public partial class EquipAttrMainAttrMaxsConfig : ConfigContainer
{
}
