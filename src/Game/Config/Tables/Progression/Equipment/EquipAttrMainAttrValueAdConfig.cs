namespace Frameward.Game.Config.Tables.Progression.Equipment;

/// <summary>The growth of an intensified attribute above <c>max</c>.</summary>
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
