using Frameward.Game.Battle.Attributes;
using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Skills;
using Frameward.Game.Battle.States;

namespace Frameward.Game.Battle.Units;

/// <summary>How a life begins.</summary>
public enum LifeStartType
{
    /// <summary>The actor has just been made.</summary>
    Birth,

    /// <summary>It was dead.</summary>
    Rebirth,

    /// <summary>It is made as new without dying, between two rounds or on its way to another layer.</summary>
    Reset,
}

// A life from its beginning to its end. What a life brings is given in StartLife and taken back in OnDeadExpand, and nowhere else; what is in
// neither outlives a death: where the actor stands, its layer, its rage, what it holds, whom it hates. Where a birth and a later life differ in
// their order, that order is a rule of the game.
public partial class BattleActor
{
    public override void OnCreateFinished() => StartLife(LifeStartType.Birth);

    public virtual void Rebirth() => StartLife(LifeStartType.Rebirth);

    protected void StartLife(LifeStartType startType)
    {
        bool isBirth = startType == LifeStartType.Birth;
        // Scripts also change the dead and revive the living, and nothing of that may be taken off the new sheet later.
        if (!isBirth)
            ClearLifeEffects(isRebirth: true);
        BuildAttributes(startType);
        if (isBirth)
            InitFirstLife();
        else
            ResetForNextLife();
        ApplyRandEffects(startType);
        if (BattleMain.Instance.GetLevelType() != BATTLE_LEVEL_TYPE.Guide)
            ApplyLevelSkill(startType);
        if (isBirth)
        {
            EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnCreateFinish);
            EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnRandEffectsApplyFinish);
        }
        else
        {
            PandoraController.OpenPendingScripts();
            ResetHp();
        }
        OnLifeStarted(startType);
    }

    /// <summary>Ends everything that belongs to the actor's life; with isOnlyResetData the actor lives on, as new.</summary>
    public override void OnDeadExpand(bool ignoreDeadAni, bool isOnlyResetData)
    {
        base.OnDeadExpand(ignoreDeadAni, isOnlyResetData);
        ClearLifeEffects(isRebirth: false);
        if (!isOnlyResetData)
            ActionStateController.EnterState(ACTION_STATE.Dead, [ignoreDeadAni], true);
    }

    /// <summary>Builds the attributes up to the random effects. Whoever leaves this out keeps those of its birth, with all that was added since.</summary>
    protected virtual void BuildAttributes(LifeStartType startType)
    {
    }

    /// <summary>Scripts end with a life. What the effects do to attributes and skills is as lasting as these.</summary>
    protected virtual void ApplyRandEffects(LifeStartType startType) =>
        RandEffectControl.ApplyRandEffects(startType == LifeStartType.Birth ? RandEffectKinds.All : RandEffectKinds.Scripts);

    /// <summary>What only heroes or only monsters have in a life, gifts from the level included.</summary>
    protected virtual void OnLifeStarted(LifeStartType startType)
    {
    }

    /// <summary>Takes everything back that was given in this life, and breaks off what the actor does.</summary>
    private void ClearLifeEffects(bool isRebirth)
    {
        ClearGuiXi();
        ClearWeaponAvatarTimerKey();
        m_GrabLevel = NoGrabLevel;
        ClearAllSkillExtras();
        ClearLyingProtect();
        ClearUpProtect();
        ClearStandProtect();
        ClearHpProtect();
        ClearHardProtect();
        MarkControl.ClearMarks();
        RandEffectControl.ClearRandEffectPandora();
        if (isRebirth)
            PandoraController.EndScriptsOnRebirth();
        else
            PandoraController.ClearPandora();
        BuffController.DeadRemoveAllBuffs();
        AbnormalControl.Clear();
        if (SkillController.IsInSkillAction())
            SkillController.ForceBreak();
        SkillController.ResetState();
        ShieldCreatorController.RemoveAll();
        ShieldController.ClearAllShield();
    }

    private void InitFirstLife()
    {
        InitProtectCheck();
        base.OnCreateFinished();
        m_GrabLevel = NoGrabLevel;
        ActionStateController.InitStates();
        if (UnitData?.Attr is { } attributes)
            StartStateId = attributes.HP < 1 ? ACTION_STATE.Dead : ACTION_STATE.Idle;
    }

    private void ResetForNextLife()
    {
        m_IsReadyDead = m_IsPreDead = IsFakeDead = IsLockHp = false;
        m_LifeState = UNIT_LIFE_STATE.Alive;
        // Who is revived before its death has played must not count as fallen.
        TimerController.Destroy(DyingTimer);
        TimerController.Destroy(DeadActionState.DeathEndTimer);
        SkillController.ResetState();
        ResetState();
    }

    private void ResetHp()
    {
        int maxHp = UnitData.Attr!.GetMaxHp(), startHp = maxHp;
        AddHp(maxHp);
        (this as Heroes.BattleHero)?.GetDealCurrentHP(ref startHp);
        if (startHp != maxHp)
            AddHp(startHp - maxHp);

        void AddHp(int hp) => UnitData.Attr.ChangeHp(hp, 0, new HPChangeInfo(HP_CHANGE_TYPE.Mechanism, 0, DAMAGE_TYPE.None), false, true, false);
    }
}
