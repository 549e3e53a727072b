using Frameward.Game.Battle.Scene;
using Frameward.Game.Battle.Skills.Projectiles;
using Frameward.Game.Battle.Skills.Timeline;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Monsters;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Battle.Skills;

/// <summary>Creates and pools <see cref="AttackInfo"/> objects. If the skill or a config row is missing, the methods log an error and return null.</summary>
public static class AttackInfoFactory
{
    private static readonly Queue<AttackInfo> idlePool = [];

    /// <summary>Creates the attack info for a unit hit by one of the skill's hitboxes.</summary>
    public static AttackInfo? ActorSkillFrameAttack(BattleActor caster, BattleUnit target, BattleSkill? skill, FBoxData attackData)
    {
        if (skill == null)
            return LogErrorAndReturnNull("ActorSkillFrameAttack skill is null!");
        if (attackData.hurtId == 0)
            return LogErrorAndReturnNull("ActorSkillFrameAttack attackData.hurtId is 0! skillId: " + GetSkillId(caster, skill));
        if (BuildSkillAttackInfo(caster, target, skill, attackData.hurtId) is not { } hit)
            return null;
        hit.IsFaceCaster = attackData.isFaceCaster;
        hit.HaltFrame = attackData.haltFrame;
        hit.isHitShake = attackData.isHitShake;
        hit.hitShakeData = attackData.hitShakeData;
        hit.ExtraFinalDamage = skill.GetSkillExtraDamage(skill.UniHash);
        hit.ExtraSkillIncreaseRate = skill.GetSkillExtraIncreaseRate(skill.UniHash);
        return hit;
    }

    /// <summary>Creates the attack info for skill damage that does not come from a hitbox.</summary>
    public static AttackInfo? ActorSkillDamageAttack(BattleUnit caster, BattleUnit target, BattleSkill? skill, int effectId)
    {
        if (skill == null)
            return LogErrorAndReturnNull("ActorSkillDamageAttack skill is null!");
        if (effectId == 0)
            return LogErrorAndReturnNull("ActorSkillDamageAttack effectId is 0! skillId: " + GetSkillId(caster, skill));
        return BuildSkillAttackInfo(caster, target, skill, effectId);
    }

    public static AttackInfo? ActorPassiveDamageAttack(BattleUnit caster, BattleUnit target, PassiveSkill? skill, int effectId)
    {
        if (skill == null)
            return LogErrorAndReturnNull("ActorPassiveDamageAttack skill is null!");
        int skillId = skill.SkillConfig?.id ?? 0;
        if (effectId == 0)
            return LogErrorAndReturnNull("ActorPassiveDamageAttack effectId is 0! skillId: " + skillId);
        var hit = BuildAttackInfo(caster, target, null, HIT_SOURCE.ActorSkill, skillId, effectId);
        hit?.SkillHash = skill.m_HashCode;
        return hit;
    }

    public static AttackInfo? BuffAttack(BattleUnit caster, BattleUnit target, BattleActor? creator, int skillId, int effectId) =>
        effectId == 0 ? LogErrorAndReturnNull("DamageAttack effectId is 0!") : BuildAttackInfo(caster, target, creator, HIT_SOURCE.Buff, skillId, effectId);

    public static AttackInfo? DamageAttack(BattleUnit caster, BattleUnit target, BattleRegion? creator, HIT_SOURCE source, int effectId) =>
        effectId == 0 ? LogErrorAndReturnNull("DamageAttack effectId is 0!") : BuildAttackInfo(caster, target, creator, source, 0, effectId);

