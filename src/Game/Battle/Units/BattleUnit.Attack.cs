using Frameward.Game.Battle.Attributes;
using Frameward.Game.Battle.Buffs;
using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Skills;
using Frameward.Game.Battle.States;
using Frameward.Game.Battle.Statistics;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Battle.Units.Monsters;
using Frameward.Game.Battle.Units.SceneObjects;
using Frameward.Game.Battle.View;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Battle.Units;

// Hit processing. Do not change the order of the stages, because scripts run between them.
public partial class BattleUnit
{
    /// <summary>The id of a placeholder skill that invisible summons can use. Its hits are attributed to the skill that created the summon.</summary>
    private const int PlaceholderSkillId = 1;

    private int? lastComboTime;

    private enum HitReaction
    {
        None,
        /// <summary>Makes the target react to the hit, for example with hit stun or a fall. This also interrupts a skill that the target is charging.</summary>
        ChangeState,

        /// <summary>Interrupts the target's skill, and then has the same effect as ChangeState.</summary>
        BreakSkill,

        /// <summary>Extends the target's cast or shortens its channel, but does not interrupt it.</summary>
        DelaySkill,
    }

    /// <summary>Number of consecutive hits by the hero, not counting the first one.</summary>
    public int comboIndex { get; private set; }

    /// <summary>
    /// Processes a hit and returns the attack info to its pool. Returns whether the hit landed: it was neither dodged nor blocked, even if it deals no damage.
    /// </summary>
    public virtual bool OnHitTarget(AttackInfo? attackInfo)
    {
        if (attackInfo == null)
            return false;
        if (CreditsHitsToOwner() && FindOwnerUnit() is { } master)
            return master.OnHitTarget(attackInfo);

        bool hasLanded = false;
        if (attackInfo.Target is BattleDestructible destructible)
        {
            if (destructible.IsCanHit)
                PlayHitEffects(attackInfo, destructible);
            destructible.OnHit();
            hasLanded = true;
        }
        else if (attackInfo.Target is BattleActor target && !target.IsDead() && NotifyTargetSelectedAndCheckCanBeHit(attackInfo, target))
        {
            hasLanded = HitAndAddBuffs(attackInfo, target);
        }
        AttackInfoFactory.ReleaseAttack(attackInfo);
        return hasLanded;
    }

    /// <summary>Applies a hit to an actor, without the buffs of the hit. Returns whether the hit landed.</summary>
    public virtual bool OnHitActorLogic(AttackInfo attackInfo)
    {
        if (attackInfo.Target is not BattleActor target)
            return false;
        var hit = new Hit(attackInfo, target);
        NotifyHitStart(hit);
        bool canBeHit = !hit.IsDamage || target.StateController.CanBeHit();
        if (!canBeHit || hit.IsDamage && !attackInfo.EffectConfig.hasDamage)
        {
            NotifyHitWithoutDamage(hit, ATTACKRESULT_TYPE.Miss);
            return canBeHit;
        }

        var reaction = ChooseHitReaction(hit);
        attackInfo.IsBreakHurt = reaction == HitReaction.BreakSkill && target.SkillController.CanBeBreakHurt() || AlwaysInterrupts;
        if (hit.IsDamage && attackInfo.IsBreakHurt)
            SendEvent(BATTLE_UNIT_EVENT.OnBreakSkillHurt, target.EntityIndex, hit.SkillId, hit.Hash);

        var result = target.BeHitState = CalcHitDamage(ref attackInfo);
        if (result is ATTACKRESULT_TYPE.Normal or ATTACKRESULT_TYPE.Critical)
        {
            if (hit.IsDamage)
                AddToComboAndRage(hit);
            ApplyHit(hit, reaction);
            return true;
        }
        DamageStat(new HitStatistics(attackInfo));
        NotifyHitWithoutDamage(hit, result);
        return result == ATTACKRESULT_TYPE.None; // the effect has no damage type
    }

