namespace Frameward.Game.SkillFiles.CombatElements;

/// <summary>Opens a battle script for the caster.</summary>
public sealed class SkillActionPandoraItem() : ISkillActionElement(SkillActionElementType.Pandora, "")
{
    public int pandoraId; // BattlePandoraConfig; 0 = none
    public bool m_bOverIsRemove; // the script closes with the element
}
