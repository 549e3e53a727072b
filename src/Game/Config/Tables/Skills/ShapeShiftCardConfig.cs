namespace Frameward.Game.Config.Tables.Skills;

public partial class ShapeShiftCardConfig
{
    public partial class Prop
    {
    }
    public partial class ShakeIn
    {
    }
    public partial class ShakeOut
    {
    }
}

public partial class ShapeShiftCardsConfig : ConfigContainer
{
}
