namespace Frameward.Game.Config.Tables.Progression.Equipment;

public partial class EquipSuitConfig
{
    public partial class Attr
    {
    }
}

public partial class EquipSuitsConfig : ConfigContainer
{
}
