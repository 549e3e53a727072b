using Frameward.Game.Battle.Attributes;
using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Skills;
using Frameward.Game.Battle.States;

namespace Frameward.Game.Battle.Units;

/// <summary>Reasons for initializing or resetting an actor.</summary>
public enum LifeStartType
{
    /// <summary>The actor was just created.</summary>
    Birth,

    /// <summary>The actor was revived.</summary>
    Rebirth,

    /// <summary>The actor is reset without dying, either between two rounds or after a change of its scene layer.</summary>
    Reset,
}

// Spawning, death and revival of an actor. StartLife adds all effects that end with the actor's death,
// and OnDeadExpand removes them. The order of the steps affects battle results.
public partial class BattleActor
{
    public override void OnCreateFinished() => StartLife(LifeStartType.Birth);

    public virtual void Rebirth() => StartLife(LifeStartType.Rebirth);

    protected void StartLife(LifeStartType startType)
    {
        bool isBirth = startType == LifeStartType.Birth;
        // Remove leftover effects first. They can exist even after a death, because scripts can add effects to dead actors and revive living ones.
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

    /// <summary>Ends the current life and removes everything that belongs to it. If isOnlyResetData is true, the actor is reset without dying.</summary>
    public override void OnDeadExpand(bool ignoreDeadAni, bool isOnlyResetData)
    {
        base.OnDeadExpand(ignoreDeadAni, isOnlyResetData);
        ClearLifeEffects(isRebirth: false);
        if (!isOnlyResetData)
            ActionStateController.EnterState(ACTION_STATE.Dead, [ignoreDeadAni], true);
    }

    /// <summary>
    /// Builds the attributes before random effects are applied. The default implementation does nothing, so a revived actor keeps its attributes and all
    /// changes to them.
    /// </summary>
    protected virtual void BuildAttributes(LifeStartType startType)
    {
    }

    /// <summary>
    /// Applies the random effects of equipment, affixes and similar sources. A revived actor keeps
    /// its changed attributes and skills, so only scripts are restarted.
    /// </summary>
    protected virtual void ApplyRandEffects(LifeStartType startType) =>
        RandEffectControl.ApplyRandEffects(startType == LifeStartType.Birth ? RandEffectKinds.All : RandEffectKinds.Scripts);

    /// <summary>Called at the start of every life. Heroes and monsters override this to apply the buffs of the level and similar effects.</summary>
    protected virtual void OnLifeStarted(LifeStartType startType)
    {
    }

    /// <summary>Removes all effects that were added during the current life and interrupts the current skill.</summary>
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
        // Cancel the death timers, because the actor may have been revived before its death animation ended.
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
