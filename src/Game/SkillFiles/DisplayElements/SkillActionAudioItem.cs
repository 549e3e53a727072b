namespace Frameward.Game.SkillFiles.DisplayElements;

public partial class SkillActionAudioItem : ISkillActionElement
{
}
