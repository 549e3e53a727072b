namespace Frameward.Game.Config.Tables.Units;

public partial class UnitAttrConfig
{
}

public partial class UnitAttrsConfig : ConfigContainer
{
}
