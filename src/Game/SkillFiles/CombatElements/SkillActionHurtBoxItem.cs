namespace Frameward.Game.SkillFiles.CombatElements;

/// <summary>Replaces the hurt box of the caster in single frames. The frame range and the layer of the element have no effect.</summary>
public sealed class SkillActionHurtBoxItem() : ISkillActionElement(SkillActionElementType.HurtBox, "", canMultiLayer: false)
{
    public string? HurtAction; // not used
    public Dictionary<int, HurtActionBox> hurtBoxes = []; // hurt boxes by frame
}
