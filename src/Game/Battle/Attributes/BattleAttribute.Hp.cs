using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Battle.Units.Monsters;
using Frameward.Game.Battle.View;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Units;
using Frameward.Game.LevelFiles;

namespace Frameward.Game.Battle.Attributes;

// The one way in which the HP of a unit changes.
public sealed partial class BattleAttribute
{
    // A killing blow above this share of max HP leaves no dying phase.
    private static readonly FFactor _hpJudgeRate = new(300);

    public int HP { get; private set; }

    /// <summary>The share of max HP that the unit has, as of the last change.</summary>
    public FFactor CurHpRate { get; private set; } = FFactor.one;

    /// <summary>What the last change asked for, after shields and caps but before the HP's bounds.</summary>
    public long LastHpChange { get; private set; }

    /// <summary>The unit's own shield, which takes damage before those of its buffs.</summary>
    public long Shield { get; private set; }

    /// <summary>While set, the HP keeps its share when max HP changes.</summary>
    public bool IsPrepareMaxHpChange { get; set; }

    /// <summary>A guild's boss in a simulated battle. It reports the damage that it takes, but keeps its full HP.</summary>
    private bool IsFakeGuildBoss => Owner is BattleMonster { monsterType: MONSTER_TYPE.Boss } && BattleManager.Instance.IsFakeGuildBossBattle();

    /// <summary>
    /// Heals by a positive value and harms by a negative one. What protects the unit comes first, unless isForce is set;
    /// a unit that is left without HP dies. triggerEntityId is who does it, 0 for nobody.
    /// </summary>
    /// <remarks>Listeners hear of each step at once and may change this unit again before the path has ended.</remarks>
    public void ChangeHp(long value, int triggerEntityId, HPChangeInfo info, bool isForce, bool showBloodHud, bool ignoreDeadAni)
    {
        if (IsHpChangeBlocked(value, isForce))
            return;
        var actor = isForce ? null : Owner as BattleActor;
        if (value < 0)
        {
            NotifyDamage(value, triggerEntityId, info.ValueType);
            if (actor != null)
                value = actor.ProtectControl.ApplyReduce(value);
            if (!isForce && value < 0 && Shield != 0 && !TryBreakShield(ref value))
                return;
        }

        FFactor maxHp = GetMaxHpF();
        long overflow = 0;
        if (actor != null && value < 0)
            value = actor.ShieldController.ApplyReduce(value);
        else if (actor != null && value > 0 && triggerEntityId != 0 && !SplitOverheal(actor, maxHp, triggerEntityId, ref value, out overflow))
            return;
        if (value == 0)
            return;

        LastHpChange = value;
        int previousHp = HP;
        FFactor instantDeathDamage = _hpJudgeRate * maxHp;
        SetHp((int)Math.Clamp(HP + value, 0, Math.Max(maxHp.integer, 0)));
        int change = HP - previousHp;
        if (overflow > 0)
            actor!.ShieldCreatorController.CheckCreateShield(overflow, Owner.EntityIndex == triggerEntityId);
        if (!isForce)
            ApplyMinHp(maxHp, previousHp, ref change);

        (Owner as BattleHero)?.CheckAutoUseHpItem();
        if (IsFakeGuildBoss)
            SetHp(maxHp.integer);
        UpdateHpViews(value, maxHp.integer, showBloodHud);
        if (Owner is BattleMonster monster)
            CheckHpConditions(monster);
        NotifyHpChange(triggerEntityId, change);
        if (HP <= 0 && !Owner.IsDead()) // who hears of the loss may have killed it
            Die(value < 0 && Math.Abs((float)value) > instantDeathDamage.integer, ignoreDeadAni);
    }

    /// <summary>Sets the HP without any of the consequences of a change.</summary>
    public void SetHp(int value)
    {
        FFactor maxHp = GetMaxHpF();
        HP = Math.Min(value, maxHp.integer);
        CurHpRate = maxHp == 0 ? FFactor.one : FFactor.NewVFactorD(HP, 1000) / maxHp;
    }

    /// <summary>Fills the HP, as far as the unit may enter the battle with all of it.</summary>
    public void ResetHpAndMp()
    {
        int hp = GetMaxHp();
        if (Owner is BattleHero hero)
            hero.GetDealCurrentHP(ref hp);
        SetHp(hp);
        if (Owner is BattleMonster { monsterType: MONSTER_TYPE.Boss }
            && BattleMain.Instance.GetLevelType() == BATTLE_LEVEL_TYPE.INSTANCE_78
            && BattleMain.Instance.LevelData is { GuildFakeHpStart: > 0 } level)
            SetHp((new FFactor(level.GuildFakeHpStart, 10000) * GetMaxHp()).integer);
        IsPrepareMaxHpChange = false;
    }

