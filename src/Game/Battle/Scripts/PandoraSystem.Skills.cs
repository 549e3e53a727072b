using Frameward.Game.Battle.Skills;
using Frameward.Game.Battle.States;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Battle.Units.Monsters;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Battle.Scripts;

// Casting, cooldowns, QTEs, levels and costs of skills. An initial id is the one that all levels of a skill share.
public static partial class PandoraSystem
{
    /// <summary>Lets a monster of the type Summon, Invisible or JobSummon cast; an initial id stands for the skill at the monster's level.</summary>
    public static void FreeSkill(int unitId, [RefersTo(typeof(SkillConfig))] int skillId)
    {
        if (GetMonster(unitId) is { monsterType: MONSTER_TYPE.Summon or MONSTER_TYPE.Invisible or MONSTER_TYPE.JobSummon } monster
            && FindSkillIdAtLevel(monster, skillId, hasSummonLevel: monster.SummonSkillLv >= 1) is { } id)
        {
            monster.FreeSingleSkillBySkillId(id);
        }
    }

    /// <summary>Whether a monster could cast the skill, whatever its cooldown; always true while it is casting.</summary>
    public static bool SummonMonsterCanFreeSkill(int monsterId, [RefersTo(typeof(SkillConfig))] int skillId) =>
        GetMonster(monsterId) is { } monster && skillId != 0 && FindSkillIdAtLevel(monster, skillId, hasSummonLevel: monster.SummonSkillLv != 0) is { } id
        && (monster.GetCurActionStateId() == ACTION_STATE.Skill || monster.CanFreeSkill(id, false));

    /// <summary>Lets a hero cast a skill.</summary>
    public static void HeroFreeSkillByInitialId(int unitId, [RefersTo(typeof(SkillConfig), IsInitialSkill = true)] int skillInitialId) =>
        GetHero(unitId)?.FreeSkillBySkillId(skillInitialId, 0, null);

    /// <summary>Lets the hero's pet cast its skill.</summary>
    public static void UnitPetFreeSkill(int unitId) => GetHero(unitId)?.BattlePet?.FreeSkill();

    /// <summary>Breaks off the skill that an actor is casting.</summary>
    public static void ForceBreakCurSkill(int unitId)
    {
        if (IsUnitInSkillState(unitId))
            GetSkillControl(unitId)!.ForceBreak();
    }

    /// <summary>Whether an actor is casting a skill.</summary>
    public static bool IsUnitInSkillState(int unitId) => GetSkillControl(unitId)?.IsInSkillState() == true;

    /// <summary>The initial id of the skill that an actor is casting; 0 for none.</summary>
    public static int GetUnitCurFreeSkillId(int unitId) => IsUnitInSkillState(unitId) ? GetSkillControl(unitId)!.m_CurFreeSkill?.SkillConfig?.initialId ?? 0
        : 0;

    /// <summary>Whether an actor is in the action of the skill with this initial id.</summary>
    public static bool IsUnitFreeSkillIdNow(int unitId, [RefersTo(typeof(SkillConfig), IsInitialSkill = true)] int initialSkillId) =>
        GetSkillControl(unitId) is { } casting && casting.m_CurFreeSkill?.RealSkillConfig?.initialId == initialSkillId && casting.IsInSkillAction();

    /// <summary>What the servant does counts for this cast of its master. The hash is that of the cast.</summary>
    public static void SetMasterSkillData(int slaveId, int masterSkillId, int masterSkillFreeHash) =>
        GetActor(slaveId)?.SetMasterFreeSkill(masterSkillId, masterSkillFreeHash);

    /// <summary>
    /// Adds a target to the unit's list, from which nothing is taken. Only projectiles and tracks seek it whose timeline has the target type
    /// CasterLockEntityIndex and its place in the list, from 0. An invisible monster is not added.
    /// </summary>
    public static void SetUnitTrajectLockTargetId(int unitId, int targetId)
    {
        if (GetUnit(targetId) is { } target && !IsInvisibleMonster(target))
            GetUnit(unitId)?.SetTrajectLockTargetId(targetId);
    }

    /// <summary>Changes the unit's projectiles as a row of TrajectoryChangesConfig says.</summary>
    public static void AddTrajectoryChange(int unitId, [RefersTo(typeof(TrajectoryChangeConfig))] int configId) =>
        GetUnit(unitId)?.TrajectoryChangeControl.AddTrajectoryChange(configId);

