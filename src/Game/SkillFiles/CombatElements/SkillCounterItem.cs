namespace Frameward.Game.SkillFiles.CombatElements;

/// <summary>
/// Counters the skills that enemies are casting. Only affects skills with an aura (<c>HaloBox</c>) that a unit has entered. A countered skill can switch to a
/// different timeline.
/// </summary>
/// <remarks>Supported only in JSON files.</remarks>
public sealed class SkillCounterItem() : ISkillActionElement(SkillActionElementType.Counter, null, canMultiLayer: false)
{
    public HurtActionBox box = new(); // not used
}
