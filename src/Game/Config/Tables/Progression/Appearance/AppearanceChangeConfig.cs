namespace Frameward.Game.Config.Tables.Progression.Appearance;

public partial class AppearanceChangeConfig
{
    public partial class AniDelayMs
    {
    }
    public partial class Attr
    {
    }
    public partial class BasicAttr
    {
    }
    public partial class EffOffset
    {
    }
    public partial class EffRotation
    {
    }
    public partial class ManEffect
    {
    }
    public partial class ManLowModelAni
    {
    }
    public partial class WomanEffect
    {
    }
    public partial class WomanLowModelAni
    {
    }
}

public partial class AppearanceChangesConfig : ConfigContainer
{
}
