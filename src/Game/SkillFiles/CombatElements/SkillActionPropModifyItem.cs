using Frameward.Game.Config;

namespace Frameward.Game.SkillFiles.CombatElements;

/// <summary>Moves the caster. Speeds a second, distances in world units unless said otherwise.</summary>
public sealed class SkillActionPropModifyItem() : ISkillActionElement(SkillActionElementType.PropModify, "PropModify")
{
    public PropType propType;
    public int subType; // LocatePos: TRAJECTORY_POS_TYPE; TagPos: 0 = to the noted position, 1 = beyond it
    [Metres] public float propValue; // speed or distance
    public float propGrow; // growth of a speed
    public bool isFixDist; // LocatePos: moves by propValue, not all the way
    public bool zDistanceNeedAngle; // ZDistance: the stick chooses the side
    public string? tagPosTarget; // TagPos: where to
    public string? tagPosSource; // and, beyond it, away from where
    [TenThousandthMetres] public int tagPosDistance; // how far beyond, in ten-thousandths
    public int[] tagPosOffset = [0, 0, 0]; // in ten-thousandths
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
