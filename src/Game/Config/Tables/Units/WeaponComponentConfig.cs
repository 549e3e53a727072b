namespace Frameward.Game.Config.Tables.Units;

public partial class WeaponComponentConfig
{
    public partial class Condition
    {
    }
}

public partial class WeaponComponentsConfig : ConfigContainer
{
}
