using Frameward.Game.Config;

namespace Frameward.Game.SkillFiles.CombatElements;

/// <summary>Moves the caster.</summary>
/// <remarks>Distances are in metres and speeds in metres per second, unless stated otherwise.</remarks>
public sealed class SkillActionPropModifyItem() : ISkillActionElement(SkillActionElementType.PropModify, "PropModify")
{
    /// <summary>The kind of movement.</summary>
    public PropType propType;
    /// <summary>
    /// For LocatePos: the enemy. 6 = nearest, 7 = farthest, 8 = random, 9 = highest HP, 10 = lowest HP. For TagPos: 0 = to the saved position, 1 = beyond it.
    /// </summary>
    [RequiredValue(WhenField = nameof(propType), WhenValue = PropType.LocatePos)]
    public int subType;
    /// <summary>The distance, or the speed per second.</summary>
    [Metres]
    public float propValue;
    /// <summary>For speeds: the acceleration per second.</summary>
    public float propGrow;
    public bool isFixDist; // for LocatePos: moves only by propValue instead of the full distance
    public bool zDistanceNeedAngle; // for ZDistance: the joystick selects the side
    /// <summary>For TagPos: the tag of the saved position.</summary>
    [RequiredValue(WhenField = nameof(propType), WhenValue = PropType.TagPos)]
    public string? tagPosTarget;
    public string? tagPosSource; // for TagPos with subType 1: tag of the position from which the direction is calculated
    [TenThousandthsOfAMetre] public int tagPosDistance; // distance beyond the target position, in ten-thousandths of a metre
    public int[] tagPosOffset = [0, 0, 0]; // in ten-thousandths of a metre
}

public enum PropType
{
    /// <summary>Has no effect. Use JumpDistance instead.</summary>
    JumpSpeed = 0,
    /// <summary>Moves the caster forward at a speed of propValue.</summary>
    SprintSpeed = 1,
    /// <summary>Lifts the caster by propValue. When the element ends, the caster falls.</summary>
    JumpDistance = 2,
    /// <summary>Moves the caster forward by propValue.</summary>
    SprintDistance = 3,
    /// <summary>Moves the caster sideways by propValue.</summary>
    ZDistance = 4,
    /// <summary>Moves the caster to an enemy.</summary>
    LocatePos = 5,
    /// <summary>Moves the caster to the position where it last summoned an entity.</summary>
    SkillSummonLocatePos = 6,
    /// <summary>Moves the caster to a position that the skill has saved under a tag.</summary>
    TagPos = 7,
}
