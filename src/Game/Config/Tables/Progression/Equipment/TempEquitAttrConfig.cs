namespace Frameward.Game.Config.Tables.Progression.Equipment;

public partial class TempEquitAttrConfig
{
}

public partial class TempEquitAttrsConfig : ConfigContainer
{
}
