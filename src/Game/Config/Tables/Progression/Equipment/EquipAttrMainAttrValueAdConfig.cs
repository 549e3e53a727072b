namespace Frameward.Game.Config.Tables.Progression.Equipment;

/// <summary>The flat bonus for intensifying an attribute whose value is above <c>max</c>. Lower values are multiplied instead.</summary>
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
