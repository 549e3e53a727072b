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
    public readonly int time = item.time;
    public readonly FVector3 finialOriginOffset = ToFVector3(item.finialOriginOffset);

    // Hits
    public readonly FBoxImp attackBox = SkillActionData.CreateFBoxImp(item.attackBox.Size, item.attackBox.Offset);
    public readonly FBoxImp boomBox = SkillActionData.CreateFBoxImp(item.boomBox.Size, item.boomBox.Offset);
    public readonly int hurtEffectId = item.hurtEffectID;
    public readonly bool hitForceRemove = item.hitForceRemove;
    public readonly bool hitOut = item.isHitOut;
    public readonly int hitOutRate = item.hitRate;
    public readonly bool canRepeatAttackOne = item.canRepeatAttackOne;
    public readonly bool isHitShake = item.isHitShake;
    public readonly ShakeData? hitShakeData = item.hitShakeData;

    // Flight
    public readonly FInt flySpeed = item.flySpeed; // flySpeed.i is in metres per second, not in ten-thousandths of a metre
    public readonly FVector3 flyAcc = new(item.flyAcc[0], item.flyAcc[1], item.flyAcc.Length > 2 ? item.flyAcc[2] : 0);
    public readonly FFactor flyAngle_V = new(item.flyAngle_V * 1000L);
    public readonly FFactor flyAngle_H = new(item.flyAngle_H * 1000L);
    public readonly FInt flyMaxDist = new(item.flyMaxDist);

    // Homing
    public readonly FFactor adjustAnglePerS_H = new(item.adjustAnglePerS_H * 1000L);
    public readonly FFactor HorDetectionAngle = new(item.HorDetectionAngle * 1000L);
    public readonly TRAJECTORY_TARGET_TYPE selectTargetType = item.selectTargetType;
    public readonly TRAJECTORY_POS_TYPE selectPosType = item.selectPosType;
    public readonly bool selectTargetOnlyMaster = item.selectTargetOnlyMaster;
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
    public readonly string? destroyEffect = item.destroyEffect;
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
