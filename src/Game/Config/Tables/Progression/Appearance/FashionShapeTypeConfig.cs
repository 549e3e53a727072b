namespace Frameward.Game.Config.Tables.Progression.Appearance;

public partial class FashionShapeTypeConfig
{
    public partial class SuitChangeIcon
    {
    }
    public partial class SuitChangePerformance
    {
    }
}

public partial class FashionShapeTypesConfig : ConfigContainer
{
}
