namespace Frameward.Game.Battle.Skills;

// A QTE pair: after the source skill was cast, a script decides when the target skill is shown on the button, when it can be cast, and when the QTE ends.
public partial class BattleSkill
{
    private int m_QteSkillPandora;
    private bool _isQteTargetOutdated;

    public BattleSkill? m_QteTargetSkill { get; private set; }
    public BattleSkill? m_QteSourceSkill { get; }
    public bool IsQteSkill { get; private set; }
    /// <summary>Whether the QTE target currently replaces this skill on the button.</summary>
    public bool IsInQtePhase { get; private set; }
    public bool IsQteShow { get; private set; }
    public bool IsQteEnableFree { get; private set; }
    /// <summary>Only true while <see cref="QteExit"/> is running.</summary>
    public bool IsQteExit { get; private set; }

    /// <summary>
    /// Whether the skill or its QTE target is being cast. The cast of a target lasts until <see cref="QteExit"/>, which must be called on the same object.
    /// </summary>
    private bool IsBeingCast =>
        SkillController.m_CurFreeSkill == this && (SkillController.IsPlaySkillAction() || SkillController.IsInSkillState())
        || m_ComboSkill is { FreePhase: >= 0 } slot && slot.m_CurFreeSkill == this
        || m_QteTargetSkill is { IsBeingCast: true };

    /// <summary>Whether the slot must wait for the QTE of this skill before its chain can end.</summary>
    internal bool IsWaitingForFollowUp => (m_QteSourceSkill ?? this).IsInQtePhase;

    private bool HasOpenQteScript => m_QteSkillPandora != 0 && m_Owner.PandoraController.IsOpen(m_QteSkillPandora);

    public bool IsSingleQte() => IsQteSkill && m_QteSourceSkill == null;
    public bool IsQteSource() => !IsQteSkill && m_QteTargetSkill != null;
    public bool IsQteTarget() => IsQteSkill && m_QteSourceSkill != null;
    public bool IsQteMode() => IsQteSkill || m_QteTargetSkill != null;
    public bool IsAfterQte() => IsQteSkill ? IsQteExit : m_QteTargetSkill == null;

    public void SetQteEnableFree(bool isEnableFree) => IsQteEnableFree = isEnableFree;

    /// <summary>Opens the script that decides when the QTE is available.</summary>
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

    /// <summary>Shows or hides the QTE skill on its button. Showing a QTE target also starts the QTE phase of its source skill.</summary>
    public void ShowQteSkill(bool isShow)
    {
        IsQteShow = isShow;
        if (isShow)
        {
            StartSourceQtePhase();
            m_ComboSkill?.ShowQteSkill(RealSkillId);
        }
        else
        {
            m_ComboSkill?.HideQteSkill(RealSkillId);
        }
    }

    private void StartSourceQtePhase()
    {
        if (m_QteSourceSkill is not { IsInQtePhase: false, m_ComboSkill: not { HasJustStartedCoolDown: true } } source)
            return;
        source.IsInQtePhase = true;
        source.m_ComboSkill?.SetPhaseForFollowUp(source);
        if (RealSkillConfig is not { isImpactCd: true } && source.NeedCoolDown())
            source.StartCoolDown();
    }

    public void QteExit()
    {
        IsQteExit = true;
        IsQteEnableFree = false;
        m_QteSourceSkill?.IsInQtePhase = false;
        m_ComboSkill?.OnFollowUpEnded();
        IsQteExit = false;
    }

    /// <summary>Ends the QTE if its script was closed and the QTE can no longer be cast. Otherwise the slot would stay blocked.</summary>
    private void ExitQteIfScriptClosed()
    {
        if (!IsInQtePhase || m_QteTargetSkill is not { RealSkillConfig.qtePandoraId: not 0, HasOpenQteScript: false } target)
            return;
        bool isStillOffered = target.IsQteEnableFree && m_ComboSkill?.m_CurFreeSkill != target;
        if (!isStillOffered && !SkillController.IsPlaySkillAction())
            target.QteExit();
    }

    /// <summary>Ends the QTE phase, so that this skill can be cast again.</summary>
    internal void LeaveQtePhase()
    {
        if (!IsInQtePhase)
            return;
        IsInQtePhase = false;
        m_QteTargetSkill?.IsQteEnableFree = false;
    }

    /// <summary>Recreates the QTE target at the level of this skill. If the target is being cast, this is postponed to a later update.</summary>
    private void RebuildQteTarget()
    {
        _isQteTargetOutdated = m_QteTargetSkill != null && (IsInQtePhase || m_QteTargetSkill.IsBeingCast);
        if (_isQteTargetOutdated)
            return;
        var previousTarget = m_QteTargetSkill;
        previousTarget?.Dispose();
        m_QteTargetSkill = CreateQteTarget();
        if (previousTarget is { HasOpenQteScript: true })
            TransferQteScript(previousTarget);
    }

    private BattleSkill? CreateQteTarget()
    {
        if (RealSkillConfig is not { qteSkillId: not 0 } config)
            return null;
        if (IsInQteChain(config.qteSkillId))
            GameLog.LogErrorFormat("Skill {0}: qteSkillId {1} is ignored, because it leads back to a skill of the same QTE chain", RealSkillId,
                config.qteSkillId);
        else if (Skills.GetDataByInitialIdAndLevel(config.qteSkillId, config.level) is { } target)
            return new BattleSkill(m_Owner, m_ComboSkill, target.id, target, null, this);
        return null;
    }

    /// <summary>Passes the open script on to the new target. A script is bound to a skill id, so a target with another id gets a new script.</summary>
    private void TransferQteScript(BattleSkill previousTarget)
    {
        if (m_QteTargetSkill?.RealSkillId == previousTarget.RealSkillId)
        {
            m_QteTargetSkill.m_QteSkillPandora = previousTarget.m_QteSkillPandora;
            return;
        }
        previousTarget.StopQteCheck();
        m_QteTargetSkill?.StartQteCheck();
    }

    private bool IsInQteChain(int initialId) => RealInitialId == initialId || m_QteSourceSkill != null && m_QteSourceSkill.IsInQteChain(initialId);
}
