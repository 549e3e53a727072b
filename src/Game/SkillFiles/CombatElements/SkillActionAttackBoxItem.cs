namespace Frameward.Game.SkillFiles.CombatElements;

public partial class SkillActionAttackBoxItem : ISkillActionElement
{
}
