namespace Frameward.Game.SkillFiles.CombatElements;

public partial class SkillActionTrackItem : ISkillActionElement
{
}
