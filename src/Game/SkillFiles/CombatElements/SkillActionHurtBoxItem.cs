namespace Frameward.Game.SkillFiles.CombatElements;

/// <summary>Replaces the hurtbox of the caster in individual frames. The frame range and the layer of the element have no effect.</summary>
public sealed class SkillActionHurtBoxItem() : ISkillActionElement(SkillActionElementType.HurtBox, "", canMultiLayer: false)
{
    public string? HurtAction; // not used
    public Dictionary<int, HurtActionBox> hurtBoxes = []; // hurtboxes by frame
}
