namespace Frameward.Game.Battle.Skills.Elements;

public partial class SkillActionTrack : SkillAction<SkillActionTrackData>
{
}

public partial class SkillActionTrackData : ISkillActionData
{
    // UNBUILT
    public SkillActionTrackData(SkillActionTrackItem item)
    {
    }
}
