namespace Frameward.Game.Config.Tables.Progression.Equipment;

/// <summary>
/// Defines how enhancement increases an equipment attribute. Values up to <c>max</c> are multiplied by a global factor. Higher values get a flat increase of
/// <c>valueAdded</c>.
/// </summary>
public sealed class EquipAttrMainAttrValueAdConfig
{
    public int mainType;
    public int subType;
    public int numType;
    public float max;
    public float valueAdded;
}

public sealed class EquipAttrMainAttrValueAdsConfig : MultiKeyTable<EquipAttrMainAttrValueAdConfig>
{
    public override void SetDbHeaders() => DbHeaders = ["mainType", "subType", "numType"];

    public EquipAttrMainAttrValueAdConfig? GetData(int mainType, int subType, int numType) => Find(mainType, subType, numType);
}
