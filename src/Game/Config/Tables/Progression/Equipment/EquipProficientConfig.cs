namespace Frameward.Game.Config.Tables.Progression.Equipment;

public partial class EquipProficientConfig
{
    public partial class AttributeIncome
    {
    }
}

public partial class EquipProficientsConfig : ConfigContainer
{
}
