namespace Frameward.Game.SkillFiles.CombatElements;

public partial class SkillActionAdsorbItem : ISkillActionElement
{
}
