namespace Frameward.Game.Config.Tables.Progression.Ranks;

public partial class PeakLevelConfig
{
    public partial class Entry
    {
    }
}

public partial class PeakLevelsConfig : ConfigContainer
{
}
