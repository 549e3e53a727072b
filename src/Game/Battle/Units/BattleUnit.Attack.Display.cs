using Frameward.Game.Battle.Attributes;
using Frameward.Game.Battle.Skills;
using Frameward.Game.Battle.View;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.SkillFiles;

namespace Frameward.Game.Battle.Units;

// Visual effects and sounds of hits.
public partial class BattleUnit
{
    /// <summary>Returns whether a hit shakes the camera. Low-priority camera shakes are only played for hits by the local hero or its summons.</summary>
    public bool CheckHitShake(AttackInfo attackInfo)
    {
        if (attackInfo is not { isHitShake: true, hitShakeData: { } shake })
            return false;
        if (IsMainActor())
            return true;
        bool isStrongShake = shake.priority >= DataManager.GetContainer<BattleGlobalsConfig>().Global.screenShockSynMinLv;
        if (Type == ENTITY_TYPE.Monster && HasMaster())
            return FindOwnerUnit() is { } master && (master.IsMainActor() || isStrongShake);
        return Type is ENTITY_TYPE.Hero or ENTITY_TYPE.Monster && isStrongShake;
    }

    public void AddCameraShake(ShakeData data)
    {
        if (!BattleView.IsShown)
            return;
        BattleView.Camera.AddShakeData(new BattleCameraShakeData(BattleCameraShakeData.CreateKey(this), this, data.priority, data.op,
            data.duration, new Vec2(data.xOffset, data.yOffset), data.vibrato, data.randomness, data.fadeOut, data.clip));
    }

    private void PlayHitEffects(AttackInfo attackInfo, BattleUnit target)
    {
        if (!BattleView.IsShown || FindHitDisplayConfig((target as BattleActor)?.SkillController, attackInfo.BattleEffectId) is not { } display)
            return;
        if (display.hitSound != 0)
            PlayAudio(display.hitSound, target.Avatar.m_RootTransform);
        if (display.hitEffect is not { res: { Length: > 0 } name } hitEffect)
            return;

        var model = target.Avatar.m_ModelObj;
        var point = EffectDot.GetDotTrans(model, string.IsNullOrEmpty(hitEffect.bindDot) ? nameof(AttachPoint.Bind_Chest) : hitEffect.bindDot);
        if (BattleView.Effects.SpawnEffect(name, point, hitEffect.lifeTime, BattleQualitySetting.EffQualityLevel(EntityIndex)) is not { } effect)
            return;
        if (target.m_Position.x < m_Position.x)
            BattleView.Effects.FlipEffect(effect, isChangeScale: point == model);
        if (IsTargetFacingThisUnit(target))
            effect.EulerAngles += new Vec3(0, 180, 0);
        // Detach the effect from the bone, so that it does not follow the animation.
        effect.SetParent(model, keepWorldTransform: true);
    }

    /// <summary>Returns the effect and sound of a hit. The target's current skill can override them.</summary>
    private static BattleHurtDisplayConfig? FindHitDisplayConfig(SkillControl? targetSkills, int effectId)
    {
        var displays = DataManager.GetContainer<BattleHurtDisplaysConfig>();
        var skill = targetSkills?.m_CurFreeSkill;
        return displays.GetDataWithSkillId(skill != null && targetSkills!.IsInSkillAction() ? skill.RealSkillId : 0, effectId)
            ?? (skill?.RealSkillConfig is { } config ? displays.GetData(config.initialId, effectId) : displays.GetDataWithSkillId(0, 0));
    }

    /// <summary>
    /// Shows the damage or healing number of a hit, or a message if the hit missed or was blocked. isHeroSide is true if the attacker is a hero or a hero's
    /// summon, regardless of team.
    /// </summary>
    private void ShowHitResult(AttackInfo hit, BattleUnit victim, long displayedAmount, long displayedExtra, bool isHeroSide)
    {
        var ornament = BattleView.Ornament;
        var model = victim.Avatar.m_ModelObj;
        if (hit.damageOutputType != HIT_OUTPUT_TYPE.DAMAGE)
        {
            if (hit.damageResult == ATTACKRESULT_TYPE.Normal)
                ornament.hudView.AddHp(model, displayedAmount);
            return;
        }
        switch (hit.damageResult)
        {
            case ATTACKRESULT_TYPE.Miss:
                ornament.Miss(this, victim, model);
                return;
            case ATTACKRESULT_TYPE.Avoid:
                ornament.Avoid(this, victim, model);
                return;
            case ATTACKRESULT_TYPE.Critical when isHeroSide && hit.HitSource != HIT_SOURCE.Buff:
                ornament.Crit(this, victim, model, displayedAmount);
                break;
            default:
                ornament.Damage(this, victim, displayedAmount);
                break;
        }
        if (displayedExtra != 0)
            ornament.Damage(this, victim, displayedExtra);
    }
}