    /// <summary>Changes the target's action state based on the hit. Not called for targets whose skill the hit does not interrupt.</summary>
    public void StateCheck(AttackInfo attackInfo)
    {
        if (attackInfo.Target is not BattleActor target || target.IsDead())
            return;
        var states = target.ActionStateController;
        var state = states.GetCurStateId();
        var hit = EventArg.FromObject(attackInfo);
        bool isStanding = state is ACTION_STATE.Idle or ACTION_STATE.Walk or ACTION_STATE.Run or ACTION_STATE.Hurt or ACTION_STATE.Stun
            || SkillControl.IsSkillState(state) && !target.IsAboveBirthY();
        // A body on the ground is not launched again, so that it dies soon.
        bool isBodyOnGround = state == ACTION_STATE.Lying && target.IsReadyDead();
        if (isStanding && target.StateController.CanBeFall() && BattleEffectsConfig.GetCanFall(attackInfo.EffectConfig))
            states.EnterState(ACTION_STATE.Fall, [(int)FallStateParam.Normal, hit], true);
        else if (state is ACTION_STATE.Float or ACTION_STATE.Fall)
            return; // the float state has already handled the hit event, and the fall state ignores hits
        else if (states.GetCurState() is BeGrabbedActionState grabbed)
            grabbed.PlayHurtAnimation();
        else if (!isBodyOnGround && target.StateController.CanBeFloat() && BattleEffectsConfig.GetHitFloat(attackInfo.EffectConfig))
            states.EnterState(ACTION_STATE.Float, [hit], true);
        else if (states.GetCurState() is HurtActionState hurt)
            hurt.OverHard([hit]);
        else if (states.GetCurState() is LyingActionState lying)
            lying.BeHit([hit]);
        else
            states.EnterState(ACTION_STATE.Hurt, [hit], true);
    }

    /// <summary>Adds a hit to the hero's combo. If the last hit was too long ago, starts a new combo.</summary>
    public void SetHeroCombo()
    {
        if (Type != ENTITY_TYPE.Hero)
            return;
        int now = BTimerManager.Instance.BTime;
        comboIndex = now - lastComboTime < DataManager.GetContainer<BattleGlobalsConfig>().Global.battleComboInterval ? comboIndex + 1 : 0;
        if (comboIndex > 0 && IsMainActor())
            BattleView.Ornament.hudView.Combo(comboIndex);
        SendEvent(BATTLE_UNIT_EVENT.OnComboRefresh, comboIndex);
        lastComboTime = now;
    }

    /// <param name="isDeadAttack">Whether this hit has reduced the victim's HP to 0. If so, the victim does not receive the buffs.</param>
    public void OnHitTargetAddBuff(int[]? buffIds, int skillId, BattleActor victim, bool isDeadAttack)
    {
        foreach (int buffId in buffIds ?? [])
            if (buffId != 0)
                BuffControl.TryAddBuff(buffId, skillId, 0, this as BattleActor, victim, isDeadAttack, null);
    }

    /// <summary>Whether this unit is a hero or belongs to one.</summary>
    internal bool IsOnHeroSide => this is BattleHero || FindOwnerUnit() is BattleHero;

    /// <summary>Whether the training settings let each hit of this unit interrupt its target's skill.</summary>
    private bool AlwaysInterrupts => BattleManager.Instance.IsTrainBreakHit() && IsOnHeroSide;

    private bool CreditsHitsToOwner() => this is BattleMonster { monsterType: MONSTER_TYPE.Invisible }
        or BattleMonster { monsterData.config.isUseMasterHit: true };

    private BattleUnit? FindOwnerUnit() => HasMaster() ? GetMaster() as BattleUnit : null;

    private void SendEvent(BATTLE_UNIT_EVENT type, params ReadOnlySpan<EventArg> args) => EventDispatcher.SendLogicEvent(type, args);

    /// <summary>Returns whether the target faces this unit. If both have the same x position, this unit is treated as being on the left.</summary>
    private bool IsTargetFacingThisUnit(BattleUnit target) => target.GetFaceDirection() == (m_Position.x > target.m_Position.x ? 1 : -1);

    /// <summary>Notifies scripts that the target was selected for a hit. Returns whether the target can still be hit.</summary>
    private bool NotifyTargetSelectedAndCheckCanBeHit(AttackInfo attackInfo, BattleActor target)
    {
        var skill = attackInfo.FreeSkill;
        int skillId = skill?.SkillId ?? 0, realSkillId = skill?.RealSkillId ?? 0, uniHash = skill?.UniHash ?? 0;
        if (attackInfo.EffectAttrConfig.casterSelectPandoraId is not 0 and var scriptId)
            PandoraController.OpenPandora(this, scriptId, target.EntityIndex, skillId, realSkillId, uniHash);
        target.SendEvent(BATTLE_UNIT_EVENT.OnSelectedToHit, EntityIndex, skillId, realSkillId, uniHash);
        bool isAllowed = attackInfo.damageOutputType == HIT_OUTPUT_TYPE.REINFORCE || target.StateController.CanBeHit();
        SendEvent(BATTLE_UNIT_EVENT.OnLuaFinishSelectToHit, target.EntityIndex, skillId, realSkillId, uniHash);
        return isAllowed;
    }