    /// <summary>Lets a hero cast a skill faster by thousandths of its normal speed, or slower.</summary>
    public static void ChangeUnitSkillExtraPlaySpeed(int unitId, [RefersTo(typeof(SkillConfig))] int skillId, int value, bool isAdd) =>
        GetActorToChange(unitId, skillId, value)?.ChangeSkillPlaySpeed(skillId, value, isAdd);

    /// <summary>Whether the hero goes on by itself from skill to skill, in the pairs of <see cref="SetHeroAutoFreeContinueSkillPair"/>.</summary>
    public static void SetHeroAutoFreeContinueSkill(int unitId, bool isAutoFree) => GetHero(unitId)?.SetAutoContinueFreeSkill(isAutoFree);

    /// <summary>After the first skill the hero casts the second by itself.</summary>
    public static void SetHeroAutoFreeContinueSkillPair(int unitId, int preSkill, int nextSkill) =>
        GetHero(unitId)?.SetAutoContinueSkillPair(preSkill, nextSkill);

    /// <summary>Takes back the pair that begins with this skill.</summary>
    public static void RemoveHeroAutoFreeContinueSkillPair(int unitId, int preSkill) => GetHero(unitId)?.RemoveAutoContinueSkill(preSkill);

    /// <summary>
    /// Shortens the cooldown of a skill, or of every skill for 0, for good and the running one too: by thousandths, and by reduceFixed ms. The
    /// thousandths of the running one are of the whole cooldown, or without isConfigCd of what is left. Later ones last at least the skill's minCD.
    /// </summary>
    public static void ReduceSkillCd(int unitId, [RefersTo(typeof(SkillConfig))] int skillId, int reduceValue, bool isConfigCd = true, int reduceFixed = 0)
    {
        if (reduceValue != 0 || reduceFixed != 0)
            GetActor(unitId)?.ReduceCD(skillId, reduceValue, isConfigCd, false, reduceFixed);
    }

    /// <summary>
    /// Shortens only the running cooldown of a skill, or of every skill for 0, by thousandths of the whole or without isConfigCd of what is left, and
    /// by reduceFixed ms.
    /// </summary>
    public static void ReduceInCoolDownSkillCD(int unitId, [RefersTo(typeof(SkillConfig))] int skillId, int reduceValue, bool isConfigCd, int reduceFixed = 0)
    {
        if (reduceValue != 0 || reduceFixed != 0)
            GetActor(unitId)?.ReduceCD(skillId, reduceValue, isConfigCd, true, reduceFixed);
    }

    /// <summary>Shortens the cooldowns of a hero's skills within a range of levels: by thousandths for type 1, else by ms.</summary>
    public static void ReduceSkillCd(int unitId, int levelMin, int levelMax, int type, int reduceValue) =>
        GetHeroToChange(unitId, levelMin, levelMax, reduceValue)?.ReduceSkillCd(levelMin, levelMax, type, reduceValue);

    /// <summary>Shortens the cooldowns of a hero's skills of a script type, or of any for 0, within a range of levels, by thousandths.</summary>
    public static void ReduceSkillCdBySkillPandoraType(int unitId, int skillPandoraType, int levelMin, int levelMax, int reduceValue) =>
        GetHeroToChange(unitId, levelMin, levelMax, reduceValue)?.ReduceSkillCdBySkillPandoraType(skillPandoraType, levelMin, levelMax, reduceValue);

    /// <summary>
    /// Lets the next skill follow later into this one: the time before its end in which it can shrinks by thousandths, and by reduceFixed ms.
    /// </summary>
    public static void ReduceSkillPreDetectTime(int unitId, [RefersTo(typeof(SkillConfig))] int skillId, int reduceValue, int reduceFixed = 0)
    {
        if (reduceValue != 0 || reduceFixed != 0)
            GetActor(unitId)?.ReducePreDetectTime(skillId, reduceValue, reduceFixed);
    }

    /// <summary>Shortens the time in which a skill charges, by thousandths.</summary>
    public static void ReduceSkillChargeTime(int unitId, [RefersTo(typeof(SkillConfig))] int skillId, int reduceValue) =>
        GetActorToChange(unitId, skillId, reduceValue)?.ReduceChargeCD(skillId, reduceValue);

