namespace Frameward.Game.Config.Tables.Units;

public partial class RoleLinkageConfig
{
    public partial class UnitAttr
    {
    }
}

public partial class RoleLinkagesConfig : ConfigContainer
{
}
