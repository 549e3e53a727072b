using Frameward.Game.Config;
using Frameward.Game.Config.Database;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Shell.Resources;

namespace Frameward.Game.SkillFiles.CombatElements;

/// <summary>Fires a projectile with the model <c>res</c>. Times are in ms, angles in degrees, distances in metres, and speeds in metres per second.</summary>
public sealed class SkillActionTrajectoryItem() : ISkillActionElement(SkillActionElementType.Trajectory, "0")
{
    public string? desc; // only for editors
    /// <summary>The time after which the projectile disappears or explodes.</summary>
    [Milliseconds, RequiredValue]
    public int time;
    public bool hitForceRemove; // also stopped by units that cannot be hurt
    /// <summary>Whether the projectile can pierce units. The probability of piercing is <c>hitRate</c>.</summary>
    public bool isHitOut;
    [Thousandths, RequiresField(nameof(isHitOut))] public int hitRate;
    /// <summary>The BattleEffectConfig id of the hit.</summary>
    [RequiredValue, RefersTo(typeof(BattleEffectConfig))]
    public int hurtEffectID;
    public string? hurtActionID; // not used
    /// <summary>The effect of a hit or an explosion.</summary>
    [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)]
    public string? destroyEffect;
    [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string? removeEffect; // effect if the projectile ends without a hit
    /// <summary>The hitbox of the projectile, defined by Offset and Size.</summary>
    public TrajectoryAttackBox attackBox = new();
    /// <summary>The area of the explosion, defined by Offset and Size.</summary>
    public TrajectoryAttackBox boomBox = new();
    [Milliseconds] public int delayDestroyTime; // how long the model remains visible after the end
    public AttachPoint firePoint; // not used, like fireOffset
    [Metres] public float[] fireOffset = [0, 0, 0];
    /// <summary>The start position relative to the caster. For circular trajectories, the centre of the circle.</summary>
    [Metres]
    public float[] finialOriginOffset = [0, 0, 0];
    /// <summary>The kind of movement.</summary>
    public TRAJECTORY_MAIN_TYPE trajectoryMainType;
    public int trajectoryType; // TRAJECTORY_FLY_TYPE or TRAJECTORY_ROTATE_TYPE
    public bool canRepeatAttackOne; // can hit the same unit several times
    /// <summary>For Fly and Grenade: the speed per second.</summary>
    [RequiredValue(WhenField = nameof(trajectoryMainType), WhenValue = TRAJECTORY_MAIN_TYPE.Fly),
        RequiredValue(WhenField = nameof(trajectoryMainType), WhenValue = TRAJECTORY_MAIN_TYPE.Grenade), Metres]
    public int flySpeed;
    [Metres, MinCount(2)] public float[] flyAcc = [0, 0, 0]; // acceleration; z is optional
    /// <summary>The downward angle in degrees. Negative values point upwards.</summary>
    public int flyAngle_V;
    public int flyAngle_H; // sideways angle
    /// <summary>The maximum flight distance of a projectile with the movement type Fly.</summary>
    [RequiredValue(WhenField = nameof(trajectoryMainType), WhenValue = TRAJECTORY_MAIN_TYPE.Fly), Metres]
    public float flyMaxDist;
    public int adjustAnglePerS_H; // turning speed towards the target, in degrees per second; 0 = flies straight to the target
    public int adjustAnglePerS_V; // not used
    public int HorDetectionAngle; // for target types that start with Face: maximum angle between the caster's facing direction and the target; 0 = no limit
    public int VerDetectionAngle; // not used
    public TRAJECTORY_TARGET_TYPE selectTargetType; // for LocateTarget
    public bool selectTargetOnlyMaster; // excludes summoned units
    public TRAJECTORY_POS_TYPE selectPosType; // for LocatePos
    public float[] effectDisplayRot = [0, 0, 0]; // rotation of the model
    [Milliseconds] public int secondsPerRound; // duration of a full circle in ms, despite the name; 0 = stays at bornAngle
    public int rotateDirection; // not used
    [Metres] public float radius;
    public float[] rotateAxis = [0, 1, 0];
    public int bornAngle;
    public bool isClockWise;
    public bool isHitShake;
    public ShakeData hitShakeData = new();
    public int lockTargetIndex; // for CasterLockEntityIndex: index of the locked target
    public bool isOnlyHitTarget; // does not hit any other units
    public bool isEntityFlipX; // mirrors the model when the caster faces left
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
