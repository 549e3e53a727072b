namespace Frameward.Game.Config.Tables.Progression.Pets;

public partial class PetEquipConfig
{
    public partial class Effect
    {
    }
}

public partial class PetEquipsConfig : ConfigContainer
{
}
