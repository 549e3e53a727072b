namespace Frameward.Game.Config.Tables.Progression.Pets;

public partial class PetConfig
{
    public partial class Effect
    {
    }
}

public partial class PetsConfig : ConfigContainer
{
}
