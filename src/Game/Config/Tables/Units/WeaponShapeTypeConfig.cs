namespace Frameward.Game.Config.Tables.Units;

public partial class WeaponShapeTypeConfig
{
}

public partial class WeaponShapeTypesConfig : ConfigContainer
{
}
