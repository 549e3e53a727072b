namespace Frameward.Game.SkillFiles.CombatElements;

/// <summary>Counters every enemy skill whose aura (<c>HaloBox</c>) currently contains a unit.</summary>
/// <remarks>Supported only in JSON files.</remarks>
public sealed class SkillCounterItem() : ISkillActionElement(SkillActionElementType.Counter, null, canMultiLayer: false)
{
    public HurtActionBox box = new(); // not used
}
