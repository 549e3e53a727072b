using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Battle.Units.Monsters;
using Frameward.Game.Battle.View;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Units;
using Frameward.Game.LevelFiles;

namespace Frameward.Game.Battle.Attributes;

// All changes to the HP of a unit.
public sealed partial class BattleAttribute
{
    // Some monsters stay alive for a short time at 0 HP (see CanBeDeadHurt). A lethal hit that deals more than 30% of max HP kills them immediately, unless
    // they are grabbed.
    private static readonly FFactor m_HpJudgeRate = new(300);

    public int HP { get; private set; }

    /// <summary>The ratio of current to maximum HP, as of the last HP change.</summary>
    public FFactor CurHpRate { get; private set; } = FFactor.one;

    /// <summary>The last HP change after shields and damage caps, before clamping to the valid HP range.</summary>
    public long LastHpChange { get; private set; }

    /// <summary>The unit's base shield. It absorbs damage before all other shields.</summary>
    public long Shield { get; private set; }

    /// <summary>Whether a change in max HP also scales the current HP. Switched on when the unit has spawned, and off when it dies.</summary>
    public bool IsPrepareMaxHpChange { get; set; }

    /// <summary>Whether the unit is the boss of a simulated guild battle. Its HP returns to the maximum after each change.</summary>
    private bool IsFakeGuildBoss => Owner is BattleMonster { monsterType: MONSTER_TYPE.Boss } && BattleManager.Instance.IsFakeGuildBossBattle();

    /// <summary>
    /// Heals the unit (positive value) or damages it (negative value). Returns false if the change was blocked, for example because the unit is dead or
    /// invulnerable. Only show and count the change if the result is true. Damage that a shield absorbs is not blocked.
    /// </summary>
    /// <remarks>
    /// If isForce is set, shields and damage caps are ignored. triggerEntityId is the unit that causes the change, or 0 for none. If showBloodHud is set, the
    /// HP bar above a monster is updated. If ignoreDeadAni is set, the death animation still plays, but the game does not wait for it to end. Event listeners
    /// can change the HP again during this call.
    /// </remarks>
    public bool ChangeHp(long value, int triggerEntityId, HPChangeInfo info, bool isForce, bool showBloodHud, bool ignoreDeadAni)
    {
        if (IsHpChangeBlocked(value, isForce))
            return false;
        var actor = isForce ? null : Owner as BattleActor;
        if (value < 0)
        {
            ReportIncomingDamage(value, triggerEntityId, info.ValueType);
            if (actor != null)
                value = actor.ProtectControl.ApplyReduce(value);
            if (!isForce && value < 0 && Shield != 0)
            {
                AbsorbDamageWithShield(ref value);
                if (value >= 0)
                    return true;
            }
        }

        FFactor maxHp = GetMaxHpF();
        bool isSelfHeal = triggerEntityId == Owner.EntityIndex;
        long healingForShield = 0;
        if (actor != null && value < 0)
            value = actor.ShieldController.ApplyReduce(value);
        else if (actor != null && value > 0 && triggerEntityId != 0)
        {
            healingForShield = GetHealingConvertedToShield(actor, maxHp, value, isSelfHeal);
            value -= healingForShield;
            if (value == 0)
                actor.ShieldCreatorController.CheckCreateShield(healingForShield, isSelfHeal);
        }
        if (value == 0)
            return true;

        LastHpChange = value;
        int previousHp = HP;
        FFactor instantDeathDamage = m_HpJudgeRate * maxHp;
        SetHp((int)Math.Clamp(HP + value, 0, Math.Max(maxHp.integer, 0)));
        int change = HP - previousHp;
        if (healingForShield > 0) // after the HP change, because healing only becomes a shield while the HP is high enough
            actor!.ShieldCreatorController.CheckCreateShield(healingForShield, isSelfHeal);
        if (!isForce)
            EnforceMinimumHp(maxHp, previousHp, ref change);

        ShowAndNotifyHpChange(triggerEntityId, value, change, showBloodHud);
        if (HP <= 0 && !Owner.IsDead()) // a listener may already have killed the unit
            Die(value < 0 && Math.Abs((float)value) > instantDeathDamage.integer, ignoreDeadAni);
        return true;
    }

