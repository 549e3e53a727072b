using Frameward.Game.Battle.Attributes;
using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Skills;
using Frameward.Game.Battle.States;

namespace Frameward.Game.Battle.Units;

/// <summary>Reasons why a new life of an actor starts.</summary>
public enum LifeStartType
{
    /// <summary>The actor was just created.</summary>
    Birth,

    /// <summary>The actor was dead.</summary>
    Rebirth,

    /// <summary>The actor is reset without dying, between two rounds or when its scene layer changes.</summary>
    Reset,
}

// The life of an actor. StartLife adds everything that belongs to a single life, and OnDeadExpand removes it. Position, layer, rage, items and hatred are kept
// after a death. The first life and later ones use a different order of steps, which is part of the game rules.
public partial class BattleActor
{
    public override void OnCreateFinished() => StartLife(LifeStartType.Birth);

    public virtual void Rebirth() => StartLife(LifeStartType.Rebirth);

    protected void StartLife(LifeStartType startType)
    {
        bool isBirth = startType == LifeStartType.Birth;
        // Scripts can also change dead actors and revive living ones. Remove their effects before the attributes are rebuilt.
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

    /// <summary>Removes everything that belongs to the current life. With isOnlyResetData, the actor is reset but does not die.</summary>
    public override void OnDeadExpand(bool ignoreDeadAni, bool isOnlyResetData)
    {
        base.OnDeadExpand(ignoreDeadAni, isOnlyResetData);
        ClearLifeEffects(isRebirth: false);
        if (!isOnlyResetData)
            ActionStateController.EnterState(ACTION_STATE.Dead, [ignoreDeadAni], true);
    }

    /// <summary>
    /// Builds the attributes before random effects are applied. Without an override, an actor keeps its attributes, including all changes, when it is revived.
    /// </summary>
    protected virtual void BuildAttributes(LifeStartType startType)
    {
    }

    /// <summary>Applies the random effects. A later life only needs the scripts, because changes to attributes and skills are kept after a death.</summary>
    protected virtual void ApplyRandEffects(LifeStartType startType) =>
        RandEffectControl.ApplyRandEffects(startType == LifeStartType.Birth ? RandEffectKinds.All : RandEffectKinds.Scripts);

    /// <summary>Applies what is specific to heroes or monsters at the start of a life, including the buffs of the level.</summary>
    protected virtual void OnLifeStarted(LifeStartType startType)
    {
    }

    /// <summary>Removes everything that was added during the current life and interrupts the current skill.</summary>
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
        // Cancel the death timers. The actor may have been revived before its death animation has ended.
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
