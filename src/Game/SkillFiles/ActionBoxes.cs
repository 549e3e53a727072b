using Frameward.Game.Config;
using Frameward.Game.Config.Database;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.SkillFiles;

/// <summary>A box relative to its owner, in metres. x points forward, y up, and z sideways.</summary>
[KnownTypes(typeof(AttackActionBoxItem), typeof(HurtActionBox), typeof(TrajectoryAttackBox))]
public abstract class ActionBoxItem
{
    /// <summary>The centre of the box, relative to the caster or the projectile: x (forward), y (up) and z (sideways).</summary>
    [Metres]
    public float[] Offset = [0, 0, 0];
    /// <summary>The full size of the box along x, y and z.</summary>
    [Metres]
    public float[] Size = [1, 1, 1];
}

/// <summary>An attack hitbox and its hit rules.</summary>
public sealed class AttackActionBoxItem : ActionBoxItem
{
    /// <summary>The BattleEffectConfig id of the hit.</summary>
    [RequiredValue, RefersTo(typeof(BattleEffectConfig))]
    public int EffectID;
    /// <summary>
    /// The duration of the hitstop for the caster and the target, in frames. Only applies if the hit causes a reaction such as hit stun or a knockdown.
    /// </summary>
    public int HaltFrame;
    public bool IsFaceToCaster; // the target turns towards the caster
    /// <summary>Whether the box belongs to the group identified by GroupId. Each unit can be hit only once per timeline by the boxes in a group.</summary>
    public bool IsGroup;
    [RequiresField(nameof(IsGroup))] public int GroupId;
    public bool isHitShake;
    [RequiresField(nameof(isHitShake))] public ShakeData? hitShakeData;
    public AttackBoxTargetType targetType;
    public BattleUnitSortType sortType; // order in which targets are hit; only sorting by distance has an effect
    public bool isSortByTagPos; // distances are measured from the position that the caster stored under sortPosTag
    [RequiresField(nameof(isSortByTagPos))] public string? sortPosTag;
    /// <summary>The maximum number of targets that a damaging hit can affect. 0 = no limit.</summary>
    public int attackNum;
    public bool isSubCheck; // a hit also affects all units within subCheckRange
    [TenThousandthsOfAMetre, RequiresField(nameof(isSubCheck))] public int subCheckRange; // in ten-thousandths of a metre
    public bool isSetTagPos; // stores the position of the first target under tagPos
    [RequiresField(nameof(isSetTagPos))] public string? tagPos;
    public bool isSetGrabTag; // stores the targets under grabTag
    [RequiresField(nameof(isSetGrabTag))] public string? grabTag;
    [RequiresField(nameof(targetType), AttackBoxTargetType.TagList)] public string? attackTag; // for TagList: tag of the stored units that can be hit
    public string? Desc; // only for editors
    public bool isBaseByTag; // the box is placed at the position stored under boxTag
    [RequiresField(nameof(isBaseByTag))] public string? boxTag;
}

/// <summary>The hurtbox of a unit. Attacks that touch this box hit the unit.</summary>
public sealed class HurtActionBox : ActionBoxItem;

/// <summary>The hitbox of a projectile.</summary>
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
    [NoEffect] HpLowToHigh = 5,
    [NoEffect] HpHighToLow = 6,
}
