using Frameward.Game.Battle.Skills;
using Frameward.Game.Battle.States;
using Frameward.Game.Battle.Units.Monsters;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Battle.Scripts;

// Script functions that query and control skills. All levels of a skill share one base id (initialId). A QTE skill can only be cast for a short time after
// another skill.
public static partial class PandoraSystem
{
    /// <summary>Makes a monster of type Summon, Invisible or JobSummon cast a skill.</summary>
    /// <param name="skillId">If this is a base id, skillLvSource in SummonsConfig determines the level of the skill. If skillLvSource is 2 (MasterHeroSoul),
    /// pass the id of the level instead.</param>
    public static void FreeSkill(int unitId, [RefersTo(typeof(SkillConfig))] int skillId)
    {
        if (GetMonster(unitId) is { monsterType: MONSTER_TYPE.Summon or MONSTER_TYPE.Invisible or MONSTER_TYPE.JobSummon } monster
            && FindSkillIdForMonsterSkillLevel(monster, skillId, hasSummonLevel: monster.SummonSkillLv >= 1) is { } id)
        {
            monster.FreeSingleSkillBySkillId(id);
        }
    }

    /// <summary>Returns whether a monster can cast the skill, ignoring cooldowns. Also returns true if the monster is already casting any skill.</summary>
    public static bool SummonMonsterCanFreeSkill(int monsterId, [RefersTo(typeof(SkillConfig))] int skillId) =>
        GetMonster(monsterId) is { } monster && skillId != 0
            && FindSkillIdForMonsterSkillLevel(monster, skillId, hasSummonLevel: monster.SummonSkillLv != 0) is { } id
        && (monster.GetCurActionStateId() == ACTION_STATE.Skill || monster.CanFreeSkill(id, false));

    /// <summary>
    /// Makes a hero use the skill slot that contains the given skill. If the slot holds a skill chain, this casts the next skill in the chain, which may not be
    /// the given skill.
    /// </summary>
    public static void HeroFreeSkillByInitialId(int unitId, [RefersTo(typeof(SkillConfig), IsBaseSkillId = true)] int skillInitialId) =>
        GetHero(unitId)?.FreeSkillBySkillId(skillInitialId, 0, null);

    /// <summary>Makes the hero's pet cast its skill.</summary>
    public static void UnitPetFreeSkill(int unitId) => GetHero(unitId)?.BattlePet?.FreeSkill();

    /// <summary>Interrupts the skill that an actor is casting.</summary>
    public static void ForceBreakCurSkill(int unitId)
    {
        if (IsUnitInSkillState(unitId))
            GetSkillControl(unitId)!.ForceBreak();
    }

    /// <summary>Returns whether an actor is casting a skill.</summary>
    public static bool IsUnitInSkillState(int unitId) => GetSkillControl(unitId)?.IsInSkillState() == true;

    /// <summary>
    /// Returns the base id (shared by all levels) of the skill that an actor is casting, or 0 if there is none. If this skill replaces another one, returns the
    /// base id of the original skill.
    /// </summary>
    public static int GetUnitCurFreeSkillId(int unitId) => IsUnitInSkillState(unitId) ? GetSkillControl(unitId)!.m_CurFreeSkill?.SkillConfig?.initialId ?? 0
        : 0;

    /// <summary>Returns whether an actor is executing the given skill, at any level. This includes the cast time and the charging phase.</summary>
    public static bool IsUnitFreeSkillIdNow(int unitId, [RefersTo(typeof(SkillConfig), IsBaseSkillId = true)] int initialSkillId) =>
        GetSkillControl(unitId) is { } casting && casting.m_CurFreeSkill?.RealSkillConfig?.initialId == initialSkillId && casting.IsInSkillAction();

    /// <summary>
    /// Makes the hits of an invisible helper monster count as hits of its master's skill. masterSkillFreeHash identifies the cast of that skill.
    /// </summary>
    public static void SetMasterSkillData(int slaveId, int masterSkillId, int masterSkillFreeHash) =>
        GetActor(slaveId)?.SetMasterFreeSkill(masterSkillId, masterSkillFreeHash);

    /// <summary>
    /// Adds a target to the unit's list of locked targets, unless the target is an invisible monster. Projectiles and skills with the target type
    /// CasterLockEntityIndex select a target by its index in this list, starting at 0. Each target is used for only one cast: add it during this cast, or after
    /// the previous one has finished.
    /// </summary>
    public static void SetUnitTrajectLockTargetId(int unitId, int targetId)
    {
        if (GetUnit(targetId) is { } target && !IsInvisibleMonster(target))
            GetUnit(unitId)?.SetTrajectLockTargetId(targetId);
    }

