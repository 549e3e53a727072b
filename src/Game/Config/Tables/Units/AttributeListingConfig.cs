namespace Frameward.Game.Config.Tables.Units;

public partial class AttributeListingConfig
{
    public partial class BuffAttr
    {
    }
    public partial class Link
    {
    }
    public partial class LinkRange
    {
    }
}

public partial class AttributeListingsConfig : ConfigContainer
{
}

public enum AttrDiscountType
{
    None = 0,
    PvpFair = 1,
    PvpNoFair = 2,
}
