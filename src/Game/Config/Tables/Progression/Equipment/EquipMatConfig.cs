namespace Frameward.Game.Config.Tables.Progression.Equipment;

public partial class EquipMatConfig
{
    public partial class RimColor
    {
    }
}

public partial class EquipMatsConfig : ConfigContainer
{
}
