namespace Frameward.Game.Battle.Skills.Elements;

public partial class SkillActionTrack : SkillAction
{
}

public partial class SkillActionTrackData : ISkillActionData
{
}
