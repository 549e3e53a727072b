namespace Frameward.Game.Config.Tables.Progression.Appearance;

public partial class FashionSuitConfig
{
    public partial class BasicAttr
    {
    }
    public partial class SuitAttr
    {
    }
}

public partial class FashionSuitsConfig : ConfigContainer
{
}
