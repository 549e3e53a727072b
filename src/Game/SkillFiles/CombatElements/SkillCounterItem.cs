namespace Frameward.Game.SkillFiles.CombatElements;

/// <summary>Counters every enemy skill whose aura (<c>HaloBox</c>) contains a unit.</summary>
/// <remarks>A countered skill continues, but can switch to another timeline.</remarks>
public sealed class SkillCounterItem() : ISkillActionElement(SkillActionElementType.Counter, null, canMultiLayer: false)
{
    public HurtActionBox box = new(); // not used
}
