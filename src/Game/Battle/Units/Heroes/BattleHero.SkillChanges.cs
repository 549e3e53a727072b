using Frameward.Game.Battle.Skills;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Battle.Units.Heroes;

// Applies the changes that equipment, buffs and scripts make to a hero's skills. Skills are identified by their base id (the id without the level).
public partial class BattleHero
{
    private delegate void SlotSkillModifier(BattleComboSkill slot, int skillId, int value, out bool isFind);

    public override void ClearAllSkillExtraCD() => ForEachSlot(static slot => slot.ClearAllSkillExtraCD());
    /// <summary>Removes all charge time reductions from the hero's skills. The charge time is how long the button must be held for a full charge.</summary>
    public override void ClearAllSkillExtraChargeCD() => ForEachSlot(static slot => slot.ClearAllSkillExtraChargeCD());
    /// <summary>Resets the maximum charge time of the hero's skills to the configured value.</summary>
    public override void ClearAllSkillExtraMaxChargeFreeCD() => ForEachSlot(static slot => slot.ClearAllSkillExtraMaxChargeFreeCD());
    public override void ClearAllSkillExtraSingCD() => ForEachSlot(static slot => slot.ClearAllSkillExtraSingCD());
    /// <summary>Resets the cancel windows of the hero's skills to their original length.</summary>
    public override void ClearAllSkillExtraPreDetectReduce() => ForEachSlot(static slot => slot.ClearAllSkillPreDetectReduce());

    // Replaces the skill src with target in the first slot that contains src. The replacement lasts until the hero dies. If no slot contains src, stores the
    // replacement in m_SkillBag.
    public override void ChangeSkillActiveId(int src, int target, out bool isFind)
    {
        isFind = TryChangeFirstSlotContainingSkill(src, target, static (slot, id, value, out found) => slot.ChangeSkillActiveId(id, value, out found));
        if (!isFind)
            m_SkillBag?.ChangeActiveSkillId(src, target);
    }

    public override void ChangeSkillRealId(int src, int target, out bool isFind)
    {
        isFind = TryChangeFirstSlotContainingSkill(src, target, static (slot, id, value, out found) => slot.ChangeSkillRealId(id, value, out found));
        if (!isFind)
            m_SkillBag?.ChangeRealSkillId(src, target);
    }

    /// <summary>Raises the level of a skill. The bonus lasts until the hero dies.</summary>
    public override void AddSkillLevel(int initialId, int level, out bool isFind)
    {
        isFind = TryChangeFirstSlotContainingSkill(initialId, level, static (slot, id, value, out found) => slot.AddSkillLevel(id, value, out found));
        if (!isFind)
            m_SkillBag?.AddSkillLevel(initialId, level);
    }

    public override void ResetSkillToActiveId(int skillId, out bool isFind)
    {
        isFind = TryChangeFirstSlotContainingSkill(skillId, 0, static (slot, id, _, out found) => slot.ResetSkillToActiveId(id, out found));
        if (isFind)
            return;
        m_SkillBag?.ResetSkillToActiveId(skillId);
        if (GetSkillWithId(skillId, true, false)?.m_SkillBaseData.ReplacementBaseSkillId is { } replacementId)
            GameLog.LogWarning($"Skill {skillId} is still replaced by {replacementId}: ResetSkillToActiveId needs the id of the replacement");
    }

    /// <summary>
    /// Temporarily raises the level of a skill. The change takes effect the next time the skill comes off cooldown, and lasts for one cooldown cycle.
    /// </summary>
    public override void ChangeSkillRealLevel(int initialId, int level, out bool isFind) =>
        isFind = TryChangeFirstSlotContainingSkill(initialId, level, static (slot, id, value, out found) => slot.ChangeSkillRealLevel(id, value, out found));

    public override void ChangeSkillPlaySpeed(int skillId, int value, bool isAdd) =>
        TryChangeFirstSlotContainingSkill(skillId, isAdd ? value : -value,
            static (slot, id, gain, out found) => slot.ChangeSkillPlaySpeed(id, gain, true, out found));

