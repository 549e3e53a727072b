namespace Frameward.Game.Config.Tables.Levels;

public partial class GreedCountConfigConfig
{
}

public partial class GreedCountConfigsConfig : ConfigContainer
{
}
