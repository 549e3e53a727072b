namespace Frameward.Game.Config.Tables.Progression.Equipment;

public partial class EquipRandConfig
{
    public partial class AddLevel
    {
    }
    public partial class ChangeSkill
    {
    }
    public partial class EquipGrowthAdd
    {
    }
    public partial class HolyAttr
    {
    }
}

public partial class EquipRandsConfig : ConfigContainer
{
}
