namespace Frameward.Game.Config.Tables.Progression.Items;

public partial class MysteryRaidItemConfig
{
    public partial class PowerAttr
    {
    }
}

public partial class MysteryRaidItemsConfig : ConfigContainer
{
}
