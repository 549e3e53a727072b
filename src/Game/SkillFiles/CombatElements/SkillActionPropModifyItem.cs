using Frameward.Game.Config;

namespace Frameward.Game.SkillFiles.CombatElements;

/// <summary>Moves the caster. Distances are in metres and speeds in metres per second, unless a comment says otherwise.</summary>
public sealed class SkillActionPropModifyItem() : ISkillActionElement(SkillActionElementType.PropModify, "PropModify")
{
    public PropType propType;
    public int subType; // for LocatePos: TRAJECTORY_POS_TYPE; for TagPos: 0 = to the stored position, 1 = beyond it
    [Metres] public float propValue; // speed or distance
    public float propGrow; // acceleration
    public bool isFixDist; // for LocatePos: moves only by propValue instead of the full distance
    public bool zDistanceNeedAngle; // for ZDistance: the joystick selects the side
    public string? tagPosTarget; // for TagPos: tag of the target position
    public string? tagPosSource; // for TagPos with subType 1: tag of the position from which the direction is calculated
    [TenThousandthMetres] public int tagPosDistance; // distance beyond the target position, in ten-thousandths of a metre
    public int[] tagPosOffset = [0, 0, 0]; // in ten-thousandths of a metre
}

public enum PropType
{
    JumpSpeed = 0,
    SprintSpeed = 1,
    JumpDistance = 2,
    SprintDistance = 3,
    ZDistance = 4,
    LocatePos = 5,
    SkillSummonLocatePos = 6,
    TagPos = 7,
}