    /// <summary>Shortens the time for which a charged skill can be held, by thousandths.</summary>
    public static void ReduceSkillMaxChargeFreeTime(int unitId, [RefersTo(typeof(SkillConfig))] int skillId, int reduceValue) =>
        GetActorToChange(unitId, skillId, reduceValue)?.ReduceMaxChargeFreeCD(skillId, reduceValue);

    /// <summary>Shortens the time for which a skill is sung before it is cast, by thousandths.</summary>
    public static void ReduceSkillSingTime(int unitId, [RefersTo(typeof(SkillConfig))] int skillId, int reduceValue) =>
        GetActorToChange(unitId, skillId, reduceValue)?.ReduceSingCD(skillId, reduceValue);

    /// <summary>
    /// Puts these skills of a hero into their cooldown, here by the ids of their levels; all without a list.
    /// Of a skill with a follow-up only that one cools down.
    /// </summary>
    public static void ForceEnterSkillCD(int unitId, int[]? skillIds = null)
    {
        foreach (int skillId in skillIds is [_, ..] ? skillIds : [0])
            GetHero(unitId)?.ForceEnterSkillCD(skillId);
    }

    /// <summary>While the unit lives, puts all skills of all heroes into their cooldown, as <see cref="ForceEnterSkillCD"/> does.</summary>
    public static void JudgeUnitAliveSetAllRoleSkillEnterCD(int unitId)
    {
        if (!IsUnitAlive(unitId))
            return;
        var heroes = CurScene!.GetAllHeros();
        for (int i = 0; i < heroes.Count; i++)
            heroes[i].ForceEnterSkillCD(0);
    }

    /// <summary>Ends the cooldown of a skill for the monster's AI.</summary>
    public static void ForceResetMonsterSkillCD(int monsterId, [RefersTo(typeof(SkillConfig))] int skillId) =>
        GetMonster(monsterId)?.Agent?.Action_ResetSkillCD(skillId);

    /// <summary>Whether a follow-up of a hero can be cast, by the skill's hash.</summary>
    public static void SetQteFreeEnableWithHash(int unitId, int skillHash, bool isEnableFree) =>
        GetHero(unitId)?.GetSkillWithHash(skillHash)?.SetQteEnableFree(isEnableFree);

    /// <summary>Whether a follow-up can be cast that has its slot to itself.</summary>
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

    /// <summary>Whether a follow-up of a hero can be cast.</summary>
    public static void SetQteFreeEnable(int unitId, [RefersTo(typeof(SkillConfig))] int skillId, bool isEnableFree) =>
        FindFollowUpSkill(unitId, skillId)?.SetQteEnableFree(isEnableFree);

    /// <summary>
    /// Shows or hides a follow-up on its button. One that is shown and can be cast is an offer: the next press takes it, also during the cooldown and
    /// when the script has finished. It ends with <see cref="QteExit"/>, with the time in which its chain can go on, or with the skill.
    /// </summary>
    public static void SetQteVisible(int unitId, [RefersTo(typeof(SkillConfig))] int skillId, bool isVisiable) =>
        FindFollowUpSkill(unitId, skillId)?.ShowQteSkill(isVisiable);

    /// <summary>Whether a follow-up is shown on its button.</summary>
    public static bool IsQteVisible(int unitId, [RefersTo(typeof(SkillConfig))] int skillId) =>
        FindHeroSkill(unitId, skillId) is { IsQteSkill: true, IsQteShow: true };

    /// <summary>The follow-up's moment has passed: its slot goes on to the cooldown, and so does every other one that waits for the same follow-up.</summary>
    public static void QteExit(int unitId, [RefersTo(typeof(SkillConfig))] int skillId)
    {
        if (GameLog.IsDebugLogEnable)
            GameLog.LogFormat("{0} QteExit: {1}", unitId, skillId);
        FindFollowUpSkill(unitId, skillId)?.QteExit();
        if (GetHero(unitId) is not { } hero)
            return;
        // The moment may have been that of another one, whose script says so only once.
        foreach (var (_, slot) in hero.GetAllCombos())
            if (slot.m_CurFreeSkill is { IsInQtePhase: true, m_QteTargetSkill: { } waiting } && waiting.MatchesId(skillId, true, true))
                waiting.QteExit();
    }

