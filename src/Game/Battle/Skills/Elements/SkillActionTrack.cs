using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Skills.Projectiles;
using Frameward.Game.Battle.Skills.Timeline;
using Frameward.Game.SkillFiles.CombatElements;

namespace Frameward.Game.Battle.Skills.Elements;

/// <summary>Makes the caster's dashes home in on a target while this action is active.</summary>
public sealed class SkillActionTrack : SkillAction<SkillActionTrackData>
{
    public override bool ShouldEndBeforeLoopRestart => true;

    public override void StartAction(int frameIndex)
    {
        var cone = BattleHelper.AngleToRadian(m_Data.horDetectionAngle);
        if (HomingUtility.FindTarget(m_Actor, m_Data.selectTargetType, cone, m_Data.selectTargetOnlyMaster, m_Data.lockTargetIndex) is { } target)
            m_Actor.SetTrackData(m_Data, target);
    }

    public override void EndAction(int frameIndex) => m_Actor.ClearTrack();
    public override void BreakAction(int frameIndex) => m_Actor.ClearTrack();
}

/// <summary>The settings for tracking a target.</summary>
public sealed class SkillActionTrackData(SkillActionTrackItem item) : ISkillActionData
{
    /// <summary>The turn rate in degrees per millisecond, despite the name. 0 means that the caster turns immediately.</summary>
    public readonly FFactor adjustAnglePerS_H = new(item.adjustAnglePerS_H, 1000);

    public readonly FFactor horDetectionAngle = new(item.horDetectionAngle, 1);
    public readonly TRAJECTORY_TARGET_TYPE selectTargetType = item.selectTargetType;
    public readonly int lockTargetIndex = item.lockTargetIndex;
    public readonly bool selectTargetOnlyMaster = item.selectTargetOnlyMaster;
    public readonly int stopTrackDis = item.stopStrackDis;
}
