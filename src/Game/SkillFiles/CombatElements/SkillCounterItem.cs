namespace Frameward.Game.SkillFiles.CombatElements;

/// <summary>
/// Notifies the skills being cast by enemies that they have been countered. This does not interrupt a skill, but the skill can switch to another timeline.
/// </summary>
/// <remarks>Only affects skills that have an aura (<c>HaloBox</c>) with at least one unit inside.</remarks>
public sealed class SkillCounterItem() : ISkillActionElement(SkillActionElementType.Counter, null, canMultiLayer: false)
{
    public HurtActionBox box = new(); // not used
}
