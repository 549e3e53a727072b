namespace Frameward.Game.SkillFiles.CombatElements;

/// <summary>
/// Marks enemy skills as countered, so that their combo windows can switch to another timeline. Only affects skills whose aura (<c>HaloBox</c>) currently
/// contains a unit.
/// </summary>
/// <remarks>Supported only in JSON files.</remarks>
public sealed class SkillCounterItem() : ISkillActionElement(SkillActionElementType.Counter, null, canMultiLayer: false)
{
    public HurtActionBox box = new(); // not used
}
