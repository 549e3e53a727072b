namespace Frameward.Game.Config.Tables.Progression.Items;

public partial class ItemConfig
{
    public partial class DropModelOffset
    {
    }
    public partial class DropModelRotateOffset
    {
    }
    public partial class DropModelRotation
    {
    }
    public partial class DropModelscale
    {
    }
    public partial class InspireAttr
    {
    }
    public partial class OracleInspireAttr
    {
    }
}

public partial class ItemsConfig : ConfigContainer
{
}
