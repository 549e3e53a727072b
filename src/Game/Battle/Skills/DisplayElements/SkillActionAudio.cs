namespace Frameward.Game.Battle.Skills.DisplayElements;

public partial class SkillActionAudio : SkillAction
{
}

public partial class SkillActionAudioData : ISkillActionData
{
}
