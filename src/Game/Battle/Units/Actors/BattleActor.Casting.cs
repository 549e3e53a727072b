using System.Diagnostics.CodeAnalysis;
using Frameward.Game.Battle.Buffs;
using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.FrameSync;
using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Skills;
using Frameward.Game.Battle.Skills.Timeline;
using Frameward.Game.Battle.States;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Battle.Units.Monsters;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Shell.Pools;

namespace Frameward.Game.Battle.Units;

// Skill casting: how casts start, when they are allowed, and what interrupts them.
public partial class BattleActor
{
    /// <summary>Ids of the skills that the actor has cast, or tried to cast, since the last checksum.</summary>
    public List<int> FreeSkills { get; } = [];

    /// <summary>
    /// Casts the skill in the given slot of a hero. The callback runs when the cast ends or is rejected, but not if the current skill handles the button press
    /// itself.
    /// </summary>
    public virtual void FreeSkillBySlotId(int slot, int angle, Action? callback)
    {
    }

    /// <summary>
    /// Tries to cast the skill with the given id, and calls the callback when the cast ends or is refused. A hero instead casts the next skill in the slot that
    /// contains this skill, and never calls the callback.
    /// </summary>
    public virtual void FreeSkillBySkillId(int skillId, int angle, Action? callback)
    {
        if (GetSkill(skillId) is not { } skill)
        {
            GameLog.LogErrorFormat("BattleActor is not exist skil id! skillId: {0}", skillId);
            return;
        }
        RecordCastForChecksum(skillId);
        SkillController.DoSkill(skill, callback);
    }

    /// <summary>Casts a skill. If the actor does not have the skill, it is added first.</summary>
    public virtual void FreeSingleSkillBySkillId(int skillId)
    {
        if (GetSkill(skillId) is not { } skill)
            m_SkillList.Add(skillId, skill = new BattleSkill(this, skillId));
        RecordCastForChecksum(skillId);
        SkillController.DoSkill(skill, null);
    }

    /// <summary>Plays a timeline that does not belong to a skill.</summary>
    public virtual void PlaySkillAction(SkillActionData data) => SkillController.PlaySkillAction(data);

    /// <summary>Records a cast, so that the next checksum includes it.</summary>
    public void RecordCastForChecksum(int skillId)
    {
        // Record the cast only if checksums are enabled. Otherwise, the list would grow without limit, because it is only cleared when a checksum is created.
        if (FrameSyncMgr.IsCheckSync || FrameSyncMgr.IsWriteLog)
            FreeSkills.Add(skillId);
    }

    /// <summary>
    /// Called when a timeline has ended. Applies a skill replacement that was postponed during the cast, unless the skill's slot is on cooldown.
    /// </summary>
    public virtual void AllSkillActionFramesEnd(BattleSkill? skill)
    {
        if (skill?.m_ComboSkill is { m_IsCoolDown: false })
            skill.CheckChangeSkillId();
    }

    /// <summary>
    /// Returns a random skill that the AI can cast now: a slot id for heroes (the basic attack if no other skill is ready), or a skill id for monsters (0 if no
    /// skill is ready).
    /// </summary>
    public virtual int GetCanFreeComboSkillSlotId(bool useWeight) => -1;

    /// <summary>Returns whether the cooldown and combo timing of a hero's skill slot allow a cast. Does not check whether the hero can act.</summary>
    public virtual bool IsComboSkillSlotIdCanFree(int slot) => false;

    public bool HasFreeSkillAbility() => BattleMain.Instance.Battle?.GetBattleFlow() == BATTLE_FLOW_TYPE.Battle && StateController.CanAttack();

    /// <summary>
    /// Returns whether a skill's timeline is playing and the caster cannot act again yet. Returns false during the cast time and while charging or aiming.
    /// </summary>
    public bool IsOnFreeSkill() => SkillController.IsInFreeSkillLogicFrame();

    /// <summary>Returns whether the actor can cast the skill now. Returns false for skills in a hero's skill slots.</summary>
    public bool CanFreeSkill(int skillId, bool isCheckCD)
    {
        var skill = GetSkill(skillId);
        if (skill == null && skillId != 0)
            GameLog.LogErrorFormat("Skill id is not exist. id: {0}", skillId);
        return CanFreeSkill(skill, out _, isCheckCD, false);
    }

    /// <summary>Returns whether the actor can cast the skill now. Does not check the cooldown of a hero's skill slot.</summary>
    /// <param name="tip">Localization key of the message for the player, or an empty string.</param>
    /// <param name="isDoFreeJudge">Whether to consume the items that a hero needs for the cast. Pass true only directly before the cast.</param>
    public bool CanFreeSkill([NotNullWhen(true)] BattleSkill? skill, out string tip, bool isCheckCD, bool isDoFreeJudge)
    {
        tip = "";
        if (skill is null or { IsQteSkill: true, IsQteEnableFree: false } || !IsFreeToCast(skill) || !skill.CanUseSkill(isCheckCD))
            return false;
        if (HasReachedSummonLimit(skill.RealSkillConfig!))
            return RejectCastWithMessage(nameof(LocalizationKey.reachSummonMax), out tip);
        return !isDoFreeJudge || this is not BattleHero hero || TryPaySkillCost(hero, skill)
            || RejectCastWithMessage(nameof(LocalizationKey.skillCostNotEnough), out tip);
    }

