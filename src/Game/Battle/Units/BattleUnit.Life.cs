using Frameward.Game.Battle.Attributes;
using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.View;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Units;

namespace Frameward.Game.Battle.Units;

// Healing, death protection and death of a unit.
public partial class BattleUnit
{
    protected const string DyingTimerName = "BodyEnd";

    /// <summary>Maximum time between losing all HP and dying. Without this limit, hits could keep a dying unit in the air forever.</summary>
    private const int MaxDyingTimeMs = 10_000;

    protected bool m_IsReadyDead, m_IsPreDead;

    private readonly OrderedMap<int, DeathProtectionConfig> deathProtectionData = new();
    private int mpRecoverTime;
    private FFactor hpRecoverValue = FFactor.zero;

    /// <summary>Uid of the script that added the active death protection, or 0 if there is none. The protection with the highest priority is active.</summary>
    public int activeDeathProtection { get; private set; }

    /// <summary>Whether <see cref="OnPreDead"/> has already been called. It must only be called once per death.</summary>
    public bool IsPreDead => m_IsPreDead;

    /// <summary>
    /// Whether the game is currently removing the unit's buffs and scripts because of its death. Until this is finished, the unit cannot be revived.
    /// </summary>
    internal bool IsDeathInProgress { get; set; }

    public bool CanLockHp { get; set; }
    /// <summary>Whether LockHpLine has already stopped the unit's HP from falling below the minimum. Stays true after healing.</summary>
    public bool IsLockHp { get; set; }

    /// <summary>The fraction of max HP below which the unit's HP cannot fall while <see cref="CanLockHp"/> is true.</summary>
    public FFactor LockHpLine { get; set; }

    /// <summary>Whether a monster plays dead. If true, the monster lies down the next time it becomes idle.</summary>
    public bool IsFakeDead { get; set; }

    /// <summary>Position where the unit's loot appears.</summary>
    protected FVector3 DropPosition => m_Position with { y = m_OriginHeight };

    public ATTACKRESULT_TYPE BeHitState { get; set; }

    /// <summary>Returns whether the unit has run out of HP and is dying or dead. Stays false if the unit is killed instantly.</summary>
    public bool IsReadyDead() => m_IsReadyDead;

    /// <summary>
    /// Returns the player's uid for a hero, or the unit's own uid for a monster or destructible object. Returns 0 for summoned monsters and all other units.
    /// </summary>
    public virtual ulong GetUid() => 0;

    public virtual void OnHpChange(int value)
    {
    }

    public void SetCanLockHp(bool isLock, int linePercent) => SetCanLockHp(isLock, new FFactor(linePercent));

    public void SetCanLockHp(bool isLock, FFactor line)
    {
        CanLockHp = isLock;
        LockHpLine = line;
    }

