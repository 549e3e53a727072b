using Frameward.Game.Battle.Skills.Timeline;
using Frameward.Game.SkillFiles.CombatElements;

namespace Frameward.Game.Battle.Skills.Elements;

/// <summary>Starts a battle script for the caster, and optionally stops it when the element ends.</summary>
public sealed class SkillActionPandora : SkillAction<SkillActionPandoraData>
{
    /// <summary>This element's handle to the battle script, or 0 if there is none. Several elements can share a script.</summary>
    private int m_PandoraUid;

    public override bool ShouldEndBeforeLoopRestart => true;

    public override void StartAction(int frameIndex)
    {
        if (m_Data.pandoraId == 0)
            return;
        var skill = m_Actor.SkillController.m_CurFreeSkill;
        m_PandoraUid = m_Actor.PandoraController.OpenPandora(
            m_Actor, m_Data.pandoraId, skill?.RealSkillId ?? 0, skill?.m_HashCode ?? 0, skill?.RealSkillConfig?.level ?? 0, skill?.UniHash ?? 0);
    }

    public override void EndAction(int frameIndex) => StopScriptIfConfigured();

    public override void BreakAction(int frameIndex) => StopScriptIfConfigured();

    /// <summary>
    /// Releases this element's reference to the script if the element is configured to stop the script. The script ends when its last reference is released.
    /// </summary>
    private void StopScriptIfConfigured()
    {
        if (m_PandoraUid == 0 || !m_Data.m_bOverIsRemove)
            return;
        m_Actor.PandoraController.ClosePandoraByUid(m_PandoraUid);
        m_PandoraUid = 0;
        m_Actor.PandoraController.UpdateDispose();
    }
}

public sealed class SkillActionPandoraData(SkillActionPandoraItem item) : ISkillActionData
{
    public readonly int pandoraId = item.pandoraId;
    public readonly bool m_bOverIsRemove = item.m_bOverIsRemove;
}
