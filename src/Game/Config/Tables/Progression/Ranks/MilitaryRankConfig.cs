namespace Frameward.Game.Config.Tables.Progression.Ranks;

public partial class MilitaryRankConfig
{
}

public partial class MilitaryRanksConfig : ConfigContainer
{
}
