namespace Frameward.Game.SkillFiles.CombatElements;

/// <summary>
/// Counters the current skill of each enemy whose aura (<c>HaloBox</c>) contains a unit. A countered skill can switch to a different timeline.
/// </summary>
/// <remarks>Supported only in JSON files.</remarks>
public sealed class SkillCounterItem() : ISkillActionElement(SkillActionElementType.Counter, null, canMultiLayer: false)
{
    public HurtActionBox box = new(); // not used
}
