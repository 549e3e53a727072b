namespace Frameward.Game.Config.Tables.Progression.Equipment;

public partial class EquipRefineConfig
{
    public partial class Armor
    {
    }
    public partial class Weapon
    {
    }
}

public partial class EquipRefinesConfig : ConfigContainer
{
}
