namespace Frameward.Game.SkillFiles.CombatElements;

public partial class SkillActionTrajectoryItem : ISkillActionElement
{
}

public enum TRAJECTORY_MAIN_TYPE
{
    Fly = 0,
    RotateAround = 1,
    Grenade = 2,
}

public enum TRAJECTORY_FLY_TYPE
{
    Free = 0,
    LocateTarget = 1,
    LocatePos = 2,
}

public enum TRAJECTORY_ROTATE_TYPE
{
    AroundWorldPoint = 0,
    AroundLocalPoint = 1,
}

public enum TRAJECTORY_TARGET_TYPE
{
    FaceNearestTarget = 0,
    FaceFarestTarget = 1,
    FaceRandomTarget = 2,
    FaceMaxHpTarget = 3,
    FaceMinHpTarget = 4,
    NearestTarget = 5,
    FarestTarget = 6,
    RandomTarget = 7,
    MaxHpTarget = 8,
    MinHpTarget = 9,
    CasterLockEntityIndex = 10,
}

public enum TRAJECTORY_POS_TYPE
{
    FaceDistancePos = 0,
    FaceNearestTargetPos = 1,
    FaceFarestTargetPos = 2,
    FaceRandomTargetPos = 3,
    FaceMaxHpTargetPos = 4,
    FaceMinHpTargetPos = 5,
    NearestTargetPos = 6,
    FarestTargetPos = 7,
    RandomTargetPos = 8,
    MaxHpTargetPos = 9,
    MinHpTargetPos = 10,
}

public enum TRAJECTORYITEM_TYPE
{
    Free = 0,
    SelectTarget = 1,
    SelectPos = 2,
}
