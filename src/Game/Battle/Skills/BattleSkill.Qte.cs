using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Units.Heroes;

namespace Frameward.Game.Battle.Skills;

// QTE skills: after a skill has been cast, the same button can cast a follow-up skill (m_QteTargetSkill). A battle script controls when the follow-up skill is
// available.
public partial class BattleSkill
{
    private int m_QteSkillPandora;
    private bool _isQteTargetSkillOutdated;

    public BattleSkill? m_QteTargetSkill { get; private set; }
    public BattleSkill? m_QteSourceSkill { get; }
    public bool IsQteSkill { get; private set; }
    /// <summary>Whether this skill's QTE is in progress. The button does not necessarily show the follow-up skill yet.</summary>
    public bool IsInQtePhase
    {
        get;
        private set
        {
            if (field == value)
                return;
            field = value;
            // A follow-up skill costs no energy charges, so its button is also available without them.
            if (m_IsTavrenSkill)
                BattleManager.Instance.CurrentTavernBattle?.ChangeTavrenSkillStatus(m_Owner as BattleHero);
        }
    }

    /// <summary>The value last passed to ShowQteSkill. It does not change when the QTE ends.</summary>
    public bool IsQteShow { get; private set; }
    public bool IsQteEnableFree { get; private set; }
    /// <summary>True only while <see cref="QteExit"/> is executing.</summary>
    public bool IsQteExit { get; private set; }

    /// <summary>Whether this skill or its QTE follow-up skill is being cast or is the current step of an active combo.</summary>
    internal bool IsInUse =>
        IsBeingCast || m_ComboSkill is { FreePhase: >= 0 } slot && slot.m_CurFreeSkill == this || m_QteTargetSkill is { IsInUse: true };

    /// <summary>Whether this skill belongs to a QTE that is in progress. The slot's skill chain cannot end until the QTE is over.</summary>
    internal bool IsPartOfActiveQte => (m_QteSourceSkill ?? this).IsInQtePhase;

    private bool IsBeingCast => SkillController.m_CurFreeSkill == this && (SkillController.IsPlaySkillAction() || SkillController.IsInSkillState());

    private bool IsQteScriptRunning => m_QteSkillPandora != 0 && m_Owner.PandoraController.IsRunning(m_QteSkillPandora);

    public bool IsSingleQte() => IsQteSkill && m_QteSourceSkill == null;
    public bool IsQteSource() => !IsQteSkill && m_QteTargetSkill != null;
    public bool IsQteTarget() => IsQteSkill && m_QteSourceSkill != null;
    public bool IsQteMode() => IsQteSkill || m_QteTargetSkill != null;
    /// <summary>Returns whether the skill has no follow-up skill that could still be cast.</summary>
    public bool IsAfterQte() => IsQteSkill ? IsQteExit : m_QteTargetSkill == null;

    public void SetQteEnableFree(bool isEnableFree) => IsQteEnableFree = isEnableFree;

    /// <summary>Starts the battle script that decides when the QTE is available.</summary>
    public void StartQteCheck()
    {
        if (RealSkillConfig is { qtePandoraId: not 0 } config)
            m_QteSkillPandora = m_Owner.PandoraController.OpenPandora(m_Owner, config.qtePandoraId, RealSkillId, m_HashCode);
    }

    public void StopQteCheck()
    {
        int script = m_QteSkillPandora;
        m_QteSkillPandora = 0;
        if (script != 0)
            m_Owner.PandoraController.ClosePandoraByUid(script);
    }

    /// <summary>Shows or hides the QTE skill on the skill button. Cannot hide QTE skills that share a button with another skill.</summary>
    public void ShowQteSkill(bool isShow)
    {
        IsQteShow = isShow;
        if (isShow)
        {
            StartQtePhaseOfSourceSkill();
            m_ComboSkill?.ShowQteSkill(RealSkillId);
        }
        else
        {
            m_ComboSkill?.HideQteSkill(RealSkillId);
        }
    }