    /// <summary>
    /// Overrides the models and hit effects of the unit's next projectiles. TrajectoryChangesConfig defines the affected skills and the number of projectiles.
    /// Replaces any previous override.
    /// </summary>
    public static void AddTrajectoryChange(int unitId, [RefersTo(typeof(TrajectoryChangeConfig))] int configId) =>
        GetUnit(unitId)?.TrajectoryChangeControl.AddTrajectoryChange(configId);

    /// <summary>Increases or decreases the playback speed of a hero's skill until the hero dies. The value is in thousandths of the normal speed.</summary>
    public static void ChangeUnitSkillExtraPlaySpeed(int unitId, [RefersTo(typeof(SkillConfig))] int skillId, int value, bool isAdd)
    {
        if (skillId != 0 && value != 0)
            GetActor(unitId)?.ChangeSkillPlaySpeed(skillId, value, isAdd);
    }

    /// <summary>Enables or disables the automatic follow-up skills of a hero, which are defined by <see cref="SetHeroAutoFreeContinueSkillPair"/>.</summary>
    public static void SetHeroAutoFreeContinueSkill(int unitId, bool isAutoFree) => GetHero(unitId)?.SetAutoContinueFreeSkill(isAutoFree);

    /// <summary>
    /// Sets the skill that the hero automatically casts after preSkill, if <see cref="SetHeroAutoFreeContinueSkill"/> has enabled this. Both parameters are
    /// base skill ids, which are shared by all levels of a skill.
    /// </summary>
    public static void SetHeroAutoFreeContinueSkillPair(int unitId, int preSkill, int nextSkill) =>
        GetHero(unitId)?.SetAutoContinueSkillPair(preSkill, nextSkill);

    /// <summary>Stops the hero from automatically casting another skill after the given one.</summary>
    public static void RemoveHeroAutoFreeContinueSkillPair(int unitId, int preSkill) => GetHero(unitId)?.RemoveAutoContinueSkill(preSkill);

    /// <summary>
    /// Reduces the current and all future cooldowns of a skill (0 = all skills) until the actor dies. Use a negative value to undo an earlier reduction.
    /// </summary>
    /// <param name="reduceValue">The reduction in thousandths.</param>
    /// <param name="isConfigCd">For the current cooldown, whether reduceValue is relative to the configured cooldown (true) or to the remaining time
    /// (false).</param>
    /// <param name="reduceFixed">An additional reduction in ms.</param>
    public static void ReduceSkillCd(int unitId, [RefersTo(typeof(SkillConfig))] int skillId, int reduceValue, bool isConfigCd = true, int reduceFixed = 0)
    {
        if (reduceValue != 0 || reduceFixed != 0)
            GetActor(unitId)?.ReduceCD(skillId, reduceValue, isConfigCd, false, reduceFixed);
    }

    /// <summary>Reduces the running cooldown of a skill, or of all skills if skillId is 0. Later cooldowns are not affected.</summary>
    /// <param name="reduceValue">The reduction in thousandths of the configured cooldown.</param>
    /// <param name="isConfigCd">If false, reduceValue is in thousandths of the remaining time instead.</param>
    /// <param name="reduceFixed">An additional reduction in ms.</param>
    public static void ReduceInCoolDownSkillCD(int unitId, [RefersTo(typeof(SkillConfig))] int skillId, int reduceValue, bool isConfigCd, int reduceFixed = 0)
    {
        if (reduceValue != 0 || reduceFixed != 0)
            GetActor(unitId)?.ReduceCD(skillId, reduceValue, isConfigCd, true, reduceFixed);
    }

    /// <summary>Reduces the cooldowns of the hero's skills until the hero dies.</summary>
    /// <param name="levelMin">Only affects skills of at least this level.</param>
    /// <param name="levelMax">Only affects skills of at most this level.</param>
    /// <param name="type">The unit of reduceValue: 1 for thousandths of the configured cooldown, any other value for ms.</param>
    /// <param name="reduceValue">The amount by which each cooldown is reduced.</param>
    public static void ReduceSkillCd(int unitId, int levelMin, int levelMax, int type, int reduceValue) =>
        GetHero(unitId)?.ReduceSkillCd(levelMin, levelMax, type, reduceValue);