    /// <summary>
    /// Sets the HP of a living unit when this is neither damage nor healing, for example because its max HP has fallen. Ignores shields and all other protection,
    /// and never kills the unit. Raises the same events as <see cref="ChangeHp"/>. triggerEntityId is the unit that causes the change, or 0 for none.
    /// </summary>
    public void AdjustHp(int hp, int triggerEntityId)
    {
        if (Owner.IsDead())
            return;
        int previousHp = HP;
        SetHp(Math.Max(hp, 1));
        int change = HP - previousHp;
        ShowAndNotifyHpChange(triggerEntityId, change, change, true);
    }

    /// <summary>Sets the HP without raising events, updating the display or killing the unit.</summary>
    public void SetHp(int value)
    {
        FFactor maxHp = GetMaxHpF();
        HP = Math.Min(value, maxHp.integer);
        CurHpRate = maxHp == 0 ? FFactor.one : FFactor.NewVFactorD(HP, 1000) / maxHp;
    }

    /// <summary>Sets the HP to the maximum, or to a lower value if the unit starts the battle with reduced HP. Units have no MP.</summary>
    public void ResetHpAndMp()
    {
        int hp = GetMaxHp();
        if (Owner is BattleHero hero)
            hero.GetDealCurrentHP(ref hp);
        SetHp(hp);
        // In INSTANCE_78 levels, the server sets the initial HP of the boss, in ten-thousandths of its max HP.
        if (Owner is BattleMonster { monsterType: MONSTER_TYPE.Boss }
            && BattleMain.Instance.GetLevelType() == BATTLE_LEVEL_TYPE.INSTANCE_78
            && BattleMain.Instance.LevelData is { GuildFakeHpStart: > 0 } level)
            SetHp((new FFactor(level.GuildFakeHpStart, 10000) * GetMaxHp()).integer);
        IsPrepareMaxHpChange = false;
    }

    /// <summary>
    /// Scales the current HP in proportion to the new max HP. Only call this if IsPrepareMaxHpChange was false when max HP changed, because otherwise the HP
    /// has already been scaled.
    /// </summary>
    /// <param name="lastValue">The previous max HP.</param>
    public void RefreshMaxHP(FFactor lastValue)
    {
        FFactor maxHp = GetMaxHpF();
        FFactor hpRatio = lastValue == 0 ? FFactor.one : FFactor.NewVFactorF1000(HP) / lastValue;
        SetHp((hpRatio * maxHp).integer);
        if (Owner is BattleMonster { monsterType: MONSTER_TYPE.Boss } && !BattleManager.Instance.IsFakeGuildBossBattle())
            BattleView.Ornament.ChangeBossHpValue(Owner.EntityIndex, HP, maxHp.integer, Owner.UnitData.hpNum);
        else if (IsPrepareMaxHpChange && Owner is BattleHero hero) // not while the hero is being created
            hero.UpdateHpViews();
    }

    /// <summary>If the changed attribute affects max HP, adjusts the current HP so that the HP ratio stays the same.</summary>
    public void AfterAttrChange(int slot)
    {
        if (!IsPrepareMaxHpChange)
            return;
        var (main, sub) = AttributeSlots.GetKey(slot);
        if (!DataManager.GetContainer<AttributeListingsConfig>().IsLinkMaxHp(main, sub))
            return;

        int target = (CurHpRate * GetMaxHp()).integer;
        if (target == 0)
            return;
        if (target < HP)
            AdjustHp(target, Owner.EntityIndex);
        else if (target > HP)
            ChangeHp(target - HP, Owner.EntityIndex, new HPChangeInfo(HP_CHANGE_TYPE.Battle, 0, DAMAGE_TYPE.None), false, true, false);
    }

