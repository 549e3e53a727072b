using Frameward.Game.Config;
using Frameward.Game.Config.Database;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.SkillFiles;

/// <summary>A box beside its owner, in world units: x ahead of it, y up, z across.</summary>
[Variants(typeof(AttackActionBoxItem), typeof(HurtActionBox), typeof(TrajectoryAttackBox))]
public abstract class ActionBoxItem
{
    [Metres] public float[] Offset = [0, 0, 0]; // from the owner to the centre
    [Metres] public float[] Size = [1, 1, 1]; // full extent
}

/// <summary>A box that hits units, and the rules of its hits.</summary>
public sealed class AttackActionBoxItem : ActionBoxItem
{
    [RequiredValue, RefersTo(typeof(BattleEffectConfig))] public int EffectID;
    public int HaltFrame; // frames for which caster and victim stand still
    public bool IsFaceToCaster; // the victim turns to the caster
    public bool IsGroup; // boxes of one group hit a unit only once
    [RequiresField(nameof(IsGroup))] public int GroupId;
    public bool isHitShake;
    [RequiresField(nameof(isHitShake))] public ShakeData? hitShakeData;
    public AttackBoxTargetType targetType;
    public BattleUnitSortType sortType; // who is hit first; only distances count
    public bool isSortByTagPos; // distances count from the position that the caster noted under sortPosTag
    [RequiresField(nameof(isSortByTagPos))] public string? sortPosTag;
    public int attackNum; // most units hit; 0 = no limit
    public bool isSubCheck; // a hit spreads to all within subCheckRange
    [TenThousandthMetres, RequiresField(nameof(isSubCheck))] public int subCheckRange; // ten-thousandths of a world unit
    public bool isSetTagPos; // the caster notes where the first victim stands, under tagPos
    [RequiresField(nameof(isSetTagPos))] public string? tagPos;
    public bool isSetGrabTag; // the caster notes the victims under grabTag
    [RequiresField(nameof(isSetGrabTag))] public string? grabTag;
    [RequiresField(nameof(targetType), AttackBoxTargetType.TagList)] public string? attackTag; // for TagList: the noted units that can be hit
    public string? Desc; // for editors
    public bool isBaseByTag; // the box lies at the position noted under boxTag
    [RequiresField(nameof(isBaseByTag))] public string? boxTag;
}

/// <summary>The box in which a unit can be hit.</summary>
public sealed class HurtActionBox : ActionBoxItem;

/// <summary>The box in which a projectile hits.</summary>
public sealed class TrajectoryAttackBox : ActionBoxItem;

public enum AttackBoxTargetType
{
    All = 0,
    Hero = 1,
    ExcludeHero = 2,
    TagList = 3,
}

public enum BattleUnitSortType
{
    None = 0,
    PlaneDistanceNearToFar = 1,
    PlaneDistanceFarToNear = 2,
    DistanceNearToFar = 3,
    DistanceFarToNear = 4,
    HpLowToHigh = 5,
    HpHighToLow = 6,
}
