namespace Frameward.Game.SkillFiles.CombatElements;

public partial class SkillActionBreakHurtItem : ISkillActionElement
{
}
