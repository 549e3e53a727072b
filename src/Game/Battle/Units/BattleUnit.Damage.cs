using Frameward.Game.Battle.Attributes;
using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Skills;
using Frameward.Game.Battle.Statistics;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Battle.Units.Monsters;
using Frameward.Game.Battle.View;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Battle.Units;

// Damage calculation and statistics. The UI displays HP and damage multiplied by GetHpDisplayScale.
// Amounts in this file are unscaled unless a comment says otherwise.
public partial class BattleUnit
{
    /// <summary>Extra damage that scripts have added to the next hit, keyed by the target's entity id.</summary>
    private readonly Dictionary<int, long> AttackExtraDamageDic = [];

    public void AddAttackTargetExtraDamageRate(int targetEntityId, long value) =>
        AttackExtraDamageDic[targetEntityId] = AttackExtraDamageDic.GetValueOrDefault(targetEntityId) + value;

    /// <summary>Determines the result and damage of a hit and stores them in the attack info.</summary>
    public virtual ATTACKRESULT_TYPE CalcHitDamage(ref AttackInfo attackInfo)
    {
        attackInfo.damageResult = ATTACKRESULT_TYPE.None;
        if (attackInfo.Target is not BattleActor { UnitData.Attr: { } defence } target)
            return ATTACKRESULT_TYPE.None;
        // damageResult stays None, so that the hit is not displayed or counted in the statistics.
        if (attackInfo.damageOutputType == HIT_OUTPUT_TYPE.DAMAGE && (!target.StateController.CanBeDamage() || IsHitOutsideFight(attackInfo)))
            return ATTACKRESULT_TYPE.Avoid;
        if (attackInfo.EffectConfig.damageEffect is not { atkType: not 0 } effect || UnitData?.Attr is not { } attack)
            return ATTACKRESULT_TYPE.None;

        attackInfo.damageType = (DAMAGE_TYPE)effect.atkType;
        attackInfo.damageElementType = (DAMAGE_ELEMENT_TYPE)effect.elementType;
        var result = attack.GetAttackResult(defence, attackInfo.damageType, ref attackInfo.damageElementType,
            attackInfo.EffectConfig, attackInfo.EffectAttrConfig, attackInfo.ExtraSkillIncreaseRate, out attackInfo.damageValue);
        if (attackInfo.damageOutputType != HIT_OUTPUT_TYPE.DAMAGE)
            return attackInfo.damageResult = result;

        // Adding a buff is not a hit, so it does not use up a charge.
        if (result != ATTACKRESULT_TYPE.Miss && attackInfo.HitSource != HIT_SOURCE.Buff && target.BuffController.GetDamageAvoidBuff() is { } avoidance)
        {
            avoidance.AvoidDamage();
            result = ATTACKRESULT_TYPE.Avoid;
        }
        long damage = (attack.GetFinalRate(defence, IsTargetFacingThisUnit(target), attackInfo.ExtraFinalDamage) * attackInfo.damageValue).longValue;
        // The damage is never less than the effect's fixed damage. The config specifies the fixed damage in displayed HP, not in internal HP.
        long fixedDamage = (long)BattleEffectAttrsConfig.GetIntAttrValue(attackInfo.EffectAttrConfig, BATTLE_EFFECT_ATTR_TYPE.DamageFixedValue)
            + BattleEffectAttrsConfig.GetIntAttrValue(attackInfo.EffectAttrConfig, BATTLE_EFFECT_ATTR_TYPE.TrueFixDamage);
        attackInfo.damageValue = target.GetProtectDamageValue(Math.Max(damage, fixedDamage / target.GetHpDisplayScale()));
        var attachedRate = attack.GetValue(BATTLE_ATTR_TYPE.Abnormal, (int)BATTLE_ABNORMAL_ATTR.AddDamageRate);
        attackInfo.attachDamageValue = (attachedRate * attackInfo.damageValue).longValue;
        return attackInfo.damageResult = result;
    }

    /// <summary>If a buff links the target to another unit, deals part of the damage to that unit as well.</summary>
    public void DamageJump(BattleActor target, AttackInfo attackInfo, int skillId)
    {
        if (target.BuffController.GetDamageJumpTarget() is not { } partner || !partner.IsAlive() || !partner.StateController.CanBeHit())
            return;
        int jumpRate = target.BuffController.GetDamageJumpHurtRate();
        long value = (new FFactor(jumpRate) * attackInfo.damageValue * target.GetHpDisplayScale() / partner.GetHpDisplayScale()).longValue;
        if (jumpRate < 1 || value < 1)
            return;

        ChangeTargetHp(partner, -value, skillId, attackInfo.damageType);
        long extra = DealExtraDamage(partner, skillId, attackInfo.damageType);
        DamageStat(new HitStatistics(attackInfo) { IsDamageJump = true, JumpTarget = partner, JumpAttackDamage = value, JumpAttackExtraDamage = extra });
    }

