using Frameward.Game.Config;

namespace Frameward.Game.SkillFiles.CombatElements;

/// <summary>Defines the hitboxes of the skill for individual frames. The frame range and the layer of the element have no effect.</summary>
public sealed class SkillActionAttackBoxItem() : ISkillActionElement(SkillActionElementType.AttackBox, "", canMultiLayer: false)
{
    public bool isDynamic; // only for editors
    [RequiredValue] public Dictionary<int, AttackActionBoxItem> attackBoxes = []; // hitboxes by frame
}
