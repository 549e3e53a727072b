using Frameward.Game.Battle.Skills.Timeline;
using Frameward.Game.SkillFiles;
using Frameward.Game.SkillFiles.CombatElements;

namespace Frameward.Game.Battle.Skills.Projectiles;

/// <summary>Launches a projectile, which continues to fly even if the skill is interrupted.</summary>
public sealed class SkillActionTrajectory : SkillAction<SkillActionTrajectoryData>
{
    public override void StartAction(int frameIndex) => m_Actor.CurScene.CreateTrajectory(m_Actor, m_Actor.SkillController.m_CurFreeSkill, m_Data);
}

/// <summary>The settings of a projectile. Times are in ms, angles in degrees, speeds in world units per second.</summary>
public sealed class SkillActionTrajectoryData(SkillActionTrajectoryItem item) : ISkillActionData
{
    public readonly TRAJECTORY_MAIN_TYPE trajectoryMainType = item.trajectoryMainType;
    public readonly int trajectorySubType = item.trajectoryType;
    /// <summary>The lifetime. When it ends, the projectile disappears or, if it is a grenade, explodes.</summary>
    public readonly int time = item.time;
    /// <summary>The start position relative to the caster. For circular movement, the centre of the circle.</summary>
    public readonly FVector3 finialOriginOffset = ToFVector3(item.finialOriginOffset);

    // Hits

    /// <summary>The hitbox of the projectile. For grenades, the area in which a unit triggers the explosion.</summary>
    public readonly FBoxImp attackBox = SkillActionData.CreateFBoxImp(item.attackBox.Size, item.attackBox.Offset);
    /// <summary>The area of a grenade's explosion. Other projectiles ignore it.</summary>
    public readonly FBoxImp boomBox = SkillActionData.CreateFBoxImp(item.boomBox.Size, item.boomBox.Offset);
    public readonly int hurtEffectId = item.hurtEffectID;
    /// <summary>Whether units that are immune to hits also stop the projectile or set off the grenade. Piercing projectiles ignore this setting.</summary>
    public readonly bool hitForceRemove = item.hitForceRemove;
    /// <summary>Whether the projectile can pierce the units that it hits.</summary>
    public readonly bool hitOut = item.isHitOut;
    /// <summary>The probability of piercing a unit, in thousandths. Used only if hitOut is set.</summary>
    public readonly int hitOutRate = item.hitRate;
    public readonly bool canRepeatAttackOne = item.canRepeatAttackOne;
    public readonly bool isHitShake = item.isHitShake;
    public readonly ShakeData? hitShakeData = item.hitShakeData;

    // Flight
    public readonly FInt flySpeed = item.flySpeed; // flySpeed.i is in metres per second, not in ten-thousandths of a metre
    /// <summary>The acceleration. Like the start position, x is mirrored if the projectile is launched to the left.</summary>
    public readonly FVector3 flyAcc = new(item.flyAcc[0], item.flyAcc[1], item.flyAcc.Length > 2 ? item.flyAcc[2] : 0);
    /// <summary>The vertical launch angle. Positive values point down, negative values point up.</summary>
    public readonly FFactor flyAngle_V = new(item.flyAngle_V * 1000L);
    public readonly FFactor flyAngle_H = new(item.flyAngle_H * 1000L);
    /// <summary>
    /// The maximum range of Fly projectiles, measured from the start position. For all projectile types, monster AI also uses this range to check whether a
    /// target can be hit.
    /// </summary>
    public readonly FInt flyMaxDist = new(item.flyMaxDist);

    // Homing

    /// <summary>The maximum turning speed in degrees per second. If 0, the projectile always flies straight towards its destination.</summary>
    public readonly FFactor adjustAnglePerS_H = new(item.adjustAnglePerS_H * 1000L);
    /// <summary>
    /// For target types that start with Face: the maximum angle between the caster's facing direction and the direction to the target. 0 allows any target in
    /// front of the caster.
    /// </summary>
    public readonly FFactor HorDetectionAngle = new(item.HorDetectionAngle * 1000L);
    public readonly TRAJECTORY_TARGET_TYPE selectTargetType = item.selectTargetType;
    /// <summary>How the destination is chosen if the projectile flies to a fixed position instead of following a unit.</summary>
    public readonly TRAJECTORY_POS_TYPE selectPosType = item.selectPosType;
    /// <summary>Whether units that have a master, such as summons, are ignored when the projectile selects a unit to follow.</summary>
    public readonly bool selectTargetOnlyMaster = item.selectTargetOnlyMaster;
    /// <summary>The index into the caster's list of locked targets, which is set by scripts. Only used if selectTargetType is CasterLockEntityIndex.</summary>
    public readonly int lockTargetIndex = item.lockTargetIndex;
    public readonly bool isOnlyHitTarget = item.isOnlyHitTarget;

    // Circular movement
    public readonly FVector3 rotateAxis = item.rotateAxis == null ? FVector3.up : ToFVector3(item.rotateAxis);
    public readonly int millSecondsPerRound = item.secondsPerRound;
    public readonly FInt radius = new(item.radius);
    public readonly int rotateBornAngle = item.bornAngle;
    public readonly bool isClockWise = item.isClockWise;

    // Display
    public readonly string? prefabName = item.res;
    /// <summary>The visual effect shown whenever the projectile hits a unit or explodes.</summary>
    public readonly string? destroyEffect = item.destroyEffect;
    /// <summary>The visual effect shown when the projectile expires or reaches its maximum range. Exploding grenades show destroyEffect instead.</summary>
    public readonly string? removeEffect = item.removeEffect;
    public readonly int delayDestroyTime = item.delayDestroyTime;
    public readonly bool isEntityFlipX = item.isEntityFlipX;
    public readonly Vec3 effectDisplayRot = new(item.effectDisplayRot[0], item.effectDisplayRot[1], item.effectDisplayRot[2]);

    internal override void CollectPreloads(in PreloadCollector list)
    {
        list.AddEffect(prefabName);
        list.AddEffect(destroyEffect);
        list.AddEffect(removeEffect);
    }
}