    private bool HitAndAddBuffs(AttackInfo attackInfo, BattleActor target)
    {
        bool wasDying = target.m_IsReadyDead;
        if (!OnHitActorLogic(attackInfo))
            return false;
        OnHitTargetAddBuff(BattleEffectAttrsConfig.GetBuffIds(attackInfo.EffectAttrConfig), attackInfo.SkillId, target, !wasDying && target.m_IsReadyDead);
        return true;
    }

    /// <summary>Runs the on-hit scripts and raises the hit-start events. It is not yet known whether the hit lands.</summary>
    private void NotifyHitStart(in Hit hit)
    {
        var (info, target) = (hit.Info, hit.Target);
        if (info.EffectAttrConfig.casterPandoraId is not 0 and var casterScriptId)
            PandoraController.OpenPandora(this, casterScriptId, hit.SkillId, hit.Hash, info.BattleEffectId, target.EntityIndex);
        if (info.EffectAttrConfig.vicPandoraId is not 0 and var targetScriptId)
            target.PandoraController.OpenPandora(this, targetScriptId);
        if (hit.CountsAsNormalAttack)
            SendEvent(BATTLE_UNIT_EVENT.OnLuaNormalAttackToTarget, target.EntityIndex, hit.SkillId);
        if (!hit.IsDamage)
        {
            SendEvent(BATTLE_UNIT_EVENT.OnLuaNotDamageAttackHit, target.EntityIndex, hit.SkillId, hit.Config?.initialId ?? 0);
            return;
        }
        SendEvent(BATTLE_UNIT_EVENT.OnHitLua, target.EntityIndex, hit.SkillId, hit.Hash);
        target.SendEvent(BATTLE_UNIT_EVENT.OnLuaPreHurted, EntityIndex, hit.SkillId, hit.UniHash, hit.Hash);
    }

    /// <summary>Adds a landed hit to the hero's combo and rage meter.</summary>
    private void AddToComboAndRage(in Hit hit)
    {
        if (this is not BattleHero hero)
            return;
        int castHash = hit.Info.Caster is BattleMonster { monsterType: MONSTER_TYPE.Invisible } helper ? helper.CasterSkillUniHash : hit.UniHash;
        hero.AngryControl.SkillRecoverAngry(hit.SkillId, castHash);
        SetHeroCombo();
    }

    private void NotifyHitWithoutDamage(in Hit hit, ATTACKRESULT_TYPE result)
    {
        hit.Target.SendEvent(BATTLE_UNIT_EVENT.OnLuaFinishPreHurted, EntityIndex, hit.SkillId, hit.UniHash, hit.Hash);
        if (result == ATTACKRESULT_TYPE.Avoid)
            SendEvent(BATTLE_UNIT_EVENT.OnLuaHitAvoid, hit.Target.EntityIndex, hit.SkillId, hit.Hash);
        else if (hit.IsDamage)
            SendEvent(BATTLE_UNIT_EVENT.OnLuaHitMiss, hit.Target.EntityIndex, hit.SkillId, hit.Hash);
    }

    private HitReaction ChooseHitReaction(in Hit hit)
    {
        var target = hit.Target;
        if (hit.IsDamage && AlwaysInterrupts && target.IsOnFreeSkill())
            return HitReaction.BreakSkill;
        var side = IsTargetFacingThisUnit(target) ? UNIT_ABILITY_TYPE.BeFaceHurt : UNIT_ABILITY_TYPE.BeBackHurt;
        if (!hit.IsDamage || hit.Info.HitSource != HIT_SOURCE.Buff && !target.StateController.HasAbility(side))
            return HitReaction.None;
        // If the damage to a hero is shared with another unit, the hero is not interrupted.
        if (hit.IsDamageShared && target is BattleHero)
            return HitReaction.None;

        var state = target.GetCurActionStateId();
        if (!target.IsOnFreeSkill() && state != ACTION_STATE.SingSkill)
            return HitReaction.ChangeState;
        if (BattleAttribute.GetHurtHardTime(this, target, hit.Info.EffectAttrConfig) >= 1 && target.CheckSkillBreakOnNormalControlled())
            return HitReaction.BreakSkill;
        return state is ACTION_STATE.SingSkill or ACTION_STATE.GuideSpellSkill ? HitReaction.DelaySkill : HitReaction.None;
    }