    /// <summary>Reduces the cooldowns of the hero's skills until the hero dies.</summary>
    /// <param name="skillPandoraType">The category of the affected skills (SkillsConfig.skillPandora). 0 = all.</param>
    /// <param name="levelMin">Only affects skills of at least this level.</param>
    /// <param name="levelMax">Only affects skills of at most this level.</param>
    /// <param name="reduceValue">The reduction in thousandths of the configured cooldown.</param>
    public static void ReduceSkillCdBySkillPandoraType(int unitId, int skillPandoraType, int levelMin, int levelMax, int reduceValue) =>
        GetHero(unitId)?.ReduceSkillCdBySkillPandoraType(skillPandoraType, levelMin, levelMax, reduceValue);

    /// <summary>Shortens the cancel window at the end of a skill, during which the next skill can be cast early.</summary>
    /// <param name="reduceValue">The reduction in thousandths of the window's configured length.</param>
    /// <param name="reduceFixed">An additional reduction in ms.</param>
    public static void ReduceSkillPreDetectTime(int unitId, [RefersTo(typeof(SkillConfig))] int skillId, int reduceValue, int reduceFixed = 0)
    {
        if (reduceValue != 0 || reduceFixed != 0)
            GetActor(unitId)?.ReducePreDetectTime(skillId, reduceValue, reduceFixed);
    }

    /// <summary>Reduces the charge time of a skill. reduceValue is in thousandths of the configured time.</summary>
    public static void ReduceSkillChargeTime(int unitId, [RefersTo(typeof(SkillConfig))] int skillId, int reduceValue)
    {
        if (skillId != 0 && reduceValue != 0)
            GetActor(unitId)?.ReduceChargeCD(skillId, reduceValue);
    }

    /// <summary>Reduces the time after which a charging skill is released automatically. reduceValue is in thousandths of the configured time.</summary>
    public static void ReduceSkillMaxChargeFreeTime(int unitId, [RefersTo(typeof(SkillConfig))] int skillId, int reduceValue)
    {
        if (skillId != 0 && reduceValue != 0)
            GetActor(unitId)?.ReduceMaxChargeFreeCD(skillId, reduceValue);
    }

    /// <summary>Reduces the cast time of a skill. reduceValue is in thousandths of the configured time.</summary>
    public static void ReduceSkillSingTime(int unitId, [RefersTo(typeof(SkillConfig))] int skillId, int reduceValue)
    {
        if (skillId != 0 && reduceValue != 0)
            GetActor(unitId)?.ReduceSingCD(skillId, reduceValue);
    }

    /// <summary>Puts a hero's skills on cooldown. If a skill has a QTE follow-up, the follow-up goes on cooldown instead.</summary>
    /// <param name="skillIds">The full skill ids (including the level) as they were at the start of the battle. Only the first skill in each slot is supported.
    /// If null or empty, all skills are affected.</param>
    public static void ForceEnterSkillCD(int unitId, int[]? skillIds = null)
    {
        foreach (int skillId in skillIds is [_, ..] ? skillIds : [0])
            GetHero(unitId)?.ForceEnterSkillCD(skillId);
    }

    /// <summary>Starts the cooldowns of all skills of all heroes if the given unit is alive.</summary>
    public static void JudgeUnitAliveSetAllRoleSkillEnterCD(int unitId)
    {
        if (!IsUnitAlive(unitId))
            return;
        var heroes = CurScene!.GetAllHeros();
        for (int i = 0; i < heroes.Count; i++)
            heroes[i].ForceEnterSkillCD(0);
    }

    /// <summary>Ends the cooldown of a monster's skill.</summary>
    public static void ForceResetMonsterSkillCD(int monsterId, [RefersTo(typeof(SkillConfig))] int skillId) =>
        GetMonster(monsterId)?.Agent?.Action_ResetSkillCD(skillId);

    /// <summary>
    /// Sets whether the QTE skill with the given hash can be cast. Only affects QTE skills that have their own slot. The script of the QTE skill receives the
    /// hash in its OnInit function.
    /// </summary>
    public static void SetQteFreeEnableWithHash(int unitId, int skillHash, bool isEnableFree) =>
        GetHero(unitId)?.GetSkillWithHash(skillHash)?.SetQteEnableFree(isEnableFree);

    /// <summary>Sets whether the QTE skill in the given slot can be cast. Has no effect if the slot does not hold a QTE skill.</summary>
    public static void SetQteFreeEnableWithSlot(int unitId, int slotId, bool isEnableFree)
    {
        if (slotId < 0 || GetHero(unitId) is not { } hero)
            return;
        foreach (var (_, combo) in hero.GetAllCombos())
        {
            if (combo.SlotId == slotId && combo.IsSingleQte())
                combo.GetSkillByPhase(0)?.SetQteEnableFree(isEnableFree);
        }
    }

