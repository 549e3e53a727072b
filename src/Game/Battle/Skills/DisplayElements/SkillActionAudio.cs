namespace Frameward.Game.Battle.Skills.DisplayElements;

public partial class SkillActionAudio : SkillAction<SkillActionAudioData>
{
}

public partial class SkillActionAudioData : ISkillActionData
{
    // UNBUILT
    public SkillActionAudioData(SkillActionAudioItem item)
    {
    }
}
