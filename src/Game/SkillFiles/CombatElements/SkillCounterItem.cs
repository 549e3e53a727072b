namespace Frameward.Game.SkillFiles.CombatElements;

/// <summary>
/// Counters the skills that enemies are casting, which can make them switch to a different timeline. A
/// skill can only be countered while a unit is inside its aura (<c>HaloBox</c>).
/// </summary>
/// <remarks>Supported only in JSON files.</remarks>
public sealed class SkillCounterItem() : ISkillActionElement(SkillActionElementType.Counter, null, canMultiLayer: false)
{
    public HurtActionBox box = new(); // not used
}
