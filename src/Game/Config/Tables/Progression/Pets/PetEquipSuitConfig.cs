namespace Frameward.Game.Config.Tables.Progression.Pets;

public partial class PetEquipSuitConfig
{
    public partial class Attr
    {
    }
}

public partial class PetEquipSuitsConfig : ConfigContainer
{
}
