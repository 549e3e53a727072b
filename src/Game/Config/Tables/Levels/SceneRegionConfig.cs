namespace Frameward.Game.Config.Tables.Levels;

public partial class SceneRegionConfig
{
    public partial class EnterEffect
    {
    }
    public partial class InEffect
    {
    }
    public partial class OutEffect
    {
    }
    public partial class TranferEffect
    {
    }
}

public partial class SceneRegionsConfig : ConfigContainer
{
}