    /// <summary>How many of a hero's twelve skill slots are empty.</summary>
    public static int GetCanUseEmptySkillSlots(int unitId)
    {
        if (GetHero(unitId) is not { } hero)
            return 0;
        int empty = 0;
        for (int slot = (int)SKILL_SLOT.Slot1; slot <= (int)SKILL_SLOT.Slot12; slot++)
            empty += hero.GetComboSkill(slot)?.GetSkillCount() > 0 ? 0 : 1;
        return empty;
    }

    /// <summary>The level of a hero's skill by its initial id; 0 without it.</summary>
    public static int GetUnitSkillLevel(int unitId, int skillInitial) =>
        skillInitial == 0 ? 0 : GetHero(unitId)?.GetSkillWithId(skillInitial, true, false)?.ActiveSkillConfig?.level ?? 0;

    /// <summary>Raises the level of a skill by its initial id.</summary>
    public static void AddUnitSkillLevel(int unitId, [RefersTo(typeof(SkillConfig), IsInitialSkill = true)] int skillInitialId, int level) =>
        GetActorToChange(unitId, skillInitialId, Math.Max(level, 0))?.AddSkillLevel(skillInitialId, level, out _);

    /// <summary>Adds to the level at which a hero casts a skill, by its initial id, from the end of its next cooldown to that of the one after.</summary>
    public static void ChangeRealSkillLevel(int unitId, [RefersTo(typeof(SkillConfig))] int skillId, int level) =>
        GetActorToChange(unitId, skillId, level)?.ChangeSkillRealLevel(skillId, level, out _);

    /// <summary>Adds to the level at which a hero casts its skills of a script type within a range of levels, until their next cooldown ends.</summary>
    public static void ChangeRealSkillLevelByPandoraSkillType(int unitId, int pandoraType, int min, int max, int level)
    {
        if (level != 0)
            GetActor(unitId)?.ChangeRealSkillLevelByPandoraSkillType(pandoraType, min, max, level);
    }

    /// <summary>Raises the levels of a hero's skills of a script type, or of any for 0, within a range of levels.</summary>
    public static void AddSkillLevelBySkillPandoraType(int unitId, int skillPandoraType, int levelMin, int levelMax, int addLevel) =>
        GetHeroToChange(unitId, levelMin, levelMax, addLevel)?.AddSkillLevelBySkillPandoraType(skillPandoraType, levelMin, levelMax, addLevel);

    /// <summary>
    /// The first skill, by its initial id, is cast as the second until
    /// <see cref="ResetSkillToActiveId"/>. During a cast of the hero it waits for the end of that.
    /// Only a skill that has a row for the hero's job in JobSkillsConfig can be lent: copy the one of
    /// the job that learns it. Without, nothing changes, and the log tells it.
    /// </summary>
    public static void ChangeSkillRealId(int unitId, [RefersTo(typeof(SkillConfig), IsInitialSkill = true)] int srcSkillId,
        [RefersTo(typeof(SkillConfig), IsInitialSkill = true)] int targetSkillId)
    {
        if (srcSkillId != 0 && targetSkillId != 0)
            GetHeroOrMonster(unitId)?.ChangeSkillRealId(srcSkillId, targetSkillId, out _);
    }

    /// <summary>The skill that is cast as this one, by its initial id, or waits for it, is itself again.</summary>
    public static void ResetSkillToActiveId(int unitId, [RefersTo(typeof(SkillConfig), IsInitialSkill = true)] int realSkillId)
    {
        if (realSkillId != 0)
            GetHeroOrMonster(unitId)?.ResetSkillToActiveId(realSkillId, out _);
    }

    /// <summary>The id of a passive skill at the level that the actor has, by its initial id; 0 without it.</summary>
    public static int GetPassiveSkillId(int unitId, [RefersTo(typeof(SkillConfig), IsInitialSkill = true)] int initialSkillId) =>
        initialSkillId == 0 ? 0 : GetActor(unitId)?.GetPassiveSkillById(initialSkillId, true)?.SkillConfig?.id ?? 0;

    /// <summary>The level at which a hero casts a skill of its bag; -1 without the hero or the skill.</summary>
    public static int GetBagSkillLevel(int actorId, int sourceBaseId) => GetHero(actorId)?.GetBagRealLevelWithSourceId(sourceBaseId) ?? -1;

