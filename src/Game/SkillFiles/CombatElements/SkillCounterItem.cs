namespace Frameward.Game.SkillFiles.CombatElements;

/// <summary>Counters the skills that enemies are currently casting. Countered skills continue, but they can react by switching to another timeline.</summary>
/// <remarks>Only affects skills that have an aura (<c>HaloBox</c>) with at least one unit inside.</remarks>
public sealed class SkillCounterItem() : ISkillActionElement(SkillActionElementType.Counter, null, canMultiLayer: false)
{
    public HurtActionBox box = new(); // not used
}
