using Frameward.Game.Config;
using Frameward.Game.Config.Database;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Shell.Resources;

namespace Frameward.Game.SkillFiles.CombatElements;

/// <summary>
/// Fires a projectile: one that flies, one that circles or a grenade. Its look is <c>res</c>. Times in ms, angles in degrees, distances in
/// world units, speeds a second.
/// </summary>
public sealed class SkillActionTrajectoryItem() : ISkillActionElement(SkillActionElementType.Trajectory, "0")
{
    public string? desc; // for editors
    [Milliseconds, RequiredValue] public int time; // life; then it ends, or explodes
    public bool hitForceRemove; // units that cannot be hurt stop it, too
    public bool isHitOut; // goes on after a hit, with the chance hitRate
    [Thousandths, RequiresField(nameof(isHitOut))] public int hitRate;
    [RequiredValue, RefersTo(typeof(BattleEffectConfig))] public int hurtEffectID;
    public string? hurtActionID; // not used
    [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string? destroyEffect; // effect of a hit or explosion
    [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string? removeEffect; // effect where it ends without a hit
    public TrajectoryAttackBox attackBox = new();
    public TrajectoryAttackBox boomBox = new(); // reach of an explosion
    [Milliseconds] public int delayDestroyTime; // its look stays so much longer
    public AttachPoint firePoint; // not used, as fireOffset
    [Metres] public float[] fireOffset = [0, 0, 0];
    [Metres] public float[] finialOriginOffset = [0, 0, 0]; // start, or centre of the circle, seen from the caster
    public TRAJECTORY_MAIN_TYPE trajectoryMainType;
    public int trajectoryType; // TRAJECTORY_FLY_TYPE or TRAJECTORY_ROTATE_TYPE
    public bool canRepeatAttackOne; // may hit a unit more than once
    [RequiredValue(WhenField = nameof(trajectoryMainType), WhenValue = TRAJECTORY_MAIN_TYPE.Fly), Metres] public int flySpeed;
    [Metres, MinCount(2)] public float[] flyAcc = [0, 0, 0]; // acceleration; z may be left out
    public int flyAngle_V; // down from straight ahead; negative throws it up
    public int flyAngle_H; // and sideways
    // it ends at this distance; 0 = at once
    [RequiredValue(WhenField = nameof(trajectoryMainType), WhenValue = TRAJECTORY_MAIN_TYPE.Fly), Metres] public float flyMaxDist;
    public int adjustAnglePerS_H; // turn towards the target, a second; 0 = heads straight for it
    public int adjustAnglePerS_V; // not used
    public int HorDetectionAngle; // for targets ahead: degrees to each side; 0 = all of them
    public int VerDetectionAngle; // not used
    public TRAJECTORY_TARGET_TYPE selectTargetType; // for LocateTarget
    public bool selectTargetOnlyMaster; // no summoned units
    public TRAJECTORY_POS_TYPE selectPosType; // for LocatePos
    public float[] effectDisplayRot = [0, 0, 0]; // turns its look
    [Milliseconds] public int secondsPerRound; // ms for a circle, in spite of the name; 0 = stays at bornAngle
    public int rotateDirection; // not used
    [Metres] public float radius;
    public float[] rotateAxis = [0, 1, 0];
    public int bornAngle;
    public bool isClockWise;
    public bool isHitShake;
    public ShakeData hitShakeData = new();
    public int lockTargetIndex; // for CasterLockEntityIndex
    public bool isOnlyHitTarget; // passes through all others
    public bool isEntityFlipX; // its look is mirrored with the caster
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