    /// <summary>
    /// Grants so many soft cancels, by which one skill cuts another short, or any number with unlimitedOrNot 0. A count of 0 takes them away.
    /// </summary>
    public static void SetSoftSkillCount(int entityId, int count, int unlimitedOrNot = 1)
    {
        if (count == 0)
            GetSkillControl(entityId)?.ClearSoftNextSkillCount();
        else
            GetSkillControl(entityId)?.SetSoftCount(count, unlimitedOrNot);
    }

    /// <summary>How many soft cancels an actor has left.</summary>
    public static int GetSoftSkillCount(int entityId) => GetSkillControl(entityId)?.SoftNextSkillCount ?? 0;

    /// <summary>Whether soft cancels follow the simple times of the skills.</summary>
    public static void SetActorSkillSoftTimeType(int unitId, bool isSimple) => GetActor(unitId)?.SetSoftTimeType(isSimple);

    /// <summary>
    /// Gives the next maxCount casts of some skills a <see cref="SKILL_EXTRA_TYPE"/>, which tells the unit of the value: every cast for -1, every
    /// skill for the list {0}. Answers the hash to take it back by.
    /// </summary>
    public static int AddSkillExtraData(int unitId, int extraType, int extraValue, int maxCount, List<int>? skills) =>
        GetActor(unitId)?.SkillExtraData.AddSkillExtraData(extraType, extraValue, maxCount, [.. skills ?? []]) ?? 0;

    /// <summary>Takes back what <see cref="AddSkillExtraData"/> has given.</summary>
    public static void RemoveSkillExtraData(int unitId, int removeHash) => GetActor(unitId)?.SkillExtraData.RemoveSkillExtraData(removeHash);

    /// <summary>Takes items from a hero that its skills cost; false when it has too few. Others, such as what it drinks, are not found.</summary>
    public static bool ConsumeItem(int unitId, int id, int num) => GetHero(unitId)?.SpendSkillItem(id, num) == true;

    /// <summary>
    /// Lets a hero's skills of a script type, or of any for 0, take so many items more, if it has them; they are cast without them too. The range is
    /// that of the hero's levels at which its job learns them. A second call for an item changes nothing.
    /// </summary>
    public static void AddHeroSkillExtraItemCost(int unitId, int skillPandoraType, int levelMin, int levelMax, int itemId, int num) =>
        GetHero(unitId)?.AddSkillItemCost(skillPandoraType, levelMin, levelMax, itemId, num);

    private static SkillControl? GetSkillControl(int unitId) => GetActor(unitId)?.SkillController;

    /// <summary>Several skills may lead to it; the one that waits for it is meant, else the one that was cast last.</summary>
    private static BattleSkill? FindFollowUpSkill(int heroId, int skillId)
    {
        if (skillId == 0 || GetHero(heroId) is not { } hero)
            return null;
        BattleSkill? bestMatch = null;
        foreach (var (_, slot) in hero.GetAllCombos())
            foreach (var source in slot.GetAllSkills())
                if (source.m_QteTargetSkill is { } followUp && followUp.MatchesId(skillId, true, true)
                    && (bestMatch == null || GetSourceRank(source).CompareTo(GetSourceRank(bestMatch.m_QteSourceSkill!)) > 0))
                    bestMatch = followUp;
        return bestMatch ?? FindHeroSkill(heroId, skillId);

        // Casts are numbered from the lowest integer on; 0 stands for none yet.
        static (bool, uint) GetSourceRank(BattleSkill source) => (source.IsInQtePhase, (uint)source.UniHash);
    }

    private static BattleSkill? FindHeroSkill(int heroId, int skillId) => skillId == 0 ? null : GetHero(heroId)?.GetSkillWithId(skillId, true, true);

    /// <summary>The actor, if a skill is named and there is something to change.</summary>
    private static BattleActor? GetActorToChange(int unitId, int skillId, int change) => skillId == 0 || change == 0 ? null : GetActor(unitId);

    /// <summary>The hero, if the range holds a level and there is something to change.</summary>
    private static BattleHero? GetHeroToChange(int unitId, int levelMin, int levelMax, int change) =>
        levelMax < levelMin || change == 0 ? null : GetHero(unitId);

    /// <summary>The row that a monster casts for a skill id; null for an unknown skill.</summary>
    private static int? FindSkillIdAtLevel(BattleMonster monster, int skillId, bool hasSummonLevel)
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
