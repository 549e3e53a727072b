namespace Frameward.Game.Config.Tables.Progression.Equipment;

public partial class EquipAttrMainAttrConfig
{
    public partial class EquipExtraction
    {
    }
}

public partial class EquipAttrMainAttrsConfig : ConfigContainer
{
}
