namespace Frameward.Game.Config.Tables.Units;

public partial class UnitCreaterConfig
{
    public partial class Rect
    {
    }
}

public partial class UnitCreatersConfig : ConfigContainer
{
}
