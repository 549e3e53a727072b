namespace Frameward.Game.SkillFiles.CombatElements;

/// <summary>Counters skills that enemies are casting. A countered skill can switch to a different timeline.</summary>
/// <remarks>An enemy's skill can only be countered if it has an aura (<c>HaloBox</c>) with at least one unit inside. Supported only in JSON files.</remarks>
public sealed class SkillCounterItem() : ISkillActionElement(SkillActionElementType.Counter, null, canMultiLayer: false)
{
    public HurtActionBox box = new(); // not used
}
