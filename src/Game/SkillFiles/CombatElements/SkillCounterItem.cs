namespace Frameward.Game.SkillFiles.CombatElements;

/// <summary>Counters skills that enemies are currently casting. A countered skill is not interrupted, but can switch to a different timeline.</summary>
/// <remarks>Only affects skills that have an aura (<c>HaloBox</c>) with at least one unit inside.</remarks>
public sealed class SkillCounterItem() : ISkillActionElement(SkillActionElementType.Counter, null, canMultiLayer: false)
{
    public HurtActionBox box = new(); // not used
}
