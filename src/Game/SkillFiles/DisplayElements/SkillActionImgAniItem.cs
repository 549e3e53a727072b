namespace Frameward.Game.SkillFiles.DisplayElements;

public partial class SkillActionImgAniItem : ISkillActionElement
{
}
