namespace Frameward.Game.SkillFiles.CombatElements;

/// <summary>Counters an enemy skill if any unit is inside the skill's aura.</summary>
/// <remarks>The countered skill can switch to another timeline.</remarks>
public sealed class SkillCounterItem() : ISkillActionElement(SkillActionElementType.Counter, null, canMultiLayer: false)
{
    public HurtActionBox box = new(); // not used
}