    /// <summary>Updates the movement speed and the HP after the rage state has started or ended, if the unit has bonuses that only apply during rage.</summary>
    public void ApplyRageBonuses()
    {
        if (overlayData.IsChangedByRage(AttributeSlots.GetSlot(BATTLE_EXTRA_ATTR.MoveSpeedRate)))
            (Owner as BattleActor)?.UpdateMoveSpeed();
        int maxHpSlot = AttributeSlots.GetSlot(BATTLE_HIGH_ATTR.MaxHp);
        if (overlayData.IsChangedByRage(maxHpSlot))
            AfterAttrChange(maxHpSlot);
    }

    public void SetShield(long value)
    {
        if (Owner.IsDead())
            return;
        Shield = value;
        Owner.EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnLuaBaseShieldChange, Shield);
    }

    private bool IsHpChangeBlocked(long value, bool isForce)
    {
        if (Owner.IsDead())
            return true;
        if (Owner is BattleHero && BattleMain.Instance.Battle is { } battle && (value < 0 ? !battle.CanHeroesLoseHp : battle.IsLockHeroHP))
            return true;
        return value < 0 && (Owner.IsRebirthProtect || !isForce && !Owner.StateController.CanBeDamage());
    }

    private void ReportIncomingDamage(long value, int triggerEntityId, DAMAGE_TYPE type)
    {
        if (ClientPlayer.BattleType == BATTLE_TYPE.Train && Owner is BattleMonster)
            BattleMain.Instance.Statistics?.AccTrainMonsterTotalHurt(Owner.EntityIndex, value * GetHpDisplayScale());
        if (triggerEntityId != Owner.EntityIndex)
            Owner.EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnLuaStartDamageChangeHp, triggerEntityId, Math.Abs((float)value), (int)type);
    }

    /// <summary>
    /// Reduces damage by the amount that the base shield can absorb. Damage is passed as a negative value. If the value is 0 or higher after the call, the
    /// shield has absorbed all damage.
    /// </summary>
    private void AbsorbDamageWithShield(ref long value)
    {
        value += Shield;
        Shield = Math.Max(value, 0);
        if (Shield == 0)
            Owner.EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnShieldEmpty);
        // If the shield did not absorb all damage, report 0, even if an OnShieldEmpty listener has already added a new shield.
        Owner.EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnLuaBaseShieldChange, value < 0 ? 0 : Shield);
    }

    /// <summary>Returns the part of the healing that becomes a shield instead of restoring HP.</summary>
    private long GetHealingConvertedToShield(BattleActor actor, FFactor maxHp, long healing, bool isSelfHeal)
    {
        int threshold = actor.ShieldCreatorController.GetMinShieldCreatorThreshold(isSelfHeal);
        if (threshold >= 100)
            return 0;
        int thresholdHp = (maxHp * (threshold + 1) / 100).integer;
        int missingHp = Math.Max(thresholdHp - HP, 0);
        return Math.Max(healing - missingHp, 0);
    }

    /// <summary>
    /// Applies the effects that keep the HP above a minimum: HP lock, last stand (GuiXi) and death protection. Only last stand adjusts the change parameter,
    /// which is reported to listeners.
    /// </summary>
    private void EnforceMinimumHp(FFactor maxHp, int previousHp, ref int change)
    {
        int newHp = previousHp + change; // listeners may have changed the HP in the meantime
        if (Owner.CanLockHp && (maxHp * Owner.LockHpLine).integer is var lockLine && HP < lockLine)
        {
            Owner.SetLockHp(true);
            SetHp(lockLine);
        }

        if (Owner is BattleActor { CanCheckGuiXiAttack: true } actor)
        {
            // The last stand starts when a hit takes the HP below the line. If the HP is already at or below the line, only a lethal hit starts it. The last
            // stand never heals, so the minimum is at most the HP before the hit.
            if (actor is { IsGuiXi: true, CurGuiXiSkill: { } current })
            {
                int minHp = Math.Min((current.GuiXiHpLine * maxHp).integer, previousHp);
                if (newHp < minHp)
                {
                    SetHp(minHp);
                    change = minHp - previousHp;
                }
            }
            else if (actor.CanGuiXi() && actor.GetGuiXiSkill() is { } skill)
            {
                int line = (skill.GuiXiHpLine * maxHp).integer, minHp = Math.Min(line, previousHp);
                if (newHp < minHp && (line < previousHp || newHp == 0))
                {
                    SetHp(minHp);
                    actor.SetIsGuiXi(true, skill);
                    Owner.EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.EnterGuiXiState, Owner.EntityIndex);
                    change = minHp - previousHp;
                }
            }
        }

        if (HP == 0 && Owner.activeDeathProtection != 0 && Owner.GetActiveDeathProtectionConfig() is { } protection)
        {
            SetHp((maxHp * new FFactor(protection.heal)).integer);
            Owner.EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnLuaActiveDeathProtection, Owner.activeDeathProtection);
        }
    }

    private void ShowAndNotifyHpChange(int triggerEntityId, long changeWithOverkill, int change, bool showBloodHud)
    {
        (Owner as BattleHero)?.CheckAutoUseHpItem();
        int maxHp = GetMaxHp();
        if (IsFakeGuildBoss)
            SetHp(maxHp);
        UpdateHpViews(changeWithOverkill, maxHp, showBloodHud);
        if (Owner is BattleMonster monster)
            CheckMonsterHpConditions(monster);
        NotifyHpChange(triggerEntityId, change);
    }

    private void CheckMonsterHpConditions(BattleMonster monster)
    {
        // Round up, so that conditions such as "HP at or below 30 percent" are not met too early.
        int spawnId = monster.monsterData.m_SpawnId, hpRatio = (int)((CurHpRate.nom * 1000 + CurHpRate.den - 1) / CurHpRate.den);
        monster.CurScene.CheckBehaviorEnterCondition(LevelBehaviorEnterConditionType.MonsterHp, spawnId, hpRatio);
        monster.CurScene.CheckActionCondition(LevelScenePhaseConditionType.MonsterHp, spawnId, hpRatio);
    }

    private void NotifyHpChange(int triggerEntityId, int change)
    {
        Owner.EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnLuaHpChange, change);
        if (Owner is BattleMonster && Owner.HasMaster() && Owner.GetMaster() is BattleUnit master)
            master.EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnLuaHpChangeToMaster, triggerEntityId, change);
        Owner.OnHpChange(change);
    }

    /// <summary>
    /// Kills the unit, but leaves heroes in training battles with 1 HP. If isImmediate is false, some monsters stay at 0 HP for a short time before they die.
    /// </summary>
    private void Die(bool isImmediate, bool ignoreDeadAni)
    {
        if (ClientPlayer.BattleType == BATTLE_TYPE.Train && Owner is BattleHero hero)
        {
            SetHp(1);
            hero.UpdateHpViews();
            return;
        }
        bool wasDeathInProgress = Owner.IsDeathInProgress;
        Owner.IsDeathInProgress = true;
        if (!Owner.IsPreDead)
            Owner.OnPreDead();
        Owner.IsDeathInProgress = wasDeathInProgress;
        if (isImmediate && !Owner.IsReadyDead() && !Owner.StateController.IsBeingGrab())
            Owner.Dead(ignoreDeadAni);
        else
            Owner.HpEmpty();
    }
}

/// <summary>Describes an HP change. Only ValueType, the damage type, is used.</summary>
public readonly record struct HPChangeInfo(HP_CHANGE_TYPE ChangeType, int SkillId, DAMAGE_TYPE ValueType);
