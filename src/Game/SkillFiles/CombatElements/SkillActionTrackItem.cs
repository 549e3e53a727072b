using Frameward.Game.Config;

namespace Frameward.Game.SkillFiles.CombatElements;

/// <summary>Makes the caster home in on a target while dashing. The target is selected when this timeline element starts.</summary>
public sealed class SkillActionTrackItem() : ISkillActionElement(SkillActionElementType.Track, null)
{
    public int time; // not used
    public int adjustAnglePerS_H; // degrees per second; 0 = turns immediately
    public int horDetectionAngle; // for targets in front: maximum angle to each side, in degrees; 0 = no limit
    public TRAJECTORY_TARGET_TYPE selectTargetType;
    public int lockTargetIndex; // for CasterLockEntityIndex: index of the locked target
    public bool selectTargetOnlyMaster; // excludes summoned units
    [TenThousandthsOfAMetre] public int stopStrackDis; // minimum distance to the target, in ten-thousandths of a metre
}
