namespace Frameward.Game.Config.Tables.Progression.Ranks;

public partial class TitlesConfig
{
}

public partial class TitlessConfig : ConfigContainer
{
}
