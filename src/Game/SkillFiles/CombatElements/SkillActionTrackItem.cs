using Frameward.Game.Config;

namespace Frameward.Game.SkillFiles.CombatElements;

/// <summary>Lets the caster follow a target that is chosen at the start.</summary>
public sealed class SkillActionTrackItem() : ISkillActionElement(SkillActionElementType.Track, null)
{
    public int time; // not used
    public int adjustAnglePerS_H; // degrees a second; 0 = turns at once
    public int horDetectionAngle; // for targets ahead: degrees to each side; 0 = all of them
    public TRAJECTORY_TARGET_TYPE selectTargetType;
    public int lockTargetIndex; // for CasterLockEntityIndex
    public bool selectTargetOnlyMaster; // no summoned units
    [TenThousandthMetres] public int stopStrackDis; // the caster stops this close to it, in ten-thousandths of a world unit
}
