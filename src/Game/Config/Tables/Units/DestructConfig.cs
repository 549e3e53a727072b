namespace Frameward.Game.Config.Tables.Units;

public partial class DestructConfig
{
    public partial class IdleState
    {
    }
}

public partial class DestructsConfig : ConfigContainer
{
}
