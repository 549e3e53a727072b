using Frameward.Game.Config;

namespace Frameward.Game.SkillFiles.CombatElements;

/// <summary>Hits units with the boxes of single frames, whatever the frames and the layer of the element.</summary>
public sealed class SkillActionAttackBoxItem() : ISkillActionElement(SkillActionElementType.AttackBox, "", canMultiLayer: false)
{
    public bool isDynamic; // for editors
    [RequiredValue] public Dictionary<int, AttackActionBoxItem> attackBoxes = []; // by frame
}
