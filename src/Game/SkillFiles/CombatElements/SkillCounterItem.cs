namespace Frameward.Game.SkillFiles.CombatElements;

public partial class SkillCounterItem : ISkillActionElement
{
}
