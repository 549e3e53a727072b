namespace Frameward.Game.Config.Tables.Units;

/// <summary>What one attribute is: rate or whole number, what it derives from, what it resists, how modes discount it.</summary>
public sealed class AttributeListingConfig
{
    public int id; // BATTLE_ATTR_TYPE
    public int subId; // member of that type
    public bool isRate; // its value keeps its fraction
    public bool isNegative; // its value may fall below 0
    public Link? link; // attribute that part of the value comes from; takes effect only with linkRanges
    public LinkRange[]? linkRanges;
    public BuffAttr? buffAttr;
    public int[]? buffIds; // buffs whose attribute changes and rate damage it lessens
    public int pvpAttrDiscount; // discounts are factors in thousandths on the overlays: 1000 changes nothing, 0 removes them
    public int pvpAttrUnfair;
    public int towerClimbAttrDiscount;
    public int kingTowerClimbAttrDiscount;
    public int SpeedContestJobAttrDiscount;
    public int[]? commDiscounts; // by the index that BattleGlobalConfig.commDiscounts gives a level type

    public sealed class Link
    {
        public int mainType;
        public int subType;
    }

    /// <summary>A band of source points and what each of them adds.</summary>
    public sealed class LinkRange
    {
        public float value;
        public int threshold; // upper end of the band in source points; 0 = open
    }

    /// <summary>A kind of buff that the attribute resists.</summary>
    public sealed class BuffAttr
    {
        public int type; // BUFF_DEFATTR_TYPE
        public int value; // BUFF_TYPE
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
