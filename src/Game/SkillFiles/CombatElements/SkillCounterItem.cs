namespace Frameward.Game.SkillFiles.CombatElements;

/// <summary>Marks the current skill of every enemy as countered if the skill has an aura (<c>HaloBox</c>) and at least one unit is inside that aura.</summary>
/// <remarks>A countered skill is not interrupted, but it can switch to another timeline.</remarks>
public sealed class SkillCounterItem() : ISkillActionElement(SkillActionElementType.Counter, null, canMultiLayer: false)
{
    public HurtActionBox box = new(); // not used
}
