namespace Frameward.Game.Config.Tables.Progression.Equipment;

public partial class EquipGrowthResonanceConfig
{
    public partial class Condition
    {
    }
}

public partial class EquipGrowthResonancesConfig : ConfigContainer
{
}