    private void ApplyHit(in Hit hit, HitReaction reaction)
    {
        var (info, target) = (hit.Info, hit.Target);
        var attributes = target.UnitData.Attr!;
        PlayHitEffects(info, target);
        int previousHp = attributes.HP;
        bool isLossRefused = hit.IsDamage && target.IsRebirthProtect;
        ApplyDamageOrHealing(hit);
        if (CheckHitShake(info))
            AddCameraShake(info.hitShakeData!);
        if (target.IsDead())
            SendEvent(BATTLE_UNIT_EVENT.OnTargetUnitDeath, target.EntityIndex);
        if (hit.IsDamage)
        {
            NotifyDamage(hit);
            ApplyExtraDamageAndStatusEffects(hit);
        }
        if (!isLossRefused)
            DamageStat(new HitStatistics(info));
        NotifyKillResult(hit, previousHp > 0 && attributes.HP < 1);

        if (hit.IsDamage)
        {
            if (target is BattleHero)
                LogicEventDispatcher.Instance.SendLogicEvent(LOGICEVENT_TYPE.OpenTreasureBoxBreak);
            target.Flashing();
            target.PlayHurtSound();
        }
        if (target.IsDead())
            return;
        ApplyHitReaction(hit, reaction);
        HandleSurvivedHit(hit, previousHp);
    }

    /// <summary>Applies the damage or healing of a hit.</summary>
    private void ApplyDamageOrHealing(in Hit hit)
    {
        var (info, target) = (hit.Info, hit.Target);
        if (info.damageValue != 0)
        {
            if (hit.Skill != null)
                SendEvent(BATTLE_UNIT_EVENT.OnLuaSkillStartChangeHp, target.EntityIndex, hit.SkillId);
            if (hit.IsDamage)
                DealDamage(target, info.damageValue, hit.SkillId, info.damageType);
            else
                ChangeTargetHp(target, info.damageValue, hit.SkillId, info.damageType);
            if (target.IsMainActor() && this is BattleMonster { monsterType: MONSTER_TYPE.Boss } && !IsDead())
                BattleView.Ornament.ShowBossInfo(EntityIndex);
        }
        // Check the skill's owner instead of this unit, because the threat is attributed to the owner.
        if (target is BattleMonster && hit is { IsDamage: true, Skill: { } skill, Config: { } config } && target.IsEnemy(skill.m_Owner))
            target.AddHatred(skill.m_Owner, new FFactor(info.damageValue) * config.hatred);
    }

    private void NotifyDamage(in Hit hit)
    {
        var (info, target) = (hit.Info, hit.Target);
        target.SendEvent(BATTLE_UNIT_EVENT.OnHurted, EventArg.FromObject(info));
        long displayedAmount = info.damageValue * target.GetHpDisplayScale();
        target.SendEvent(BATTLE_UNIT_EVENT.OnLuaHurted, EntityIndex, hit.SkillId, (int)info.damageType, displayedAmount);
        SendEvent(BATTLE_UNIT_EVENT.OnLuaHurtTarget, target.EntityIndex, hit.SkillId, hit.Hash, EntityIndex, info.BattleEffectId,
            (int)info.damageType, (int)info.damageElementType, displayedAmount, (int)target.BeHitState);
    }

    /// <summary>
    /// Deals the extra damage from scripts (extraDamageValue) and from the attacker's attributes (attachDamageValue). Also applies damage-over-time effects
    /// such as bleeding.
    /// </summary>
    private void ApplyExtraDamageAndStatusEffects(in Hit hit)
    {
        var (info, target) = (hit.Info, hit.Target);
        info.extraDamageValue = DealExtraDamage(target, hit.SkillId, info.damageType);
        if (info.attachDamageValue > 0)
            DealDamage(target, info.attachDamageValue, hit.SkillId, info.damageType);
        if (info.damageValue > 0)
            target.AbnormalControl.AddAbnormal(this, info.damageValue, info.damageType);
    }

