namespace Frameward.Game.Config.Tables.Progression.Equipment;

/// <summary>The limit of an extracted attribute.</summary>
public sealed class EquipAttrMainAttrMaxConfig
{
    public int mainType;
    public int subType;
    public int numType;
    public float max;
    public float ratio; // 0 = none
}

public partial class EquipAttrMainAttrMaxsConfig : ConfigContainer
{
}