    /// <summary>Returns whether the actor's state and its current skill allow it to cast the given skill. Does not check the cooldown or the costs.</summary>
    internal bool IsFreeToCast(BattleSkill skill)
    {
        if (skill.RealSkillConfig == null || !HasFreeSkillAbility())
            return false;
        var state = GetCurActionStateId();
        if (state == ACTION_STATE.Air && IsAboveBirthY() && skill != SkillController.m_CurFreeSkill && !skill.CanFreeInAir())
            return false;
        return SkillController.IsInSkillState() ? !IsBlockedByCurrentSkill(skill) : skill.CheckPreCondition(this, state, m_Position.y);
    }

    /// <summary>Returns whether a stunning hit would interrupt the current skill.</summary>
    public bool CheckSkillBreakOnNormalControlled() => SkillController.m_CurFreeSkill is { } skill && GetCurActionStateId() switch
    {
        ACTION_STATE.Skill or ACTION_STATE.GuideSpellSkill => skill.CanBreak(SKILL_BREAK_CONDITION.NormalControlled),
        ACTION_STATE.SingSkill or ACTION_STATE.ChargeSkill or ACTION_STATE.JoystickSkill => skill.CanBreakSing(SKILL_BREAK_CONDITION.NormalControlled),
        var state => state == ACTION_STATE.Idle,
    };

    /// <summary>Returns whether a new buff of the given type interrupts the current cast.</summary>
    public bool CheckSkillBreakOnBuffControlled(BUFF_TYPE buffType) =>
        (SkillController.IsInSkillState() || IsOnFreeSkill() || SkillController.m_CurFreeSkill is { IsCastStarting: true })
        && BuffControl.IsBuffBreakSkill(buffType);

    /// <summary>Returns the weapon form that a skill uses for the hero's job. The default is the skill's first weapon form, or 0 if it has none.</summary>
    public int GetWeaponShapeTypeBySkill(SkillConfig? config)
    {
        if (config == null || SkillCommonConfig.GetWeaponShapeTypeId(config) is not { Length: > 0 } shapes)
            return 0;
        if (this is BattleHero && UnitData.JobConfigData is { } job)
            foreach (var shape in shapes)
                if (shape.jobId == job.id)
                    return shape.typeId;
        return shapes[0].typeId;
    }

    private bool RejectCastWithMessage(string reason, out string tip)
    {
        tip = IsMainActor() ? reason : "";
        return false;
    }

    /// <summary>Returns whether the skill cannot be cast because too many of the actor's summons from this skill are still alive.</summary>
    protected bool HasReachedSummonLimit(SkillConfig config)
    {
        int maxSummons = SkillsConfig.GetSummonMaxCount(config);
        if (maxSummons < 1)
            return false;
        var summons = ObjectPool<List<BattleMonster>>.Alloc();
        CurScene.GetAllSummon(EntityIndex, config.initialId, summons);
        int count = summons.Count;
        ObjectPool<List<BattleMonster>>.Free(summons);
        return count >= maxSummons;
    }

    private bool IsBlockedByCurrentSkill(BattleSkill skill)
    {
        if (SkillController.m_CurFreeSkill is not { } current)
            return false;
        // A combo cannot continue until the current skill has finished casting or charging.
        bool isPreparing = SkillController.Step is SKILL_STEP.Sing or SKILL_STEP.Charge;
        if (skill == current || isPreparing && SkillController.CurFreeComboSkill?.SlotId == skill.GetComboSlotId())
            return true;
        if (!SkillController.CanBreakAndEnterCombo(skill.RealSkillConfig!.initialId))
            return !skill.CanInterruptSkill(current.RealSkillId);
        return SkillController.Step == SKILL_STEP.Sing && !current.CanBreakSing(SKILL_BREAK_CONDITION.SingingCanBreakByOtherSkill);
    }

    /// <summary>Consumes the items required to cast a skill. Returns false if the hero does not have enough of them.</summary>
    private static bool TryPaySkillCost(BattleHero hero, BattleSkill skill)
    {
        // In training, skills do not consume items.
        bool isTraining = BattleHelper.GetBattleType() == BATTLE_TYPE.Train;
        if (skill.RealSkillConfig!.costItem is { } cost)
        {
            if (isTraining)
                hero.SpendSkillItemTrain(cost.itemId, cost.num);
            else if (!hero.SpendSkillItem(cost.itemId, cost.num))
                return false;
        }
        // The skill can be cast even if the hero does not have enough items for the extra costs.
        var extras = skill.GetSkillExtraCostItem();
        for (int i = 0; i < extras?.Count; i++)
        {
            if (isTraining)
                hero.SpendExtraSkillItemTrain(extras[i].ItemId, extras[i].Num);
            else
                hero.SpendExtraSkillItem(extras[i].ItemId, extras[i].Num);
        }
        return true;
    }
}
