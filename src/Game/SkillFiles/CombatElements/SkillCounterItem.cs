namespace Frameward.Game.SkillFiles.CombatElements;

/// <summary>Counters the current skill of each enemy if the skill has an aura (<c>HaloBox</c>) with at least one unit inside.</summary>
/// <remarks>A countered skill is not interrupted, but it can switch to another timeline.</remarks>
public sealed class SkillCounterItem() : ISkillActionElement(SkillActionElementType.Counter, null, canMultiLayer: false)
{
    public HurtActionBox box = new(); // not used
}
