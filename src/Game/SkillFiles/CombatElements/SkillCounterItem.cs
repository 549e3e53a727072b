namespace Frameward.Game.SkillFiles.CombatElements;

/// <summary>Counters enemy skills whose aura contains a unit.</summary>
/// <remarks>A countered skill can switch to another timeline.</remarks>
public sealed class SkillCounterItem() : ISkillActionElement(SkillActionElementType.Counter, null, canMultiLayer: false)
{
    public HurtActionBox box = new(); // not used
}
