namespace Frameward.Game.Config.Tables.Units;

public partial class SignConfig
{
}

public partial class SignsConfig : ConfigContainer
{
}
