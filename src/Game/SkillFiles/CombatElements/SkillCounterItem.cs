namespace Frameward.Game.SkillFiles.CombatElements;

/// <summary>
/// Marks the current skill of each enemy as countered if a unit is inside the skill's aura (<c>HaloBox</c>). The skill can react by switching to another
/// timeline.
/// </summary>
/// <remarks>Supported only in JSON files.</remarks>
public sealed class SkillCounterItem() : ISkillActionElement(SkillActionElementType.Counter, null, canMultiLayer: false)
{
    public HurtActionBox box = new(); // not used
}
