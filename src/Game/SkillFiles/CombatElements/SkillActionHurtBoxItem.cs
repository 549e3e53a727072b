namespace Frameward.Game.SkillFiles.CombatElements;

/// <summary>Replaces the hurtbox of the caster in the frames listed in <see cref="hurtBoxes"/>.</summary>
public sealed class SkillActionHurtBoxItem() : ISkillActionElement(SkillActionElementType.HurtBox, "", canMultiLayer: false)
{
    public string? HurtAction; // not used
    public Dictionary<int, HurtActionBox> hurtBoxes = []; // hurtboxes by frame
}
