namespace Frameward.Game.SkillFiles.CombatElements;

/// <summary>
/// Marks the skills that enemies are casting as countered if there is a unit in the skill's aura (<c>HaloBox</c>). A countered skill can switch to another
/// timeline.
/// </summary>
/// <remarks>Supported only in JSON files.</remarks>
public sealed class SkillCounterItem() : ISkillActionElement(SkillActionElementType.Counter, null, canMultiLayer: false)
{
    public HurtActionBox box = new(); // not used
}
