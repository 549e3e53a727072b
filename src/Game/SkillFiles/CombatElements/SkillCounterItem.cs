namespace Frameward.Game.SkillFiles.CombatElements;

/// <summary>Counters all enemy skills that can currently be countered.</summary>
public sealed class SkillCounterItem() : ISkillActionElement(SkillActionElementType.Counter, null, canMultiLayer: false)
{
    public HurtActionBox box = new(); // not used
}