    /// <summary>
    /// Starts the QTE of the source skill, unless it is already in progress. Also starts the source skill's own cooldown, unless isImpactCd is set.
    /// </summary>
    private void StartQtePhaseOfSourceSkill()
    {
        if (m_QteSourceSkill is not { IsInQtePhase: false, m_ComboSkill: not { HasJustStartedCooldown: true } } source)
            return;
        source.IsInQtePhase = true;
        source.m_ComboSkill?.SelectQteSourceSkill(source);
        if (RealSkillConfig is not { isImpactCd: true } && source.NeedCoolDown())
            source.StartCoolDown();
    }

    /// <summary>Ends the QTE. The slot then continues its skill chain or starts its cooldown.</summary>
    public void QteExit()
    {
        IsQteExit = true;
        IsQteEnableFree = false;
        m_QteSourceSkill?.IsInQtePhase = false;
        m_ComboSkill?.OnQteEnded();
        IsQteExit = false;
    }

    /// <summary>Ends the QTE if its script has stopped and the QTE can no longer be cast. A QTE that never ends would block the slot.</summary>
    private void ExitQteIfScriptEnded()
    {
        if (!IsInQtePhase || m_QteTargetSkill is not { RealSkillConfig.qtePandoraId: not 0, IsQteScriptRunning: false } target)
            return;
        bool isStillCastable = target.IsQteEnableFree && m_ComboSkill?.m_CurFreeSkill != target;
        if (!isStillCastable && !SkillController.IsPlaySkillAction())
            target.QteExit();
    }

    /// <summary>Ends the QTE phase, so that this skill can be cast again.</summary>
    internal void EndQtePhase()
    {
        if (!IsInQtePhase)
            return;
        IsInQtePhase = false;
        m_QteTargetSkill?.IsQteEnableFree = false;
    }

    /// <summary>Recreates the QTE follow-up skill at the level of this skill. If the follow-up skill is in use, this is postponed to a later update.</summary>
    private void RecreateQteFollowUpSkill()
    {
        _isQteTargetSkillOutdated = m_QteTargetSkill != null && (IsInQtePhase || m_QteTargetSkill.IsInUse);
        if (_isQteTargetSkillOutdated)
            return;
        var previousTarget = m_QteTargetSkill;
        previousTarget?.Dispose();
        m_QteTargetSkill = CreateQteFollowUpSkill();
        if (previousTarget is { IsQteScriptRunning: true })
            KeepOrReplaceQteScript(previousTarget);
    }

    private BattleSkill? CreateQteFollowUpSkill()
    {
        if (RealSkillConfig is not { qteSkillId: not 0 } config)
            return null;
        if (IsIdInQteChain(config.qteSkillId))
            GameLog.LogErrorFormat("Skill {0}: qteSkillId {1} is ignored, because it leads back to a skill of the same QTE chain", RealSkillId,
                config.qteSkillId);
        else if (Skills.GetDataByInitialIdAndLevel(config.qteSkillId, config.level) is { } target)
            return new BattleSkill(m_Owner, m_ComboSkill, target.id, target, null, this);
        return null;
    }

    /// <summary>
    /// Keeps the QTE script running if the new follow-up skill has the same id as the previous one. Otherwise, starts the script of the new skill.
    /// </summary>
    private void KeepOrReplaceQteScript(BattleSkill previousTarget)
    {
        if (m_QteTargetSkill?.RealSkillId == previousTarget.RealSkillId)
        {
            m_QteTargetSkill.m_QteSkillPandora = previousTarget.m_QteSkillPandora;
            return;
        }
        previousTarget.StopQteCheck();
        m_QteTargetSkill?.StartQteCheck();
    }

    private bool IsIdInQteChain(int initialId) => CurrentBaseSkillId == initialId || m_QteSourceSkill != null && m_QteSourceSkill.IsIdInQteChain(initialId);
}