    /// <summary>Sets whether a hero's QTE skill can be cast.</summary>
    public static void SetQteFreeEnable(int unitId, [RefersTo(typeof(SkillConfig))] int skillId, bool isEnableFree) =>
        FindQteSkill(unitId, skillId)?.SetQteEnableFree(isEnableFree);

    /// <summary>
    /// Shows or hides a QTE skill on its button. If it is the follow-up of another skill, showing it also starts the QTE. Only QTE skills with their own slot
    /// can be hidden. Call <see cref="QteExit"/> before the script ends, otherwise the skill can remain available.
    /// </summary>
    public static void SetQteVisible(int unitId, [RefersTo(typeof(SkillConfig))] int skillId, bool isVisiable) =>
        FindQteSkill(unitId, skillId)?.ShowQteSkill(isVisiable);

    /// <summary>Returns the value that was last passed to <see cref="SetQteVisible"/> for a QTE skill.</summary>
    public static bool IsQteVisible(int unitId, [RefersTo(typeof(SkillConfig))] int skillId) =>
        FindQteSkill(unitId, skillId) is { IsQteSkill: true, IsQteShow: true };

    /// <summary>
    /// Ends a QTE, so that its skill can no longer be cast. Each slot in which the QTE was active then continues its skill chain or starts its cooldown.
    /// </summary>
    public static void QteExit(int unitId, [RefersTo(typeof(SkillConfig))] int skillId)
    {
        if (GameLog.IsDebugLogEnable)
            GameLog.LogFormat("{0} QteExit: {1}", unitId, skillId);
        FindQteSkill(unitId, skillId)?.QteExit();
        if (GetHero(unitId) is not { } hero)
            return;
        // The same QTE skill can be available in several slots. End the QTE in all of them.
        foreach (var (_, slot) in hero.GetAllCombos())
            if (slot.m_CurFreeSkill is { IsInQtePhase: true, m_QteTargetSkill: { } waiting } && waiting.MatchesId(skillId, true, true))
                waiting.QteExit();
    }

    /// <summary>Returns the number of empty slots among the hero's twelve skill slots.</summary>
    public static int GetCanUseEmptySkillSlots(int unitId)
    {
        if (GetHero(unitId) is not { } hero)
            return 0;
        int empty = 0;
        for (int slot = (int)SKILL_SLOT.Slot1; slot <= (int)SKILL_SLOT.Slot12; slot++)
            empty += hero.GetComboSkill(slot)?.GetSkillCount() > 0 ? 0 : 1;
        return empty;
    }

    /// <summary>Returns the level of a hero's skill, or 0 if the skill is not in a slot.</summary>
    public static int GetUnitSkillLevel(int unitId, int skillInitial) =>
        skillInitial == 0 ? 0 : GetHero(unitId)?.GetSkillWithId(skillInitial, true, false)?.ActiveSkillConfig?.level ?? 0;

    /// <summary>Increases the level of a hero's skill until the hero dies.</summary>
    public static void AddUnitSkillLevel(int unitId, [RefersTo(typeof(SkillConfig), IsBaseSkillId = true)] int skillInitialId, int level)
    {
        if (skillInitialId != 0 && level > 0)
            GetActor(unitId)?.AddSkillLevel(skillInitialId, level, out _);
    }

    /// <summary>
    /// Temporarily raises the level of a hero's skill, or lowers it if <c>level</c> is negative. Takes effect the next time the skill comes off cooldown, and
    /// lasts for one cooldown cycle.
    /// </summary>
    public static void ChangeRealSkillLevel(int unitId, [RefersTo(typeof(SkillConfig))] int skillId, int level)
    {
        if (skillId != 0 && level != 0)
            GetActor(unitId)?.ChangeSkillRealLevel(skillId, level, out _);
    }

    /// <summary>
    /// Temporarily changes the level of a hero's skills. For each skill, the change takes effect as soon as the skill is off cooldown, and ends when its next
    /// cooldown ends.
    /// </summary>
    /// <param name="pandoraType">The category of the affected skills (SkillsConfig.skillPandora).</param>
    /// <param name="min">Only skills that had at least this level at the start of the battle are affected.</param>
    /// <param name="max">Only skills that had at most this level at the start of the battle are affected.</param>
    /// <param name="level">The number of levels to add. Negative values subtract levels.</param>
    public static void ChangeRealSkillLevelByPandoraSkillType(int unitId, int pandoraType, int min, int max, int level)
    {
        if (level != 0)
            GetActor(unitId)?.ChangeRealSkillLevelByPandoraSkillType(pandoraType, min, max, level);
    }

