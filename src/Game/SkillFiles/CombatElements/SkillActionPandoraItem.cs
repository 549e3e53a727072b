using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.SkillFiles.CombatElements;

/// <summary>Starts a battle script for the caster.</summary>
public sealed class SkillActionPandoraItem() : ISkillActionElement(SkillActionElementType.Pandora, "")
{
    [RequiredValue, RefersTo(typeof(BattlePandoraConfig))] public int pandoraId;
    public bool m_bOverIsRemove; // stops the script when the element ends
}
