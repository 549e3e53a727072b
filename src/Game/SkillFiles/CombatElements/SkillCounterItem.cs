namespace Frameward.Game.SkillFiles.CombatElements;

/// <summary>Counters the current skill of each enemy that has a unit inside its aura. Supported only in JSON files.</summary>
public sealed class SkillCounterItem() : ISkillActionElement(SkillActionElementType.Counter, null, canMultiLayer: false)
{
    public HurtActionBox box = new(); // not used
}