    /// <summary>Raises the level of a hero's skills. The bonus lasts until the hero dies.</summary>
    /// <param name="skillPandoraType">The category of the affected skills (SkillsConfig.skillPandora). 0 = all.</param>
    /// <param name="levelMin">Only affects skills of at least this level.</param>
    /// <param name="levelMax">Only affects skills of at most this level.</param>
    public static void AddSkillLevelBySkillPandoraType(int unitId, int skillPandoraType, int levelMin, int levelMax, int addLevel) =>
        GetHero(unitId)?.AddSkillLevelBySkillPandoraType(skillPandoraType, levelMin, levelMax, addLevel);

    /// <summary>
    /// Replaces a skill with another one until <see cref="ResetSkillToActiveId"/> is called or the hero dies. If the hero is casting, the replacement is
    /// postponed.
    /// </summary>
    /// <param name="targetSkillId">The new skill. It must have a row in JobSkillsConfig for the hero's job.</param>
    public static void ChangeSkillRealId(int unitId, [RefersTo(typeof(SkillConfig), IsBaseSkillId = true)] int srcSkillId,
        [RefersTo(typeof(SkillConfig), IsBaseSkillId = true)] int targetSkillId)
    {
        if (srcSkillId != 0 && targetSkillId != 0)
            GetHeroOrMonster(unitId)?.ChangeSkillRealId(srcSkillId, targetSkillId, out _);
    }

    /// <summary>Reverts a skill replacement made by <see cref="ChangeSkillRealId"/>.</summary>
    /// <param name="realSkillId">The id of the replacement skill, not of the original one.</param>
    public static void ResetSkillToActiveId(int unitId, [RefersTo(typeof(SkillConfig), IsBaseSkillId = true)] int realSkillId)
    {
        if (realSkillId != 0)
            GetHeroOrMonster(unitId)?.ResetSkillToActiveId(realSkillId, out _);
    }

    /// <summary>Returns the id of a passive skill at its current level, or 0 if the actor does not have the skill.</summary>
    public static int GetPassiveSkillId(int unitId, [RefersTo(typeof(SkillConfig), IsBaseSkillId = true)] int initialSkillId) =>
        initialSkillId == 0 ? 0 : GetActor(unitId)?.GetPassiveSkillById(initialSkillId, true)?.SkillConfig?.id ?? 0;

    /// <summary>
    /// Returns the effective level of a hero's skill that is not assigned to a slot. For skills in a slot, use <see cref="GetUnitSkillLevel"/>. Returns -1 if
    /// the hero or the skill does not exist.
    /// </summary>
    public static int GetBagSkillLevel(int actorId, int sourceBaseId) => GetHero(actorId)?.GetBagRealLevelWithSourceId(sourceBaseId) ?? -1;

    /// <summary>Sets how many times an actor can interrupt one skill with another (soft cancel).</summary>
    /// <param name="count">The maximum number of soft cancels. 0 removes limited soft cancels and hides their counter. It does not end unlimited ones.</param>
    /// <param name="unlimitedOrNot">0 = unlimited (<paramref name="count"/> must still be positive).</param>
    public static void SetSoftSkillCount(int entityId, int count, int unlimitedOrNot = 1)
    {
        if (count == 0)
            GetSkillControl(entityId)?.ClearSoftNextSkillCount();
        else
            GetSkillControl(entityId)?.SetSoftCount(count, unlimitedOrNot);
    }

    /// <summary>Returns the number of soft cancels that an actor has left. A soft cancel interrupts one skill with another.</summary>
    public static int GetSoftSkillCount(int entityId) => GetSkillControl(entityId)?.SoftNextSkillCount ?? 0;

    /// <summary>Selects the time window for soft cancels. During this window, another skill can interrupt the current one.</summary>
    /// <param name="isSimple">If true, uses simpleSoftComboPreDetectTime in SkillsConfig, otherwise softComboPreDetectTime.</param>
    public static void SetActorSkillSoftTimeType(int unitId, bool isSimple) => GetActor(unitId)?.SetSoftTimeType(isSimple);

