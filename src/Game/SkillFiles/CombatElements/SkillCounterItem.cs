namespace Frameward.Game.SkillFiles.CombatElements;

/// <summary>
/// Counters the enemies that are casting a skill with an aura (<see cref="SkillHaloBoxItem"/>) while a unit is inside this aura.
/// Supported only in JSON files.
/// </summary>
public sealed class SkillCounterItem() : ISkillActionElement(SkillActionElementType.Counter, null, canMultiLayer: false)
{
    public HurtActionBox box = new(); // not used
}
