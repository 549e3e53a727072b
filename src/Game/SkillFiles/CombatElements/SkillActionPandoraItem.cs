namespace Frameward.Game.SkillFiles.CombatElements;

public partial class SkillActionPandoraItem : ISkillActionElement
{
}
