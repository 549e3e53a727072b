namespace Frameward.Game.Config.Tables.Progression.Equipment;

/// <summary>
/// Defines how much enhancing a piece of equipment increases one of its attributes. If the attribute is above <c>max</c>, <c>valueAdded</c> is added to it.
/// Otherwise, it is multiplied by the global factor mainAttrValueAdded1.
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