    private void NotifyKillResult(in Hit hit, bool isKill)
    {
        int targetId = hit.Target.EntityIndex;
        if (isKill)
            SendEvent(BATTLE_UNIT_EVENT.OnTargetUnitDeath, targetId);
        if (hit.Skill == null)
            return;
        if (!isKill)
        {
            SendEvent(BATTLE_UNIT_EVENT.OnLuaSkillNotKill, targetId, hit.SkillId);
            return;
        }
        if (hit.CountsAsNormalAttack)
            SendEvent(BATTLE_UNIT_EVENT.OnLuaNormalAttackKill, targetId, hit.SkillId);
        SendEvent(BATTLE_UNIT_EVENT.OnLuaSkillKill, targetId, hit.SkillId);
        if (this is BattleMonster { monsterType: MONSTER_TYPE.JobSummon })
            FindOwnerUnit()?.SendEvent(BATTLE_UNIT_EVENT.OnLuaSkillKill, targetId, hit.SkillId);
    }

    private void ApplyHitReaction(in Hit hit, HitReaction reaction)
    {
        var target = hit.Target;
        if (reaction == HitReaction.DelaySkill)
            target.SkillController.OnHurt();
        if (reaction == HitReaction.BreakSkill && target.SkillController.IsInSkillState())
            target.SkillController.ForceBreak();
        if (reaction is not (HitReaction.ChangeState or HitReaction.BreakSkill))
            return;
        StateCheck(hit.Info);
        if (!target.ActionStateController.IsCurStateHasTag(ACTION_STATE_TAG.Controlled))
            return;
        PauseFrame(hit.Info.HaltFrame);
        target.PauseFrame(hit.Info.HaltFrame);
    }

    /// <summary>
    /// Notifies buffs, skills and scripts that the target has survived a hit. The hit can also trigger the target's last-stand skill (GuiXi), or damage another
    /// unit that is linked to the target by a buff.
    /// </summary>
    private void HandleSurvivedHit(in Hit hit, int previousHp)
    {
        var target = hit.Target;
        target.BuffController.ActorBeHit(this, hit.IsDamage);
        if (hit.IsDamage)
        {
            target.AbnormalControl.ActorBeHit(this);
            // Before the last stand, because the combo protection interrupts the target's skill.
            if (previousHp >= target.UnitData.Attr!.HP)
                target.OnActorHitCheck(previousHp);
        }
        if (hit is { IsDamage: true, IsDamageShared: false } && target is { IsGuiXi: true, CanFreeGuiXiEnable: true })
            target.FreeGuiXiSkill();
        if (hit.Skill != null)
            (this as BattleActor)?.SkillController.CheckComboSkillActionHitTarget(hit.Skill, target);
        if (hit.IsDamage)
            target.SendEvent(BATTLE_UNIT_EVENT.OnLuaFinishHurt, EntityIndex, hit.SkillId);
        if (hit.IsDamageShared)
            DamageJump(target, hit.Info, hit.SkillId);
    }

    /// <summary>Data captured at the start of a hit, because the skill may change or end before the hit is fully processed.</summary>
    private readonly struct Hit
    {
        public readonly AttackInfo Info;
        public readonly BattleActor Target;
        public readonly BattleSkill? Skill;
        public readonly SkillConfig? Config;

        // SkillId and Hash identify the skill that caused the hit. UniHash identifies the most recent cast of Skill, which may be later than the cast that
        // caused the hit.
        public readonly int SkillId, Hash, UniHash;

        public readonly bool IsDamage;

        /// <summary>Monster skills also count as normal attacks, because their skillHotkeyType is 0.</summary>
        public readonly bool CountsAsNormalAttack;

        /// <summary>Whether a buff on the target also deals part of the damage to another unit.</summary>
        public readonly bool IsDamageShared;

        public Hit(AttackInfo info, BattleActor target)
        {
            (Info, Target, Skill) = (info, target, info.FreeSkill);
            IsDamage = info.damageOutputType == HIT_OUTPUT_TYPE.DAMAGE;
            IsDamageShared = IsDamage && target.BuffController.GetDamageJumpTarget() != null;
            if (Skill == null)
                return;

            (SkillId, Hash, UniHash, Config) = (Skill.RealSkillId, Skill.m_HashCode, Skill.UniHash, Skill.RealSkillConfig);
            bool isRelayed = SkillId == PlaceholderSkillId || SkillId == DataManager.GetContainer<BattleGlobalsConfig>().Global.CommonCasterSkill;
            if (isRelayed && info.SkillId != 0)
                (SkillId, Config) = (info.SkillId, DataManager.GetContainer<SkillsConfig>().GetData(info.SkillId));
            if (isRelayed && info.SkillHash != 0)
                Hash = info.SkillHash;
            CountsAsNormalAttack = Config != null && SkillCommonConfig.GetSkillHotkeyType(Config) == 0;
        }
    }
}
