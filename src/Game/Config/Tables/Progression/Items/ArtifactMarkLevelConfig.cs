namespace Frameward.Game.Config.Tables.Progression.Items;

public partial class ArtifactMarkLevelConfig
{
    public partial class Equity
    {
    }
    public partial class EquityCondition
    {
    }
}

public partial class ArtifactMarkLevelsConfig : ConfigContainer
{
}
