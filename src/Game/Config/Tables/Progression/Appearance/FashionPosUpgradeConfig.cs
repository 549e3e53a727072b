namespace Frameward.Game.Config.Tables.Progression.Appearance;

/// <summary>A badge at a level.</summary>
public sealed class FashionPosUpgradeConfig
{
    public int badgeId;
    public int pos; // badge position
    public int level;
    public int type; // fashion position
    public int score;
    public int basicAttr; // EquipAttrConfig
    public int otherAttr; // EquipRandConfig
}

public partial class FashionPosUpgradesConfig : ConfigContainer
{
}
