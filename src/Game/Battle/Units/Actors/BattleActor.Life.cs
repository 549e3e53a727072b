using Frameward.Game.Battle.Attributes;
using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Skills;
using Frameward.Game.Battle.States;

namespace Frameward.Game.Battle.Units;

/// <summary>How a life begins.</summary>
public enum LifeStart
{
    /// <summary>The actor has just been made.</summary>
    Birth,

    /// <summary>It was dead.</summary>
    Rebirth,

    /// <summary>It is made as new without dying, between two rounds or on its way to another layer.</summary>
    Renewal,
}

// A life from its beginning to its end. What a life brings is given in BeginLife and taken back in OnDeadExpand, and nowhere else; what is in
// neither outlives a death: where the actor stands, its layer, its rage, what it holds, whom it hates. Where a birth and a later life differ in
// their order, that order is a rule of the game.
public partial class BattleActor
{
    public override void OnCreateFinished() => BeginLife(LifeStart.Birth);

    public virtual void Rebirth() => BeginLife(LifeStart.Rebirth);

    protected void BeginLife(LifeStart how)
    {
        bool isBirth = how == LifeStart.Birth;
        // Scripts also change the dead and revive the living, and nothing of that may be taken off the new sheet later.
        if (!isBirth)
            EndGifts(isReborn: true);
        BuildSheet(how);
        if (isBirth)
            ComeToLife();
        else
            Rise();
        ApplyRandEffects(how);
        if (BattleMain.Instance.GetLevelType() != BATTLE_LEVEL_TYPE.Guide)
            ApplyLevelSkill(how);
        if (isBirth)
        {
            EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnCreateFinish);
            EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnRandEffectsApplyFinish);
        }
        else
        {
            PandoraController.BeginNextLife();
            FillHp();
        }
        BeginOwnLife(how);
    }

    /// <summary>Ends everything that belongs to the actor's life; with isOnlyResetData the actor lives on, as new.</summary>
    public override void OnDeadExpand(bool ignoreDeadAni, bool isOnlyResetData)
    {
        base.OnDeadExpand(ignoreDeadAni, isOnlyResetData);
        EndGifts(isReborn: false);
        if (!isOnlyResetData)
            ActionStateController.EnterState(ACTION_STATE.Dead, [ignoreDeadAni], true);
    }

    /// <summary>Builds the attributes up to the random effects. Whoever leaves this out keeps those of its birth, with all that was added since.</summary>
    protected virtual void BuildSheet(LifeStart how)
    {
    }

    /// <summary>Scripts end with a life. What the effects do to attributes and skills is as lasting as these.</summary>
    protected virtual void ApplyRandEffects(LifeStart how) =>
        RandEffectControl.ApplyRandEffects(how == LifeStart.Birth ? RandEffects.All : RandEffects.Scripts);

    /// <summary>What only heroes or only monsters have in a life, gifts from the level included.</summary>
    protected virtual void BeginOwnLife(LifeStart how)
    {
    }

    /// <summary>Takes everything back that was given in this life, and breaks off what the actor does.</summary>
    private void EndGifts(bool isReborn)
    {
        ClearGuiXi();
        ClearWeaponAvatarTimerKey();
        m_GrabLevel = NoGrab;
        ClearAllSkillExtras();
        ClearLyingProtect();
        ClearUpProtect();
        ClearStandProtect();
        ClearHpProtect();
        ClearHardProtect();
        MarkControl.ClearMarks();
        RandEffectControl.ClearRandEffectPandora();
        if (isReborn)
            PandoraController.EndOldLife();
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

    private void ComeToLife()
    {
        InitProtectCheck();
        base.OnCreateFinished();
        m_GrabLevel = NoGrab;
        ActionStateController.InitStates();
        if (UnitData?.Attr is { } attributes)
            StartStateId = attributes.HP < 1 ? ACTION_STATE.Dead : ACTION_STATE.Idle;
    }

    private void Rise()
    {
        m_IsReadyDead = m_IsPreDead = IsFakeDead = IsLockHp = false;
        m_LifeState = UNIT_LIFE_STATE.Alive;
        // Who is revived before its death has played must not count as fallen.
        TimerController.Destroy(BodyTimer);
        TimerController.Destroy(DeadActionState.EndTimer);
        SkillController.ResetState();
        ResetState();
    }

    private void FillHp()
    {
        int maxHp = UnitData.Attr!.GetMaxHp(), startHp = maxHp;
        Gain(maxHp);
        (this as Heroes.BattleHero)?.GetDealCurrentHP(ref startHp);
        if (startHp != maxHp)
            Gain(startHp - maxHp);

        void Gain(int hp) => UnitData.Attr.ChangeHp(hp, 0, new HPChangeInfo(HP_CHANGE_TYPE.Mechanism, 0, DAMAGE_TYPE.None), false, true, false);
    }
}
