namespace Frameward.Game.Config.Tables.Progression.Ranks;

public partial class RankSystemConfig
{
}

public partial class RankSystemsConfig : ConfigContainer
{
}
