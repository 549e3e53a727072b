namespace Frameward.Game.SkillFiles.CombatElements;

/// <summary>Marks the current skill of each enemy as countered if that skill has an aura (<c>HaloBox</c>) with at least one unit inside.</summary>
/// <remarks>Countering does not interrupt the skill, but lets it switch to another timeline.</remarks>
public sealed class SkillCounterItem() : ISkillActionElement(SkillActionElementType.Counter, null, canMultiLayer: false)
{
    public HurtActionBox box = new(); // not used
}