    /// <summary>
    /// Temporarily adds levels to all skills of the given type whose original level is between min and max. The change lasts until the end of each skill's next
    /// cooldown. A negative value subtracts levels.
    /// </summary>
    public override void ChangeRealSkillLevelByPandoraSkillType(int type, int min, int max, int level)
    {
        // Queue the change in all slots before applying it, because applying it runs scripts that may read other slots.
        Span<int> found = stackalloc int[m_ComboSkills.Count];
        int count = 0;
        foreach (var (slotId, slot) in m_ComboSkills)
        {
            slot.ChangeRealSkillLevelByPandoraSkillType(type, min, max, level, out bool isFind);
            if (isFind)
                found[count++] = slotId;
        }
        foreach (int slotId in found[..count])
            // Slots on cooldown apply the change when the cooldown ends.
            if (GetComboSkill(slotId) is { m_IsCoolDown: false } slot)
                slot.ApplySkillRealLevelChange();
    }

    /// <summary>
    /// Makes skills of the given type consume an item with each cast. Only affects skills that the hero's job unlocks between hero levels sLevelMin and
    /// sLevelMax.
    /// </summary>
    public override void AddSkillItemCost(int skillPandoraType, int sLevelMin, int sLevelMax, int costItemId, int costItemNum)
    {
        if (sLevelMax == 0 || costItemId == 0 || costItemNum == 0 || JobConfig is not { } job)
            return;
        foreach (var (_, slot) in m_ComboSkills)
            slot.AddSkillItemCost(skillPandoraType, sLevelMin, sLevelMax, costItemId, costItemNum, job.id);
    }

    /// <summary>
    /// Reduces the cooldowns of all skills of the given type whose level is in the given range. The reduction is in thousandths of the configured cooldown, and
    /// lasts until the hero dies.
    /// </summary>
    public void ReduceSkillCdBySkillPandoraType(int skillPandoraType, int sLevelMin, int sLevelMax, int reduceValue)
    {
        if (sLevelMax == 0 || reduceValue == 0)
            return;
        foreach (var (_, slot) in m_ComboSkills)
            slot.ReduceSkillCdBySkillPandoraType(skillPandoraType, sLevelMin, sLevelMax, reduceValue);
    }

    /// <summary>
    /// Reduces the current and all later cooldowns of skills in the given level range until the hero dies. The value is in thousandths of the configured
    /// cooldown if type is 1, otherwise in ms.
    /// </summary>
    public void ReduceSkillCd(int sLevelMin, int sLevelMax, int type, int value)
    {
        if (sLevelMax == 0 || value == 0)
            return;
        foreach (var (_, slot) in m_ComboSkills)
            slot.ReduceSkillCd(sLevelMin, sLevelMax, type, value);
    }

    /// <summary>Raises the level of all skills of the given type whose level is in the given range. The bonus lasts until the hero dies.</summary>
    public void AddSkillLevelBySkillPandoraType(int skillPandoraType, int sLevelMin, int sLevelMax, int level)
    {
        if (sLevelMax == 0 || level == 0)
            return;
        foreach (var (_, slot) in m_ComboSkills)
            slot.AddSkillLevelBySkillPandoraType(skillPandoraType, sLevelMin, sLevelMax, level);
    }

    protected override BattleSkill? FindSkillToModify(int skillId)
    {
        var skill = GetSkillWithId(skillId, true, false);
        if (skill == null)
            WarnIfNotBaseSkillId(skillId);
        return skill;
    }

    protected override void ModifyAllSkills<TAmount>(TAmount amount, Action<BattleSkill, TAmount> change)
    {
        foreach (var (_, slot) in m_ComboSkills)
            slot.ForEachSkill(amount, change);
    }

    /// <summary>Applies a change to the first slot that contains the skill. Returns whether a slot was found.</summary>
    private bool TryChangeFirstSlotContainingSkill(int skillId, int value, SlotSkillModifier change)
    {
        foreach (var (_, slot) in m_ComboSkills)
        {
            change(slot, skillId, value, out bool isFind);
            if (isFind)
                return true;
        }
        WarnIfNotBaseSkillId(skillId);
        return false;
    }

    /// <summary>Logs a warning if the id includes a skill level, because changes to a skill require its base id.</summary>
    private static void WarnIfNotBaseSkillId(int skillId)
    {
        if (DataManager.GetContainer<SkillsConfig>().GetData(skillId) is { initialId: not 0 and var initial } && initial != skillId)
            GameLog.LogWarning($"Skill change ignored: {skillId} is a single level of skill {initial}. Use the id {initial} instead");
    }

    private void ForEachSlot(Action<BattleComboSkill> action)
    {
        foreach (var (_, slot) in m_ComboSkills)
            action(slot);
    }
}
