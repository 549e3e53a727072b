namespace Frameward.Game.Config.Tables.Progression.Equipment;

public partial class EquipAttrConfig
{
    public partial class AttrProperty
    {
    }
}

public partial class EquipAttrsConfig : ConfigContainer
{
}