    /// <summary>Adds a hit to the battle statistics and displays its damage numbers.</summary>
    public void DamageStat(in HitStatistics info)
    {
        if (info.AttackInfo is not { damageResult: not ATTACKRESULT_TYPE.None } hit)
            return;
        if ((info is { IsDamageJump: true, JumpTarget: { } partner } ? partner : hit.Target) is not { } victim)
            return;

        bool hasLanded = hit.damageResult is ATTACKRESULT_TYPE.Normal or ATTACKRESULT_TYPE.Critical;
        int rate = victim.GetHpDisplayScale();
        var (damage, extraDamage) = info.IsDamageJump
            ? (info.JumpAttackDamage, info.JumpAttackExtraDamage + info.JumpAttackAttachDamage)
            : (hit.damageValue, hit.extraDamageValue + hit.attachDamageValue);
        long displayedAmount = damage * rate, displayedExtra = extraDamage * rate;
        long total = displayedAmount + displayedExtra;
        bool isHeroSide = IsOnHeroSide;
        if (hit.damageOutputType == HIT_OUTPUT_TYPE.DAMAGE && BattleMain.Instance.Statistics is { } statistics)
        {
            if (victim is BattleHero)
                AddDamageTakenStatistics(statistics, victim.GetUid(), hit.damageResult, total);
            if (isHeroSide)
                AddDamageDealtStatistics(statistics, (FindOwnerUnit() ?? this).UnitData?.uid ?? 0, victim, hit.damageResult, total);
            if (ClientPlayer.BattleType == BATTLE_TYPE.Train && hasLanded)
                statistics.AccTrainHeroSkillDamage(victim.EntityIndex, BattleHelper.GetBaseSkillId(HasMaster() ? CasterSkillId : hit.SkillId), total);
        }
        ShowHitResult(hit, victim, displayedAmount, displayedExtra, isHeroSide);
        if (hit.IsBreakHurt && hasLanded && !info.IsDamageJump)
            BattleView.Ornament.ImgFloat(this, victim, victim.Avatar.m_ModelObj, BattleSkillDefine.HUD_HEAD_IMG_BREAKHURT);
    }

    /// <summary>
    /// Returns whether a hit reaches a hero who cannot lose HP now, for example because the battle is decided. The damage of a buff is still calculated,
    /// because the buff can last until the next fight.
    /// </summary>
    private static bool IsHitOutsideFight(AttackInfo hit) =>
        hit is { Target: BattleHero, HitSource: not HIT_SOURCE.Buff } && BattleMain.Instance.Battle is { CanHeroesLoseHp: false };

    private static void AddDamageTakenStatistics(BattleStatistics statistics, ulong uid, ATTACKRESULT_TYPE result, long total)
    {
        if (result == ATTACKRESULT_TYPE.Miss)
            statistics.AccumulateBeMissCount(uid, 1);
        if (result is not (ATTACKRESULT_TYPE.Normal or ATTACKRESULT_TYPE.Critical))
            return;
        statistics.AccumulateBeHitCount(uid, 1);
        statistics.AccumulateBeHitAmount(uid, total);
        if (result != ATTACKRESULT_TYPE.Critical)
            return;
        statistics.AccumulateBeCritCount(uid, 1);
        statistics.AccumulateBeCritAmount(uid, total);
    }

    private static void AddDamageDealtStatistics(BattleStatistics statistics, ulong uid, BattleUnit victim, ATTACKRESULT_TYPE result, long total)
    {
        if (result == ATTACKRESULT_TYPE.Miss)
            statistics.AccumulateMissCount(uid, 1);
        if (result is not (ATTACKRESULT_TYPE.Normal or ATTACKRESULT_TYPE.Critical))
            return;
        statistics.AccumulateAttackCount(uid, 1);
        statistics.AccumulateHurtAmount(uid, total);
        if (victim is BattleMonster { monsterType: MONSTER_TYPE.Boss })
            statistics.AccumulateHurtBossAmount(uid, total);
        if (result != ATTACKRESULT_TYPE.Critical)
            return;
        statistics.AccumulateCritCount(uid, 1);
        statistics.AccumulateCritAmount(uid, total);
    }

    /// <summary>Deals the extra damage that scripts have added for this target. Returns the amount, or 0 if there is none.</summary>
    private long DealExtraDamage(BattleUnit target, int skillId, DAMAGE_TYPE type)
    {
        // Remove the entry first, because scripts may add extra damage for the next hit while this damage is dealt.
        if (!AttackExtraDamageDic.Remove(target.EntityIndex, out long extra) || extra <= 0)
            return 0;
        DealDamage(target, extra, skillId, type);
        return extra;
    }

    /// <summary>Deals damage that can trigger the target's last stand, during which hits cannot reduce its HP below a minimum.</summary>
    private void DealDamage(BattleUnit target, long damage, int skillId, DAMAGE_TYPE type)
    {
        var actor = target as BattleActor;
        actor?.CanCheckGuiXiAttack = true;
        ChangeTargetHp(target, -damage, skillId, type);
        actor?.CanCheckGuiXiAttack = false;
    }

    private void ChangeTargetHp(BattleUnit target, long value, int skillId, DAMAGE_TYPE type)
    {
        target.UnitData?.Attr?.ChangeHp(value, EntityIndex, new HPChangeInfo(HP_CHANGE_TYPE.Battle, skillId, type), false, true, false);
        if (value < 0)
            BattleManager.Instance.CurrentTavernBattle?.TavrenEnergyChange(EntityIndex, target.EntityIndex, (int)Math.Min(-value, int.MaxValue), skillId);
    }

    /// <summary>Returns the factor by which HP and damage are multiplied when they are displayed to players.</summary>
    private int GetHpDisplayScale() => UnitData?.Attr?.GetHpDisplayScale() ?? 1;
}
