namespace Frameward.Game.Config.Tables.Progression.Equipment;

/// <summary>
/// The amount that is added to an equipment attribute above <c>max</c> when it is enhanced. Lower attributes are multiplied by a factor instead.
/// </summary>
public sealed class EquipAttrMainAttrValueAdConfig
{
    public int mainType;
    public int subType;
    public int numType;
    public float max;
    public float valueAdded;
}

public sealed class EquipAttrMainAttrValueAdsConfig : ListTable<EquipAttrMainAttrValueAdConfig>
{
    public override void SetDbHeaders() => DbHeaders = ["mainType", "subType", "numType"];

    public EquipAttrMainAttrValueAdConfig? GetData(int mainType, int subType, int numType) => Find(mainType, subType, numType);
}
