namespace Frameward.Game.Config.Tables.Units;

public partial class UnitAttrLvConfig
{
}

public partial class UnitAttrLvsConfig : ConfigContainer
{
}
