namespace Frameward.Game.SkillFiles.CombatElements;

public partial class SkillActionHurtBoxItem : ISkillActionElement
{
}
