namespace Frameward.Game.Config.Tables.Progression.Appearance;

public partial class FashionPosConfig
{
    public partial class Type
    {
    }
    public partial class Unlock
    {
    }
}

public partial class FashionPossConfig : ConfigContainer
{
}