    /// <summary>Adds a modifier to the given skills. Returns a handle that can be used to remove it.</summary>
    /// <param name="extraType">The type of the modifier, from <see cref="SKILL_EXTRA_TYPE"/>. It determines how extraValue is interpreted.</param>
    /// <param name="maxCount">How often the modifier can be used. -1 = unlimited. A cast uses it once, but a modifier of the cooldown is used each time the
    /// game calculates the cooldown, for example when a script shortens it.</param>
    /// <param name="skills">The affected skills. {0} = all skills.</param>
    public static int AddSkillExtraData(int unitId, int extraType, int extraValue, int maxCount, List<int>? skills) =>
        GetActor(unitId)?.SkillExtraData.AddSkillExtraData(extraType, extraValue, maxCount, [.. skills ?? []]) ?? 0;

    /// <summary>Removes a modifier added by <see cref="AddSkillExtraData"/>.</summary>
    public static void RemoveSkillExtraData(int unitId, int removeHash) => GetActor(unitId)?.SkillExtraData.RemoveSkillExtraData(removeHash);

    /// <summary>
    /// Removes items from a hero's inventory to pay the cost of a skill. Returns false if no single stack is large enough. In levels where skills do not
    /// consume this item, returns true without removing any items.
    /// </summary>
    public static bool ConsumeItem(int unitId, int id, int num) => GetHero(unitId)?.SpendSkillItem(id, num) == true;

    /// <summary>
    /// Makes a hero's skills consume an item with each cast. The skills can still be cast without the item. Adding the same item again has no effect.
    /// </summary>
    /// <param name="skillPandoraType">The category of the affected skills (SkillsConfig.skillPandora). 0 = all.</param>
    /// <param name="levelMin">Only affects skills whose required hero level is at least this value.</param>
    /// <param name="levelMax">Only affects skills whose required hero level is at most this value.</param>
    public static void AddHeroSkillExtraItemCost(int unitId, int skillPandoraType, int levelMin, int levelMax, int itemId, int num) =>
        GetHero(unitId)?.AddSkillItemCost(skillPandoraType, levelMin, levelMax, itemId, num);

    private static SkillControl? GetSkillControl(int unitId) => GetActor(unitId)?.SkillController;

    /// <summary>
    /// Finds the hero's QTE skill with the given id. Every skill that triggers the QTE has its own instance, so there may be several matches. Returns the one
    /// whose QTE is active, or else the one that belongs to the most recently cast skill.
    /// </summary>
    private static BattleSkill? FindQteSkill(int heroId, int skillId)
    {
        if (skillId == 0 || GetHero(heroId) is not { } hero)
            return null;
        BattleSkill? bestMatch = null;
        foreach (var (_, slot) in hero.GetAllCombos())
            foreach (var source in slot.GetAllSkills())
                if (source.m_QteTargetSkill is { } qteSkill && qteSkill.MatchesId(skillId, true, true)
                    && (bestMatch == null || GetSourcePriority(source).CompareTo(GetSourcePriority(bestMatch.m_QteSourceSkill!)) > 0))
                    bestMatch = qteSkill;
        return bestMatch ?? FindHeroSkill(heroId, skillId);

        // Prefer skills in their QTE phase, then the most recently cast skill.
        static (bool, bool, int) GetSourcePriority(BattleSkill source)
        {
            // UniHash is 0 if the skill was never cast. Otherwise, it is negative and increases with each cast.
            bool wasCast = source.UniHash != 0;
            return (source.IsInQtePhase, wasCast, source.UniHash);
        }
    }

    private static BattleSkill? FindHeroSkill(int heroId, int skillId) => skillId == 0 ? null : GetHero(heroId)?.GetSkillWithId(skillId, true, true);

    /// <summary>Returns the id of the skill variant for the monster's skill level, or null if the skill is unknown.</summary>
    private static int? FindSkillIdForMonsterSkillLevel(BattleMonster monster, int skillId, bool hasSummonLevel)
    {
        var skills = DataManager.GetContainer<SkillsConfig>();
        if (skills.GetData(skillId) is not { } config)
            return null;
        int? level = monster.SkillLvSource switch
        {
            _ when config.level != 0 => null,
            MonsterSkillLvSource.SummonCreaterSkillLv when hasSummonLevel => monster.SummonSkillLv,
            MonsterSkillLvSource.SelfLv => monster.MonsterLevel,
            _ => null,
        };
        return level == null ? skillId : skills.GetDataByInitialIdAndLevel(config.initialId, level.Value)?.id ?? skillId;
    }
}
