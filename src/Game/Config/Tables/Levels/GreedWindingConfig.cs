namespace Frameward.Game.Config.Tables.Levels;

public partial class GreedWindingConfig
{
}

public partial class GreedWindingsConfig : ConfigContainer
{
}