    public void SetLockHp(bool isLock)
    {
        if (isLock == IsLockHp)
            return;
        IsLockHp = isLock;
        OnLockHpToggle(isLock);
        EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnUnitLockHpToggle, isLock);
    }

    public virtual void OnLockHpToggle(bool isOn)
    {
    }

    public void SetFakeDead(bool isFakeDead)
    {
        if (isFakeDead == IsFakeDead)
            return;
        IsFakeDead = isFakeDead;
        EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnUnitFakeDeadStatusToggle, isFakeDead);
    }

    public void SetMaxHpChangeEnable(bool enable)
    {
        if (UnitData?.Attr is { } attributes)
            attributes.IsPrepareMaxHpChange = enable;
    }

    /// <summary>
    /// Deals damage equal to the unit's max HP. The unit can survive if it is protected, for example if it is invulnerable or has a shield. If ignoreDeadAni is
    /// true, AfterDeadState is called without waiting for the death animation.
    /// </summary>
    public void SuperKill(bool ignoreDeadAni, bool showBloodHud) => DealLethalDamage(false, showBloodHud, ignoreDeadAni);

    /// <summary>Kills the unit, even if it is invulnerable. Has no effect on a hero that is protected after a revival, and then returns false.</summary>
    public bool ForceKill() => DealLethalDamage(true, true, false);

    /// <summary>Records the unit's death and its pending loot as soon as its HP reaches 0, before the dying phase.</summary>
    public virtual void OnPreDead()
    {
        m_IsPreDead = true;
        CurScene.RecordDeathAndPendingDrops(GetUid(), DropPosition);
    }

    /// <summary>Kills a unit that has lost all HP. If CanBeDeadHurt returns true, the unit can still be hit for a short time before it dies.</summary>
    public void HpEmpty()
    {
        bool wasDying = m_IsReadyDead;
        m_IsReadyDead = true;
        OnHpEmpty();
        if (!CanBeDeadHurt())
            Dead(false);
        else if (!wasDying)
            TimerController.AddTimer(DyingTimerName, MaxDyingTimeMs, _ => FinishDying());
    }

    /// <summary>Called when the unit's HP reaches 0. The base implementation does nothing.</summary>
    public virtual void OnHpEmpty()
    {
    }

    /// <summary>Returns whether the unit can still be hit after it has lost all HP.</summary>
    public virtual bool CanBeDeadHurt() => false;

    public void Dead(bool ignoreDeadAni)
    {
        bool wasDeathInProgress = IsDeathInProgress;
        IsDeathInProgress = true;
        OnDead(ignoreDeadAni);
        IsDeathInProgress = wasDeathInProgress;
        LogicEventDispatcher.Instance.SendLogicEvent(LOGICEVENT_TYPE.UnitDead, EntityIndex);
    }

    public virtual void OnDead(bool ignoreDeadAni) => OnDeadExpand(ignoreDeadAni, false);

    /// <summary>Kills the unit, along with any summoned monsters that are configured to die with it.</summary>
    /// <param name="isOnlyResetData">If true, resets the unit instead of killing it, and kills all of its summoned monsters.</param>
    public virtual void OnDeadExpand(bool ignoreDeadAni, bool isOnlyResetData)
    {
        SetMaxHpChangeEnable(false);
        IsFakeDead = IsLockHp = false;
        hpRecoverValue = FFactor.zero;
        if (!isOnlyResetData)
        {
            EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnSelfWillDead);
            m_LifeState = UNIT_LIFE_STATE.Dead;
            CurScene.RecordDeathAndPendingDrops(GetUid(), DropPosition);
            if (GetUid() is not 0 and var uid)
                BattleMain.Instance.Statistics?.AccumulateDeadCount(uid, 1);
        }
        StopRepeatAddGravityRate();
        if (isOnlyResetData)
            CurScene.DeadLinkMonsterForce(EntityIndex, ignoreDeadAni);
        else
            CurScene.DeadLinkMonster(EntityIndex, false);
    }

    /// <summary>Removes the unit's off-screen indicator and spawns the unit's drops. Usually called when the death animation ends.</summary>
    public virtual void AfterDeadState()
    {
        BattleView.Ornament.RemoveEnemy(EntityIndex);
        CheckDropData();
    }

    /// <summary>Spawns the unit's pending drops. Monsters override this method to do nothing, because their death state spawns the drops.</summary>
    public virtual void CheckDropData() => CurScene.SpawnPendingDrops(GetUid(), DropPosition);

    public void AddDeathProtection(int configId, int srcUId)
    {
        if (deathProtectionData.ContainsKey(srcUId))
            return;
        if (DataManager.GetContainer<DeathProtectionsConfig>().GetData(configId) is not { } config)
        {
            GameLog.LogErrorFormat("DeathProtectionConfig not found : {0}", configId);
            return;
        }
        deathProtectionData.Add(srcUId, config);
        activeDeathProtection = CalcActiveDeathProtection();
    }

    public void RemoveDeathProtection(int srcUId)
    {
        if (deathProtectionData.Remove(srcUId))
            activeDeathProtection = CalcActiveDeathProtection();
    }

    public int GetActiveDeathProtectionSrc() => activeDeathProtection;
    public DeathProtectionConfig? GetActiveDeathProtectionConfig() => deathProtectionData.TryGetValue(activeDeathProtection, out var config) ? config : null;

    public int CalcActiveDeathProtection()
    {
        int source = 0, priority = 0;
        foreach (var (sourceId, config) in deathProtectionData)
            if (config.priority > priority)
                (source, priority) = (sourceId, config.priority);
        return source;
    }

    /// <summary>Heals the unit. The value is the displayed amount, which is the actual HP multiplied by <see cref="GetHpDisplayScale"/>.</summary>
    public void RecoverHp(int value, int triggerId)
    {
        if (value < 1 || UnitData.Attr is not { } attributes)
            return;
        if (attributes.ChangeHp(value / GetHpDisplayScale(), triggerId, new HPChangeInfo(HP_CHANGE_TYPE.Battle, 0, DAMAGE_TYPE.None), false, true, false))
            BattleView.Ornament.AddHp(this, Avatar.m_ModelObj, value);
    }

    /// <summary>Heals the unit by a fraction of its max HP, in thousandths.</summary>
    public void RecoverRateHp(int value, int triggerId)
    {
        var displayedAmount = new FFactor(value) * (UnitData.Attr?.GetMaxHp() ?? 0) * GetHpDisplayScale();
        RecoverHp(BattleHelper.ClampInt(displayedAmount.longValue, 0, int.MaxValue), triggerId);
    }

    /// <summary>Applies HP regeneration once per second. Fractional HP is carried over.</summary>
    public void UpdateRecover(int delta)
    {
        if (UnitData?.Attr is not { } attributes)
            return;

        mpRecoverTime += delta;
        if (mpRecoverTime < 1000)
            return;
        if (attributes.HP == attributes.GetMaxHp())
        {
            // Only clear the accumulated amount. The regeneration timer keeps running at full HP, so that regeneration starts as soon as the unit loses HP.
            hpRecoverValue = FFactor.zero;
            return;
        }
        mpRecoverTime = 0;

        var treatmentRate = attributes.GetValue(BATTLE_ATTR_TYPE.HighAttr, (int)BATTLE_HIGH_ATTR.BeGlobalTreatEffRate) + 1;
        hpRecoverValue += attributes.GetValue(BATTLE_ATTR_TYPE.HighAttr, (int)BATTLE_HIGH_ATTR.HpRecover) / 60 * treatmentRate;
        int rate = GetHpDisplayScale(), healed = (hpRecoverValue / rate).integer;
        if (healed < 1)
            return;
        hpRecoverValue -= (long)healed * rate;
        ChangeTargetHp(this, healed, 0, DAMAGE_TYPE.None);
    }

    private void FinishDying()
    {
        if (IsAlive())
            Dead(false);
    }

    /// <summary>
    /// Deals lethal damage to the unit. Unless isForce is set, shields can absorb the damage. Returns false if the unit cannot be damaged.
    /// </summary>
    private bool DealLethalDamage(bool isForce, bool showBloodHud, bool ignoreDeadAni) =>
        UnitData.Attr is { } attributes
        && attributes.ChangeHp(-Math.Max(attributes.HP, attributes.GetMaxHp()), 0, new HPChangeInfo(HP_CHANGE_TYPE.Battle, 0, DAMAGE_TYPE.None),
            isForce, showBloodHud, ignoreDeadAni);
}

/// <summary>A critical hit multiplier that a script has added to a unit. Has no effect, because the critical hit calculation ignores it.</summary>
public sealed class BattleCritData
{
    /// <summary>Unused. The weight of this entry in a random selection, not a percentage.</summary>
    public int probability;
    public int multiple;
}
