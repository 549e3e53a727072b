namespace Frameward.Game.SkillFiles.CombatElements;

/// <summary>
/// Counters the skills that enemies are casting, but only if a unit is inside the aura of the enemy's skill (<c>HaloBox</c>). A countered skill can switch to
/// another timeline.
/// </summary>
/// <remarks>Supported only in JSON files.</remarks>
public sealed class SkillCounterItem() : ISkillActionElement(SkillActionElementType.Counter, null, canMultiLayer: false)
{
    public HurtActionBox box = new(); // not used
}
