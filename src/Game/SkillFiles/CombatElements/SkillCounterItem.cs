namespace Frameward.Game.SkillFiles.CombatElements;

/// <summary>Counters skills that enemies are casting. A countered skill can switch to a different timeline.</summary>
/// <remarks>Only affects skills whose aura (<c>HaloBox</c>) currently detects a unit. Supported only in JSON files.</remarks>
public sealed class SkillCounterItem() : ISkillActionElement(SkillActionElementType.Counter, null, canMultiLayer: false)
{
    public HurtActionBox box = new(); // not used
}
