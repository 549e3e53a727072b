namespace Frameward.Game.SkillFiles.CombatElements;

/// <summary>Marks the current skills of all enemies as countered.</summary>
/// <remarks>
/// A countered skill continues, but can switch to another timeline. Only affects skills with an aura (<c>HaloBox</c>) that contains at least one unit.
/// </remarks>
public sealed class SkillCounterItem() : ISkillActionElement(SkillActionElementType.Counter, null, canMultiLayer: false)
{
    public HurtActionBox box = new(); // not used
}
