using Frameward.Game.Battle.Scene;
using Frameward.Game.Battle.Skills.Projectiles;
using Frameward.Game.Battle.Skills.Timeline;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Monsters;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Battle.Skills;

/// <summary>Makes every hit record, and takes it back. What lacks a skill or a row is logged and gives no record.</summary>
public static class AttackInfoFactory
{
    private static readonly Queue<AttackInfo> idlePool = [];

    /// <summary>A hit of an attack box.</summary>
    public static AttackInfo? ActorSkillFrameAttack(BattleActor caster, BattleUnit target, BattleSkill? skill, FBoxData attackData)
    {
        if (skill == null)
            return Refuse("ActorSkillFrameAttack skill is null!");
        if (attackData.hurtId == 0)
            return Refuse("ActorSkillFrameAttack attackData.hurtId is 0! skillId: " + GetSkillId(caster, skill));
        if (BuildForSkill(caster, target, skill, attackData.hurtId) is not { } hit)
            return null;
        hit.IsFaceCaster = attackData.isFaceCaster;
        hit.HaltFrame = attackData.haltFrame;
        hit.isHitShake = attackData.isHitShake;
        hit.hitShakeData = attackData.hitShakeData;
        hit.ExtraFinalDamage = skill.GetSkillExtraDamage(skill.UniHash);
        hit.ExtraSkillIncreaseRate = skill.GetSkillExtraIncreaseRate(skill.UniHash);
        return hit;
    }

    /// <summary>Damage of a skill without a box.</summary>
    public static AttackInfo? ActorSkillDamageAttack(BattleUnit caster, BattleUnit target, BattleSkill? skill, int effectId)
    {
        if (skill == null)
            return Refuse("ActorSkillDamageAttack skill is null!");
        if (effectId == 0)
            return Refuse("ActorSkillDamageAttack effectId is 0! skillId: " + GetSkillId(caster, skill));
        return BuildForSkill(caster, target, skill, effectId);
    }

    public static AttackInfo? ActorPassiveDamageAttack(BattleUnit caster, BattleUnit target, PassiveSkill? skill, int effectId)
    {
        if (skill == null)
            return Refuse("ActorPassiveDamageAttack skill is null!");
        int skillId = skill.SkillConfig?.id ?? 0;
        if (effectId == 0)
            return Refuse("ActorPassiveDamageAttack effectId is 0! skillId: " + skillId);
        var hit = Build(caster, target, null, HIT_SOURCE.ActorSkill, skillId, effectId);
        hit?.SkillHash = skill.m_HashCode;
        return hit;
    }

    public static AttackInfo? BuffAttack(BattleUnit caster, BattleUnit target, BattleActor? creator, int skillId, int effectId) =>
        effectId == 0 ? Refuse("DamageAttack effectId is 0!") : Build(caster, target, creator, HIT_SOURCE.Buff, skillId, effectId);

    public static AttackInfo? DamageAttack(BattleUnit caster, BattleUnit target, BattleRegion? creator, HIT_SOURCE source, int effectId) =>
        effectId == 0 ? Refuse("DamageAttack effectId is 0!") : Build(caster, target, creator, source, 0, effectId);

    public static AttackInfo? TrajectoryAttack(
        BattleActor caster, BattleUnit target, BattleTrajectory? creator, BattleSkill? skill, int effectId, int extraFinalDamage, int extraSkillIncreaseRate)
    {
        if (skill == null)
            return Refuse("TrajectoryAttack skill is null!");
        if (effectId == 0)
            return Refuse("TrajectoryAttack effectId is 0! skillId: " + skill.RealSkillId);
        if (Build(caster, target, creator, HIT_SOURCE.Trajectory, GetSkillId(caster, skill), effectId) is not { } hit)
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

    /// <summary>The skill that a hit counts for: an unseen caster hits in the name of the skill that made it.</summary>
    public static int GetSkillId(BattleUnit caster, BattleSkill? skill) =>
        caster.CasterSkillId != 0 && IsUnseenCaster(caster) ? caster.CasterSkillId : skill?.RealSkillId ?? 0;

    public static int GetSkillHash(BattleUnit caster, BattleSkill? skill) =>
        caster.CasterSkillUniHash != 0 && IsUnseenCaster(caster) ? caster.CasterSkillUniHash : skill?.m_HashCode ?? 0;

    private static bool IsUnseenCaster(BattleUnit caster) => caster is BattleMonster { monsterType: MONSTER_TYPE.Invisible };

    private static AttackInfo? BuildForSkill(BattleUnit caster, BattleUnit target, BattleSkill skill, int effectId)
    {
        if (Build(caster, target, null, HIT_SOURCE.ActorSkill, GetSkillId(caster, skill), effectId) is not { } hit)
            return null;
        hit.FreeSkill = skill;
        hit.SkillHash = GetSkillHash(caster, skill);
        return hit;
    }

    private static AttackInfo? Build(BattleUnit caster, BattleUnit target, BattleEntity? creator, HIT_SOURCE source, int skillId, int effectId)
    {
        if (DataManager.GetContainer<BattleEffectsConfig>().GetData(effectId) is not { } effect)
            return Refuse($"BattleEffectConfig is not exist! effectId: {effectId}");
        if (DataManager.GetContainer<BattleEffectAttrsConfig>().GetData(effect.attrId, skillId) is not { } attributes)
            return Refuse($"battleEffectAttr config is not exist! effectId: {effect.attrId}, skillId: {(source == HIT_SOURCE.Buff ? 0 : skillId)}");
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

    private static AttackInfo? Refuse(string reason)
    {
        GameLog.LogError(reason);
        return null;
    }
}
