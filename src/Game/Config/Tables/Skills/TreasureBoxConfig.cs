namespace Frameward.Game.Config.Tables.Skills;

public partial class TreasureBoxConfig
{
}

public partial class TreasureBoxsConfig : ConfigContainer
{
}
