namespace Frameward.Game.Config.Tables.Progression.Pets;

public partial class PetLevelConfig
{
}

public partial class PetLevelsConfig : ConfigContainer
{
}
