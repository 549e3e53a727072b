namespace Frameward.Game.SkillFiles.CombatElements;

/// <summary>Replaces the box in which the caster can be hit, on single frames, whatever the frames and the layer of the element.</summary>
public sealed class SkillActionHurtBoxItem() : ISkillActionElement(SkillActionElementType.HurtBox, "", canMultiLayer: false)
{
    public string? HurtAction; // not used
    public Dictionary<int, HurtActionBox> hurtBoxes = []; // by frame
}
