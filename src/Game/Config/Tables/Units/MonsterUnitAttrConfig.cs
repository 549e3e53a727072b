namespace Frameward.Game.Config.Tables.Units;

public partial class MonsterUnitAttrConfig
{
}

public partial class MonsterUnitAttrsConfig : ConfigContainer
{
}
