using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Units;
using Frameward.Game.Shell.Pools;
using Frameward.Game.SkillFiles.CombatElements;

namespace Frameward.Game.Battle.Skills.Projectiles;

/// <summary>Target selection and steering for homing projectiles and for casters that track a target.</summary>
public static class HomingUtility
{
    /// <param name="maxAngleRadians">The maximum angle between the seeker's facing direction and the direction to the target, in radians. If 0, any enemy in
    /// front of the seeker can be the target. Ignored unless the name of the target type starts with <c>Face</c>.</param>
    public static BattleUnit? FindTarget(BattleUnit seeker, TRAJECTORY_TARGET_TYPE type, FFactor maxAngleRadians, bool isOnlyMaster, int lockIndex)
    {
        if (type == TRAJECTORY_TARGET_TYPE.CasterLockEntityIndex)
            return lockIndex < seeker.TrajectLockTargetList.Count ? FindLockedTarget(seeker, lockIndex) : null;

        var scene = seeker.CurScene;
        bool isFace = type < TRAJECTORY_TARGET_TYPE.NearestTarget;
        var units = ObjectPool<List<BattleUnit>>.Alloc();
        if (isFace && !maxAngleRadians.IsZero)
        {
            scene.GetFaceRangeEnemy(seeker, maxAngleRadians, units, true);
        }
        else
        {
            foreach (var monster in scene.GetAllMonster())
                units.Add(monster);
            foreach (var hero in scene.GetAllHeros())
                units.Add(hero);
        }
        var target = (isFace ? type + (int)TRAJECTORY_TARGET_TYPE.NearestTarget : type) switch
        {
            TRAJECTORY_TARGET_TYPE.NearestTarget => scene.GetClosestEnemy(seeker, units, isFace, int.MaxValue, isOnlyMaster),
            TRAJECTORY_TARGET_TYPE.FarestTarget => scene.GetFarestEnemy(seeker, units, isFace, int.MaxValue, isOnlyMaster),
            TRAJECTORY_TARGET_TYPE.RandomTarget => scene.GetRandomEnemy(seeker, units, isFace, int.MaxValue, isOnlyMaster),
            TRAJECTORY_TARGET_TYPE.MaxHpTarget => scene.GetMaxHpEnemy(seeker, units, isFace, int.MaxValue, isOnlyMaster),
            TRAJECTORY_TARGET_TYPE.MinHpTarget => scene.GetMinHpEnemy(seeker, units, isFace, int.MaxValue, isOnlyMaster),
            _ => null,
        };
        ObjectPool<List<BattleUnit>>.Free(units);
        return target;
    }

    /// <summary>
    /// Returns one of the targets that battle scripts have assigned to the seeker. Returns null if the index is invalid or the target is not in the room.
    /// </summary>
    public static BattleUnit? FindLockedTarget(BattleUnit seeker, int index)
    {
        if ((uint)index < (uint)seeker.TrajectLockTargetList.Count)
            return seeker.CurScene.GetUnit<BattleUnit>(seeker.TrajectLockTargetList[index]);
        GameLog.Log("Traject no target");
        return null;
    }

    /// <summary>
    /// Turns a direction towards a target on the ground plane, by at most the given angle. Heights are ignored, and the result is a horizontal unit vector.
    /// </summary>
    public static FVector3 TurnTowards(FVector3 direction, FVector3 toTarget, FFactor maxAngleRadians)
    {
        var current = (direction with { y = 0 }).Normalized;
        var wanted = (toTarget with { y = 0 }).Normalized;
        if (wanted == FVector3.zero) // the target is directly above or below
            return current;
        if (FVector3.AngleInt(wanted, current) <= maxAngleRadians)
            return wanted;
        return BattleHelper.RotateY(current, FVector2.DetLong(current.xz, wanted.xz) < 0 ? -maxAngleRadians : maxAngleRadians);
    }
}
