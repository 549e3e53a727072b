using Frameward.Game.Config;

namespace Frameward.Game.SkillFiles.CombatElements;

/// <summary>Hits units with attack boxes in single frames. The frame range and the layer of the element have no effect.</summary>
public sealed class SkillActionAttackBoxItem() : ISkillActionElement(SkillActionElementType.AttackBox, "", canMultiLayer: false)
{
    public bool isDynamic; // only for editors
    [RequiredValue] public Dictionary<int, AttackActionBoxItem> attackBoxes = []; // attack boxes by frame
}
