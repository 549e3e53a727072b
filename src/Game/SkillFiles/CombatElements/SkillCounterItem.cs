namespace Frameward.Game.SkillFiles.CombatElements;

/// <summary>Counters the enemy skills whose halo has met somebody. Stands in JSON files only.</summary>
public sealed class SkillCounterItem() : ISkillActionElement(SkillActionElementType.Counter, null, canMultiLayer: false)
{
    public HurtActionBox box = new(); // not used
}
