namespace Frameward.Game.SkillFiles.CombatElements;

/// <summary>
/// Signals to the skills that enemies are currently casting that they have been countered. They are not interrupted, but can switch to another timeline.
/// </summary>
/// <remarks>Only affects skills that have an aura (<c>HaloBox</c>) with at least one unit inside.</remarks>
public sealed class SkillCounterItem() : ISkillActionElement(SkillActionElementType.Counter, null, canMultiLayer: false)
{
    public HurtActionBox box = new(); // not used
}
