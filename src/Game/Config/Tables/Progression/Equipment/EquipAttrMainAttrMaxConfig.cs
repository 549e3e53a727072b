namespace Frameward.Game.Config.Tables.Progression.Equipment;

/// <summary>Limits the bonus that a hero gets from an attribute extracted from equipment.</summary>
public sealed class EquipAttrMainAttrMaxConfig
{
    public int mainType;
    public int subType;
    public int numType;
    public float max;
    public float ratio; // factor for the extracted value; 0 = no change
}

public sealed class EquipAttrMainAttrMaxsConfig : MultiKeyTable<EquipAttrMainAttrMaxConfig>
{
    public override void SetDbHeaders() => DbHeaders = ["mainType", "subType", "numType"];

    public EquipAttrMainAttrMaxConfig? GetData(int mainType, int subType, int numType) => Find(mainType, subType, numType);
}
