namespace Frameward.Game.SkillFiles.CombatElements;

/// <summary>
/// Counters the skills that enemies are casting: a countered skill can switch to a different timeline. Only affects skills that have an aura (<c>HaloBox</c>)
/// with at least one unit inside.
/// </summary>
/// <remarks>Supported only in JSON files.</remarks>
public sealed class SkillCounterItem() : ISkillActionElement(SkillActionElementType.Counter, null, canMultiLayer: false)
{
    public HurtActionBox box = new(); // not used
}
