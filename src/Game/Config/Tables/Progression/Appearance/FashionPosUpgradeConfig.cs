/*
 * Looks up the score, attribute set and bonus effect of a badge by the combination of badge, badge
 * slot, level and cosmetic slot.
 */
using Frameward.Game.Config.Tables.Progression.Equipment;

namespace Frameward.Game.Config.Tables.Progression.Appearance;

/// <summary>A badge at a certain level.</summary>
public sealed class FashionPosUpgradeConfig
{
    public int badgeId;
    public int pos; // badge slot
    public int level;
    public int type; // cosmetic slot
    public int score;
    [RefersTo(typeof(EquipAttrConfig))] public int basicAttr;
    [RefersTo(typeof(EquipRandConfig))] public int otherAttr;
}

public sealed class FashionPosUpgradesConfig : MultiKeyTable<FashionPosUpgradeConfig>
{
    /// <summary>
    /// Same order as the arguments that GetData passes to Find; all four are ints, so the compiler
    /// would not notice pos and type being swapped.
    /// </summary>
    public override void SetDbHeaders() => DbHeaders = ["badgeId", "pos", "level", "type"];

    public FashionPosUpgradeConfig? GetData(int badgeId, int pos, int level, int type) => Find(badgeId, pos, level, type);
}
