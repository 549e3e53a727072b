namespace Frameward.Game.SkillFiles.CombatElements;

/// <summary>
/// Marks the skills that enemies are currently casting as countered. A countered skill is not interrupted, but its timeline can react by switching to another
/// one.
/// </summary>
/// <remarks>Only affects skills that have an aura (<c>HaloBox</c>) with at least one unit inside.</remarks>
public sealed class SkillCounterItem() : ISkillActionElement(SkillActionElementType.Counter, null, canMultiLayer: false)
{
    public HurtActionBox box = new(); // not used
}
