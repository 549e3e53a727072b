namespace Frameward.Game.SkillFiles.CombatElements;

/// <summary>Counters the current skill of each enemy that has a unit inside its skill's aura (<c>HaloBox</c>).</summary>
/// <remarks>Supported only in JSON files.</remarks>
public sealed class SkillCounterItem() : ISkillActionElement(SkillActionElementType.Counter, null, canMultiLayer: false)
{
    public HurtActionBox box = new(); // not used
}
