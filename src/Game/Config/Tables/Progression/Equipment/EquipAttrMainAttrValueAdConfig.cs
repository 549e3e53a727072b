namespace Frameward.Game.Config.Tables.Progression.Equipment;

public partial class EquipAttrMainAttrValueAdConfig
{
}

public partial class EquipAttrMainAttrValueAdsConfig : ConfigContainer
{
}
