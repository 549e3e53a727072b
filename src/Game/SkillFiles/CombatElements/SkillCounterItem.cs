namespace Frameward.Game.SkillFiles.CombatElements;

/// <summary>Counters enemy skills whose halo has detected a unit. Supported only in JSON files.</summary>
public sealed class SkillCounterItem() : ISkillActionElement(SkillActionElementType.Counter, null, canMultiLayer: false)
{
    public HurtActionBox box = new(); // not used
}
