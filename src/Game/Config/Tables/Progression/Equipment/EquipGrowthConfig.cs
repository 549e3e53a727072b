namespace Frameward.Game.Config.Tables.Progression.Equipment;

public partial class EquipGrowthConfig
{
    public partial class RandomAttr
    {
    }
}

public partial class EquipGrowthsConfig : ConfigContainer
{
}
