namespace Frameward.Game.Config.Tables.Progression.Appearance;

public partial class AppearanceComponentConfig
{
    public partial class Attr
    {
    }
    public partial class BasicAttr
    {
    }
}

public partial class AppearanceComponentsConfig : ConfigContainer
{
}
