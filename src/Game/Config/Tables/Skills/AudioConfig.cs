namespace Frameward.Game.Config.Tables.Skills;

public partial class AudioConfig
{
}

public partial class AudiosConfig : ConfigContainer
{
}
