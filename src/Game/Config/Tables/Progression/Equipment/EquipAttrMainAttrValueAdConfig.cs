namespace Frameward.Game.Config.Tables.Progression.Equipment;

/// <summary>How an intensified attribute grows once it is above <c>max</c>.</summary>
public sealed class EquipAttrMainAttrValueAdConfig
{
    public int mainType;
    public int subType;
    public int numType;
    public float max;
    public float valueAdded;
}

public partial class EquipAttrMainAttrValueAdsConfig : ConfigContainer
{
}
