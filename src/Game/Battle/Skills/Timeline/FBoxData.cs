using Frameward.Game.Battle.Units;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.SkillFiles;

namespace Frameward.Game.Battle.Skills.Timeline;

/// <summary>A single-frame hitbox and its hit rules.</summary>
/// <param name="hurtType">Which units the hitbox can hit, as configured in its battle effect.</param>
public sealed class FBoxData(AttackActionBoxItem item, EFFECT_TARGET_TYPE hurtType)
{
    public readonly FBoxImp box = SkillActionData.CreateFBoxImp(item.Size, item.Offset);
    public readonly EFFECT_TARGET_TYPE hurtType = hurtType;
    /// <summary>The BattleEffectConfig id of the hit. The hit can deal damage or heal.</summary>
    public readonly int hurtId = item.EffectID;
    public readonly int haltFrame = item.HaltFrame;
    public readonly bool isFaceCaster = item.IsFaceToCaster;
    public readonly bool isGroup = item.IsGroup;
    public readonly int groupId = item.GroupId;
    public readonly bool isHitShake = item.isHitShake;
    public readonly ShakeData? hitShakeData = item.hitShakeData;
    /// <summary>Which units the box can hit: all units, only heroes, only non-heroes, or only units tagged with attackTag.</summary>
    public readonly AttackBoxTargetType targetType = item.targetType;
    /// <summary>
    /// The maximum number of units that the box can damage, or 0 for no limit. The extra nearby units that are hit when isSubCheck is set do not count towards
    /// the limit.
    /// </summary>
    public readonly int attackNum = item.attackNum;
    /// <summary>The order in which the box hits units. Sorting by HP is not supported.</summary>
    public readonly BattleUnitSortType sortType = item.sortType;
    public readonly bool isSubCheck = item.isSubCheck;
    public readonly int subCheckRange = item.subCheckRange;
    /// <summary>The tag of the units that the box can hit. Only used if targetType is TagList.</summary>
    public readonly string? attackTag = item.attackTag;

    /// <summary>The tag under which the caster stores the position of the first unit damaged, or null.</summary>
    public readonly string? tagPos = GetTagIfEnabled(item.isSetTagPos, item.tagPos);

    /// <summary>The tag of the position from which distances are measured when sorting targets. If null, distances are measured from the caster.</summary>
    public readonly string? sortPosTag = GetTagIfEnabled(item.isSortByTagPos, item.sortPosTag);

    /// <summary>The tag that the attack box adds to all units it damages, or null. The skill can then grab the units with this tag.</summary>
    public readonly string? grabTag = GetTagIfEnabled(item.isSetGrabTag, item.grabTag);

    /// <summary>The tag that identifies where the box is placed. If null, the box is placed at the caster.</summary>
    public readonly string? boxTag = GetTagIfEnabled(item.isBaseByTag, item.boxTag);

    private static string? GetTagIfEnabled(bool isOn, string? tag) => isOn && !string.IsNullOrEmpty(tag) ? tag : null;
}

/// <summary>A box in the local space of its owner. The positive x axis points forwards.</summary>
public sealed class FBoxImp(FBox box, int minZ, int maxZ)
{
    /// <summary>Unused. The x and y range of box3.</summary>
    public readonly FBox box = box;
    public readonly FBox3 box3 = new(box, minZ, maxZ);

    /// <summary>Returns the box in world space, enlarged by the caster's attack range attributes.</summary>
    public FBox3 GetWorldAttackBox(BattleActor caster, FVector3 origin, bool facesLeft)
    {
        FFactor faceDis = FFactor.one, forwardRange = FFactor.one, sideRange = FFactor.one;
        caster.UnitData.Attr?.GetAttackBoxAttr(out faceDis, out forwardRange, out sideRange);
        var placed = new FBox3();
        placed.OffsetWithAttrScale(box3, origin.x, origin.y, origin.z, faceDis, forwardRange, sideRange, facesLeft);
        return placed;
    }
}
