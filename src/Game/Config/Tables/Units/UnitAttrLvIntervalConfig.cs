namespace Frameward.Game.Config.Tables.Units;

public partial class UnitAttrLvIntervalConfig
{
    public partial class Interval
    {
    }
}

public partial class UnitAttrLvIntervalsConfig : ConfigContainer
{
}
