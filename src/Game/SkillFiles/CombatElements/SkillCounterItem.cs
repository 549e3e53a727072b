namespace Frameward.Game.SkillFiles.CombatElements;

/// <summary>
/// Counters the enemies that are casting a skill with an aura (<c>HaloBox</c>) while a unit is inside this aura.
/// </summary>
/// <remarks>Supported only in JSON files.</remarks>
public sealed class SkillCounterItem() : ISkillActionElement(SkillActionElementType.Counter, null, canMultiLayer: false)
{
    public HurtActionBox box = new(); // not used
}
