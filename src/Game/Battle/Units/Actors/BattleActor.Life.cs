using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Skills;
using Frameward.Game.Battle.States;

namespace Frameward.Game.Battle.Units;

/// <summary>Reasons for initializing or resetting an actor.</summary>
public enum SpawnReason
{
    /// <summary>The actor was just created.</summary>
    Birth,

    /// <summary>The actor was revived, or a script reset the actor while it was still alive.</summary>
    Rebirth,

    /// <summary>The actor is reset without dying, for example between two rounds.</summary>
    Reset,
}

// Spawning, death and revival of an actor. The order of the steps in Spawn affects battle results.
public partial class BattleActor
{
    public override void OnCreateFinished() => Spawn(SpawnReason.Birth);

    /// <summary>Revives the actor, or resets it if it is still alive.</summary>
    public virtual void Rebirth() => Spawn(SpawnReason.Rebirth);

    /// <summary>Initializes a new actor or resets an existing one.</summary>
    protected void Spawn(SpawnReason spawnReason)
    {
        bool isBirth = spawnReason == SpawnReason.Birth;
        // When an actor is revived, remove the temporary effects that scripts have added since its death.
        if (!isBirth)
            ClearTemporaryEffects(isRebirth: true);
        BuildAttributesAndSkills(spawnReason);
        if (isBirth)
            InitOnFirstSpawn();
        else
            ResetOnRespawn();
        ApplyRandEffects(spawnReason);
        if (BattleMain.Instance.GetLevelType() != BATTLE_LEVEL_TYPE.Guide)
            ApplyLevelSkill(spawnReason);
        if (isBirth)
        {
            EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnCreateFinish);
            EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnRandEffectsApplyFinish);
        }
        else
        {
            PandoraController.StartScriptsAfterRevival();
            RestoreHp();
        }
        OnSpawned(spawnReason);
    }

    /// <summary>Removes temporary effects such as buffs, and kills the actor unless isOnlyResetData is true.</summary>
    public override void OnDeadExpand(bool ignoreDeadAni, bool isOnlyResetData)
    {
        base.OnDeadExpand(ignoreDeadAni, isOnlyResetData);
        ClearTemporaryEffects(isRebirth: false);
        if (!isOnlyResetData)
            ActionStateController.EnterState(ACTION_STATE.Dead, [ignoreDeadAni], true);
    }

    /// <summary>Builds the actor's attributes and skills. Called before bonus effects are applied.</summary>
    protected virtual void BuildAttributesAndSkills(SpawnReason spawnReason)
    {
    }

    /// <summary>
    /// Applies the bonus effects of equipment, affixes and similar sources. After a revival, heroes reapply all effects. Other actors only restart the scripts
    /// of these effects, because they keep their changed attributes and skills.
    /// </summary>
    protected virtual void ApplyRandEffects(SpawnReason spawnReason) =>
        RandEffectControl.ApplyRandEffects(spawnReason == SpawnReason.Birth ? BonusEffectKinds.All : BonusEffectKinds.Scripts);

    /// <summary>Called at the end of each spawn, revival or reset.</summary>
    protected virtual void OnSpawned(SpawnReason spawnReason)
    {
    }

    /// <summary>Removes buffs, shields and other temporary effects from the actor, and interrupts its current skill.</summary>
    private void ClearTemporaryEffects(bool isRebirth)
    {
        ClearGuiXi();
        ClearWeaponAvatarTimerKey();
        m_GrabLevel = NoGrabLevel;
        ClearAllSkillTimingModifiers();
        ClearLyingProtect();
        ClearUpProtect();
        ClearStandProtect();
        ClearHpProtect();
        ClearHardProtect();
        MarkControl.ClearMarks();
        RandEffectControl.ClearRandEffectPandora();
        if (isRebirth)
            PandoraController.EndScriptsOnRevival();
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

    private void InitOnFirstSpawn()
    {
        InitProtectCheck();
        base.OnCreateFinished();
        m_GrabLevel = NoGrabLevel;
        ActionStateController.InitStates();
        if (UnitData?.Attr is { } attributes)
            StartStateId = attributes.HP < 1 ? ACTION_STATE.Dead : ACTION_STATE.Idle;
    }

    private void ResetOnRespawn()
    {
        m_IsReadyDead = m_IsPreDead = IsFakeDead = IsLockHp = false;
        m_LifeState = UNIT_LIFE_STATE.Alive;
        // Cancel the death timers, because the actor may have been revived before its death animation ended.
        TimerController.Destroy(DyingTimerName);
        TimerController.Destroy(DeadActionState.DeathEndTimerName);
        SkillController.ResetState();
        ResetState();
    }

    /// <summary>Restores the actor to full HP. If scripts have reduced a hero's starting HP, restores the hero to that value instead.</summary>
    private void RestoreHp()
    {
        int hp = UnitData.Attr!.GetMaxHp();
        (this as Heroes.BattleHero)?.GetDealCurrentHP(ref hp);
        UnitData.Attr.AdjustHp(hp, 0);
    }
}