    /// <summary>Gives the unit the share of the present max HP that it had of an earlier one.</summary>
    public void RefreshMaxHP(FFactor lastValue)
    {
        FFactor maxHp = GetMaxHpF();
        FFactor hpRatio = lastValue == 0 ? FFactor.one : FFactor.NewVFactorF1000(HP) / lastValue;
        SetHp((hpRatio * maxHp).integer);
        if (Owner is BattleMonster { monsterType: MONSTER_TYPE.Boss } && !BattleManager.Instance.IsFakeGuildBossBattle())
            BattleView.Ornament.ChangeBossHpValue(Owner.EntityIndex, HP, maxHp.integer, Owner.UnitData.hpNum);
    }

    /// <summary>Lets the HP follow when an attribute changed that max HP depends on.</summary>
    public void AfterAttrChange(int slot)
    {
        if (!IsPrepareMaxHpChange)
            return;
        var (main, sub) = AttributeSlots.GetKey(slot);
        if (!DataManager.GetContainer<AttributeListingsConfig>().IsLinkMaxHp(main, sub))
            return;

        int target = (CurHpRate * GetMaxHp()).integer;
        if (target != HP && target != 0)
            ChangeHp(target - HP, Owner.EntityIndex, new HPChangeInfo(HP_CHANGE_TYPE.Battle, 0, DAMAGE_TYPE.None), false, true, false);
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
        if (Owner is BattleHero && BattleManager.Instance.Get3v3Battle() is { IsLockHeroHP: true })
            return true;
        return value < 0 && (Owner.IsRebirthProtect || !isForce && !Owner.StateController.CanBeDamage());
    }

    private void NotifyDamage(long value, int triggerEntityId, DAMAGE_TYPE type)
    {
        if (ClientPlayer.BattleType == BATTLE_TYPE.Train && Owner is BattleMonster)
            BattleMain.Instance.Statistics?.AccTrainMonsterTotalHurt(Owner.EntityIndex, value * Math.Max(GetHpRateInt(), 1));
        if (triggerEntityId != Owner.EntityIndex)
            Owner.EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnLuaStartDamageChangeHp, triggerEntityId, Math.Abs((float)value), (int)type);
    }

    /// <summary>Takes damage off the unit's own shield; false when nothing is left of it for the HP.</summary>
    private bool TryBreakShield(ref long value)
    {
        value += Shield;
        Shield = Math.Max(value, 0);
        if (Shield == 0)
            Owner.EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnShieldEmpty);
        // A blow that goes through is reported as leaving no shield, even when a listener has just set a new one.
        Owner.EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnLuaBaseShieldChange, value < 0 ? 0 : Shield);
        return value < 0;
    }

    /// <summary>
    /// Some effects turn healing above a share of max HP into a shield. Leaves the part below that line and gives the rest
    /// apart; false when all of it went into the shield.
    /// </summary>
    private bool SplitOverheal(BattleActor actor, FFactor maxHp, int triggerEntityId, ref long value, out long overflow)
    {
        overflow = 0;
        bool isSelfHeal = triggerEntityId == Owner.EntityIndex;
        int threshold = actor.ShieldCreatorController.GetMinShieldCreatorThreshold(isSelfHeal);
        if (threshold >= 100)
            return true;

        int minHp = (maxHp * (threshold + 1) / 100).integer;
        if (HP >= minHp)
        {
            actor.ShieldCreatorController.CheckCreateShield(value, isSelfHeal);
            return false;
        }
        overflow = Math.Max(HP + value - minHp, 0);
        value -= overflow;
        return true;
    }

    /// <summary>The lines below which something keeps the HP from falling.</summary>
    private void ApplyMinHp(FFactor maxHp, int previousHp, ref int change)
    {
        int newHp = previousHp + change; // listeners may have moved the HP since
        if (Owner.CanLockHp && (maxHp * Owner.LockHpLine).integer is var lockLine && HP < lockLine)
        {
            Owner.SetLockHp(true);
            SetHp(lockLine);
        }

        if (Owner is BattleActor { CanCheckGuiXiAttack: true } actor)
        {
            if (actor is { IsGuiXi: true, CurGuiXiSkill: { } current })
            {
                SetHp((current.GuiXiHpLine * maxHp).integer);
                change = 0;
            }
            else if (actor.CanGuiXi() && actor.GetGuiXiSkill() is { } skill)
            {
                int minHp = (skill.GuiXiHpLine * maxHp).integer;
                if (newHp < minHp && minHp < previousHp)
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

    private void CheckHpConditions(BattleMonster monster)
    {
        // The conditions compare with whole thousandths of max HP. Rounding up keeps the comparison exact.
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

    private void Die(bool isImmediate, bool ignoreDeadAni)
    {
        if (ClientPlayer.BattleType == BATTLE_TYPE.Train && Owner is BattleHero hero)
        {
            SetHp(1);
            hero.UpdateHpViews();
            return;
        }
        if (!Owner.IsPreDead)
            Owner.OnPreDead();
        if (isImmediate && !Owner.IsReadyDead() && !Owner.StateController.IsBeingGrab())
            Owner.Dead(ignoreDeadAni);
        else
            Owner.HpEmpty();
    }
}

/// <summary>Why HP changes: by a rule of the game or in the fight, by which skill, and by what kind of damage.</summary>
public readonly record struct HPChangeInfo(HP_CHANGE_TYPE ChangeType, int SkillId, DAMAGE_TYPE ValueType);
