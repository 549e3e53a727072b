namespace Frameward.Game.Config.Tables.Skills;

public partial class SummonConfig
{
    public partial class BirthEffect
    {
    }
    public partial class OwnerAttrRate
    {
    }
    public partial class OwnerAttrRatePvp
    {
    }
}

public partial class SummonsConfig : ConfigContainer
{
}