    public static AttackInfo? TrajectoryAttack(
        BattleActor caster, BattleUnit target, BattleTrajectory? creator, BattleSkill? skill, int effectId, int extraFinalDamage, int extraSkillIncreaseRate)
    {
        if (skill == null)
            return LogErrorAndReturnNull("TrajectoryAttack skill is null!");
        if (effectId == 0)
            return LogErrorAndReturnNull("TrajectoryAttack effectId is 0! skillId: " + skill.RealSkillId);
        int skillId = creator?.skill == skill ? GetSkillId(caster, creator.SkillId) : GetSkillId(caster, skill);
        if (BuildAttackInfo(caster, target, creator, HIT_SOURCE.Trajectory, skillId, effectId) is not { } hit)
            return null;
        hit.FreeSkill = skill;
        hit.SkillHash = skill.m_HashCode;
        hit.isHitShake = creator?.isHitShake ?? false;
        hit.hitShakeData = creator?.hitShakeData;
        hit.ExtraFinalDamage = extraFinalDamage;
        hit.ExtraSkillIncreaseRate = extraSkillIncreaseRate;
        return hit;
    }

    public static AttackInfo CreateAttackInfo() => idlePool.TryDequeue(out var hit) ? hit : new AttackInfo();

    public static void ReleaseAttack(AttackInfo hit)
    {
        hit.Clear();
        idlePool.Enqueue(hit);
    }

    public static void Dispose() => idlePool.Clear();

    /// <summary>Returns the id of the skill that caused the hit. For an invisible helper monster, this is the skill that summoned it.</summary>
    public static int GetSkillId(BattleUnit caster, BattleSkill? skill) => GetSkillId(caster, skill?.RealSkillId ?? 0);

    /// <summary>
    /// Returns the skill's m_HashCode. If the caster is an invisible helper monster, returns the UniHash of the cast that summoned it instead.
    /// </summary>
    public static int GetSkillHash(BattleUnit caster, BattleSkill? skill) =>
        caster.CasterSkillUniHash != 0 && IsProxyCaster(caster) ? caster.CasterSkillUniHash : skill?.m_HashCode ?? 0;

    private static int GetSkillId(BattleUnit caster, int skillId) => caster.CasterSkillId != 0 && IsProxyCaster(caster) ? caster.CasterSkillId : skillId;

    private static bool IsProxyCaster(BattleUnit caster) => caster is BattleMonster { monsterType: MONSTER_TYPE.Invisible };

    private static AttackInfo? BuildSkillAttackInfo(BattleUnit caster, BattleUnit target, BattleSkill skill, int effectId)
    {
        if (BuildAttackInfo(caster, target, null, HIT_SOURCE.ActorSkill, GetSkillId(caster, skill), effectId) is not { } hit)
            return null;
        hit.FreeSkill = skill;
        hit.SkillHash = GetSkillHash(caster, skill);
        return hit;
    }

    private static AttackInfo? BuildAttackInfo(BattleUnit caster, BattleUnit target, BattleEntity? creator, HIT_SOURCE source, int skillId, int effectId)
    {
        if (DataManager.GetContainer<BattleEffectsConfig>().GetData(effectId) is not { } effect)
            return LogErrorAndReturnNull($"BattleEffectConfig is not exist! effectId: {effectId}");
        if (DataManager.GetContainer<BattleEffectAttrsConfig>().GetData(effect.attrId, skillId) is not { } attributes)
            return LogErrorAndReturnNull(
                $"battleEffectAttr config is not exist! effectId: {effect.attrId}, skillId: {(source == HIT_SOURCE.Buff ? 0 : skillId)}");
        var hit = CreateAttackInfo();
        hit.Caster = caster;
        hit.Target = target;
        hit.Creator = creator;
        hit.HitSource = source;
        hit.SkillId = skillId;
        hit.BattleEffectId = effectId;
        hit.EffectConfig = effect;
        hit.EffectAttrConfig = attributes;
        hit.damageOutputType = (HIT_OUTPUT_TYPE)effect.hitOutput;
        hit.Init();
        return hit;
    }

    private static AttackInfo? LogErrorAndReturnNull(string reason)
    {
        GameLog.LogError(reason);
        return null;
    }
}
