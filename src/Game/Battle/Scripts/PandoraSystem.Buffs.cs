using Frameward.Game.Battle.Buffs;
using Frameward.Game.Battle.Buffs.Kinds;
using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Units;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Battle.Scripts;

// Script functions for buffs, marks, runes, shields and rage. Each buff or shield instance has a unique id, which is called its hash.
public static partial class PandoraSystem
{
    /// <summary>
    /// Adds a buff to the owner. The args are JSON strings that modify this buff, for example its duration or damage. Returns the hash that identifies the new
    /// buff, or 0 if the buff was rejected or stacked onto an existing one.
    /// </summary>
    /// <param name="casterId">The id of the caster. If this is a region, its master counts as the caster, so the region must have a master.</param>
    /// <param name="buffSkillId">The skill that adds the buff, or 0 if there is none.</param>
    public static int AddBuffWithUnit(int ownerId, int casterId, [RefersTo(typeof(BuffConfig))] int buffId, int buffSkillId, object?[]? args)
    {
        if (GetUnit(casterId) is not { } source)
            return 0;
        if (source.Type == ENTITY_TYPE.Region && source.HasMaster())
            casterId = source.MasterId;
        if (GetActor(casterId) is not { } caster)
            GameLog.LogErrorFormat("Get caster [{0}] is null", casterId);
        else if (GetActorWithAttributes(ownerId) is not { } owner)
            GameLog.LogErrorFormat("Buff added to nonexistent object [{0}]", ownerId);
        else
            return BuffControl.TryAddBuff(buffId, buffSkillId, 0, caster, owner, false, args);
        return 0;
    }

    /// <summary>Returns whether the actor has an active buff of the given type.</summary>
    public static bool HasBuffStatus(int actorId, BUFF_TYPE status) => GetBuffControl(actorId)?.HasBuff((int)status) == true;

    /// <summary>Returns whether the actor has an active buff with the given id. If casterId is 0, it can come from any caster.</summary>
    public static bool IsUnitHasBuff(int targetId, [RefersTo(typeof(BuffConfig))] int buffId, int casterId = 0) =>
        GetBuffControl(targetId) is { } buffs && (casterId == 0 ? buffs.IsExitIdBuff(buffId) : buffs.IsExitIdBuffByCaster(buffId, casterId));

    /// <summary>Returns the number of buffs with the given id, including inactive ones. A buff with several stacks counts once.</summary>
    public static int GetBuffCount(int targetId, int configId) => GetBuffControl(targetId)?.GetBuffCount(configId) ?? 0;

    /// <summary>
    /// Returns the remaining time in ms of the first buff with the given id. Returns -1 if this buff is missing, disabled or from another caster.
    /// </summary>
    /// <param name="casterId">The expected caster of the buff. 0 = any caster.</param>
    public static int GetUnitBuffDuration(int targetId, [RefersTo(typeof(BuffConfig))] int buffId, int casterId = 0) =>
        GetBuffControl(targetId)?.GetBuffWithId(buffId) is { IsEnable: true } buff && (casterId == 0 || casterId == buff.caster.EntityIndex)
            ? buff.duration - buff.runTime
            : -1;

    /// <summary>
    /// Returns the highest skill level among the active buffs with the given id. A buff counts as level 1 if its BuffConfig row has no skillId. If casterId is
    /// 0, includes buffs from all casters.
    /// </summary>
    public static int GetUnitBuffLevel(int targetId, [RefersTo(typeof(BuffConfig))] int buffId, int casterId = 0) =>
        GetBuffControl(targetId)?.GetBuffLevel(buffId, casterId) ?? 0;

    /// <summary>Ends all buffs with the given id.</summary>
    public static void RemoveBuffWithId(int targetId, [RefersTo(typeof(BuffConfig))] int buffId) => GetBuffControl(targetId)?.RemoveBuffWithIds([buffId]);

    /// <summary>Removes at most <paramref name="count"/> buffs with the given id, newest first.</summary>
    public static void RemoveBuffWithConfigId(int targetId, [RefersTo(typeof(BuffConfig))] int buffId, int count) =>
        GetBuffControl(targetId)?.RemoveBuffWithId(buffId, count);

    /// <summary>Ends all buffs with the given id that were applied by the given caster.</summary>
    public static void RemoveBuffWithIdsAndCasterId(int targetId, [RefersTo(typeof(BuffConfig))] int buffId, int casterId) =>
        GetBuffControl(targetId)?.RemoveBuffWithIdsAndCasterId([buffId], casterId);

    /// <summary>Ends the buff with the given hash.</summary>
    public static void SetUnitBuffDeadWithHash(int unitId, int buffHash)
    {
        if (GetBuffControl(unitId) is { } buffs && !buffs.Actor.IsDead() && buffs.GetBuffWithHash(buffHash) is { IsDead: false } buff)
            buff.SetDead(false);
    }

    /// <summary>Returns whether the actor has the buff with the given hash, even if it is inactive.</summary>
    public static bool HashBuffWithHash(int unitId, int buffHash) => GetBuffControl(unitId)?.GetBuffWithHash(buffHash) != null;

    /// <summary>Increases the attribute bonus that the actor gets from buffs applied by the given skill. Lasts until the actor dies.</summary>
    /// <param name="skillId">The base id of the skill, which is the same for all levels.</param>
    /// <param name="mainType">The main type of the attribute whose bonus is increased.</param>
    /// <param name="value">The amount of the increase.</param>
    /// <param name="valueType">0 = flat increase, 1 = increase in percent. Must be 1 if the bonus is itself a percentage.</param>
    public static void AddUnitSkillBuffEx(int unitId, [RefersTo(typeof(SkillConfig))] int skillId, int mainType, int subType, int value, int valueType)
    {
        if (skillId != 0)
            GetBuffControl(unitId)?.AddSkillBuffExtData(skillId, mainType, subType, value, valueType);
    }

    /// <summary>Adds a percentage damage bonus to all buffs of the given type (<see cref="BUFF_TYPE"/>) that this actor applies from now on.</summary>
    public static void AddBuffCasterExtraDamage(int unitId, int buffType, int extraValue) => GetBuffControl(unitId)?.AddCasterExtraDamage(buffType, extraValue);

    /// <summary>
    /// Sets a second unit that is also damaged whenever the actor is hit. The actor still takes the full damage. The actor must already have a DamageJump buff.
    /// </summary>
    public static void SetDamageJumpBuffTarget(int unitId, int targetUnitId)
    {
        if (targetUnitId != 0 && GetBuffControl(unitId)?.GetFirstBuff((int)BUFF_TYPE.DamageJump) is DamageJumpBuff buff)
            buff.SetJumpTarget(targetUnitId);
    }

    /// <summary>Returns whether a unit is in the aura with the given hash.</summary>
    public static bool IsUnitInHalo(int haloOwner, int checkUniter, int haloHash) => GetBuffControl(haloOwner)?.IsUnitInHalo(checkUniter, haloHash) == true;

    /// <summary>
    /// Returns the id of the first living ally that has the given buff from the given caster, or 0 if there is none. The search includes the unit itself.
    /// </summary>
    public static int GetSameCampUnitIdWithBuffIdAndCasterId(int unitId, [RefersTo(typeof(BuffConfig))] int buffId, int casterId) =>
        casterId == 0 ? 0 : FindFirstUnitIdWithBuff(unitId, UnitSide.Friend, buffId, casterId);

    /// <summary>Returns the id of the first living enemy or ally with the given buff, or 0 if there is none.</summary>
    public static int GetUnitIdWithBuffId(int unitId, [RefersTo(typeof(BuffConfig))] int buffId, bool isEnemy) =>
        FindFirstUnitIdWithBuff(unitId, GetSide(isEnemy), buffId, 0);

    /// <summary>Returns the id of the nearest enemy without the given buff, or 0 if there is none.</summary>
    /// <param name="distance">The maximum distance in ten-thousandths of a metre. Must be positive.</param>
    /// <param name="isFace">If true, only includes enemies in front of the unit.</param>
    /// <param name="isOnlyMaster">If true, excludes units that have a master, such as summons.</param>
    public static int GetNearestEnemyWithoutBuff(int unitId, int distance, bool isFace, bool isOnlyMaster, [RefersTo(typeof(BuffConfig))] int buffId)
    {
        if (distance <= 0 || GetUnit(unitId) is not { } unit)
            return 0;
        using var found = FindActors(unit, new(UnitSide.Enemy, distance) { ExcludeUnitsWithMaster = isOnlyMaster, ExcludeInvisibleMonsters = true });
        found.KeepMatching((unit, isFace, buffId), static (other, key) => (!key.isFace || key.unit.IsFace(other)) && !HasActiveBuff(other, key.buffId));
        return FindNearestId(found.Units, unit);
    }

    /// <summary>Returns whether each of the given buffs is active on at least one enemy within the given distance.</summary>
    /// <param name="distance">The maximum distance in ten-thousandths of a metre. 0 = unlimited.</param>
    public static bool IsExistEnemyWithBuffId(int unitId, int distance, bool isOnlyMaster, int[]? buffIds)
    {
        using var found = FindActors(GetActor(unitId), new(UnitSide.Enemy, GetRangeOrUnlimited(distance)) { ExcludeUnitsWithMaster = isOnlyMaster });
        foreach (int buffId in buffIds ?? [])
        {
            if (CountActorsWithBuff(found.Units, buffId) == 0)
                return false;
        }
        return buffIds is [_, ..];
    }

    /// <summary>Returns whether the buff is active on all enemies. Returns false if there are no enemies.</summary>
    public static bool CheckAllEnemyHasBuff(int unitId, [RefersTo(typeof(BuffConfig))] int buffId, bool onlyMaster)
    {
        using var found = FindActors(GetActor(unitId), new(UnitSide.Enemy) { ExcludeUnitsWithMaster = onlyMaster });
        return found.Units.Count > 0 && CountActorsWithBuff(found.Units, buffId) == found.Units.Count;
    }

    /// <summary>Moves all nearby enemies of a unit to a point in the room. Also interrupts their skills and ends some of their buffs.</summary>
    /// <param name="distance">The maximum distance between the unit and an enemy, in ten-thousandths of a metre. 0 = unlimited.</param>
    /// <param name="posX">The x coordinate of the point relative to the room's origin, in ten-thousandths of a metre.</param>
    /// <param name="posZ">The z coordinate of the point relative to the room's origin, in ten-thousandths of a metre.</param>
    /// <param name="removeBuffTypes">The types of the buffs to end, from <see cref="BUFF_TYPE"/>.</param>
    public static void ForceSceneEnemyChangePosAndClearBuff(int unitId, bool isOnlyMaster, int distance, int posX, int posZ, int[]? removeBuffTypes)
    {
        using var found = FindActors(GetActor(unitId), new(UnitSide.Enemy, GetRangeOrUnlimited(distance)) { ExcludeUnitsWithMaster = isOnlyMaster });
        foreach (var enemy in found.Units)
        {
            if (!enemy.IsAlive())
                continue; // killed when a buff of another enemy ended
            if (removeBuffTypes is [_, ..])
                enemy.BuffController.RemoveBuffWithType(removeBuffTypes, 0);
            enemy.SetPosition(BattleHelper.CalcFixPosInScene(posX, 0, posZ), true);
            InterruptSkillAndResetAi(enemy);
        }
    }

    /// <summary>Returns the id of the nearest living monster that matches the criteria, or 0 if there is none.</summary>
    /// <param name="monsterBuffId">Must not be 0, but the value has no other effect.</param>
    /// <param name="distance">The maximum distance in ten-thousandths of a metre. 0 = unlimited.</param>
    /// <param name="monsterConfigIds">The allowed config ids of the monster. Empty = any.</param>
    /// <param name="maxPandoraLevel">The maximum value of the monster's custom AI field "pandora60099Param".</param>
    public static int GetPandora60099Target(int unitId, int monsterBuffId, int distance, int[]? monsterConfigIds, int maxPandoraLevel)
    {
        if (monsterBuffId == 0 || GetUnit(unitId) is not { } unit)
            return 0;
        var near = new UnitFilter(UnitSide.Any, GetRangeOrUnlimited(distance)) { ExcludeSelf = true };
        using var found = FindMonsters((unit, near, kinds: monsterConfigIds ?? [], maxPandoraLevel), static (monster, key) =>
            monster.IsAlive() && key.near.Matches(key.unit, monster) && (key.kinds is [] || key.kinds.Contains(monster.monsterData.config.id))
            && monster.Agent?.Condition_GetCustomField("pandora60099Param") <= key.maxPandoraLevel);
        return FindNearestId(found.Units, unit);
    }

    /// <summary>Adds a mark to an actor.</summary>
    /// <param name="cdTime">The minimum time in ms before the same caster can add another stack of this mark to the actor.</param>
    public static void AddMarkWithUnit(int unitId, int casterId, int markId, int cdTime)
    {
        if (GetUnit(casterId) != null)
            GetMarkControl(unitId, markId)?.AddMark(markId, casterId, cdTime);
    }

    /// <summary>Returns the number of marks with the given id on the actor. If casterId is 0, marks of all casters are counted.</summary>
    public static int GetUnitMarkNum(int unitId, int casterId, int markId) =>
        GetMarkControl(unitId, markId) is not { } marks ? 0 : casterId == 0 ? marks.GetMarkNumById(markId) : marks.GetMarkNumByIdAndCasterId(markId, casterId);

    /// <summary>Removes the marks with the given id from the actor. If casterId is 0, marks of all casters are removed.</summary>
    public static void ClearUnitMark(int unitId, int casterId, int markId)
    {
        if (casterId == 0)
            GetMarkControl(unitId, markId)?.ClearMarkById(markId);
        else
            GetMarkControl(unitId, markId)?.ClearMarkByIdAndCasterId(markId, casterId);
    }

    /// <summary>Causes the mark to be removed the next time the actor loses the given buff.</summary>
    public static void AddUnitMarkClearByBuff(int unitId, int markId, [RefersTo(typeof(BuffConfig))] int buffId)
    {
        if (buffId != 0)
            GetMarkControl(unitId, markId)?.AddMarkClearByBuff(markId, buffId);
    }

    /// <summary>Adds runes to the unit, up to its maximum number of runes.</summary>
    public static void AddRuneWithUnit(int unitId, int runeType, int num) => GetUnit(unitId)?.RuneControl.TryCreateRune(runeType, num);

    /// <summary>Starts a script and deducts its cost from the unit's runes. Returns 0 if no script was started.</summary>
    /// <param name="expendId">The id of the row in RunesConfig that lists the available scripts and their costs.</param>
    public static int ExpendRuneWithUnit(int unitId, int expendId, [RefersTo(typeof(SkillConfig))] int skillId, int skillHashCode) =>
        GetUnit(unitId)?.RuneControl.ExpendRuneByExpendId(expendId, skillId, skillHashCode) ?? 0;

    /// <summary>Sets the unit's base shield, which does not expire. The value is in internal HP units, not displayed HP.</summary>
    public static void SetUnitShield(int unitId, long value) => GetAttributes(unitId)?.SetShield(value);

    /// <summary>Adds a shield that absorbs part of each hit. Returns the hash that identifies the shield.</summary>
    /// <param name="reduceValue">The total damage that the shield can absorb, in internal HP units, not displayed HP.</param>
    /// <param name="duration">The duration of the shield in ms.</param>
    /// <param name="reduceRate">The percentage of each hit that the shield absorbs.</param>
    public static int AddUnitShield(int unitId, long reduceValue, int duration, int reduceRate) => reduceValue == 0 || reduceRate == 0 ? 0
        : GetShieldControl(unitId)?.AddShield(0, reduceValue, reduceRate, duration, reduceValue, ShieldCreatorSourceType.None, 0) ?? 0;

    /// <summary>
    /// Adds HP to an existing shield and restarts its duration. If the hash is unknown, creates a new shield. Returns the hash of the shield.
    /// </summary>
    /// <param name="reduceValue">The HP to add.</param>
    /// <param name="duration">The duration of a new shield in ms.</param>
    /// <param name="reduceRate">The percentage of each hit that a new shield absorbs.</param>
    /// <param name="maxValue">The maximum HP of the shield.</param>
    public static int AddUnitShield(int hashCode, int unitId, int reduceValue, int duration, int reduceRate, long maxValue) =>
        reduceValue == 0 && reduceRate == 0 ? 0
        : GetShieldControl(unitId)?.AddShield(hashCode, reduceValue, reduceRate, duration, maxValue, ShieldCreatorSourceType.None, 0) ?? 0;

    /// <summary>Removes the shield with the given hash.</summary>
    public static void RemoveUnitShield(int unitId, int shieldHashCode) => GetShieldControl(unitId)?.RemoveShieldByHashCode(shieldHashCode);

    /// <summary>Returns whether the actor has the shield with the given hash.</summary>
    public static bool IsUnitShield(int unitId, int shieldHashCode) => GetShieldControl(unitId)?.IsShield(shieldHashCode) == true;

    /// <summary>Removes all shields, including the base shield.</summary>
    public static void ClearAllShield(int unitId)
    {
        SetUnitShield(unitId, 0);
        GetShieldControl(unitId)?.ClearAllShield();
    }

    /// <summary>Returns the total of all shields as a percentage of max HP.</summary>
    public static int GetUnitShieldPercentValue(int unitId) => GetAttributes(unitId) is not { } attr ? 0
        : BattleHelper.ClampInt(((GetShieldControl(unitId)?.AllShieldHP ?? 0) + attr.Shield) / Math.Max(attr.GetMaxHp() / 100, 1), int.MinValue, int.MaxValue);

    /// <summary>
    /// Converts healing into a shield while the unit's HP is above a threshold. Returns a handle to pass to <see cref="RemoveUnitShieldCreator"/>.
    /// </summary>
    /// <param name="hpChecker">The threshold in percent of max HP. Must be below 100.</param>
    /// <param name="conversion">The percentage of healing that is converted into shield points.</param>
    /// <param name="conversionExt">Extra shield points added by each conversion, as a percentage of max HP.</param>
    /// <param name="duration">The duration of the shield in ms.</param>
    /// <param name="upperLimit">The maximum shield points, as a percentage of max HP.</param>
    /// <param name="reduceValue">The percentage of damage that the shield absorbs.</param>
    public static int AddUnitShieldCreator(
        int unitId, int hpChecker, int conversion, int conversionExt, int duration, int upperLimit, int reduceValue, bool isRemoveShield, int scriptId,
        bool includeSelf = false) =>
        GetActorWithAttributes(unitId)?.ShieldCreatorController.AddShieldCreator(
            hpChecker, conversion, conversionExt, reduceValue, duration, upperLimit, includeSelf, isRemoveShield,
            ShieldCreatorSourceType.PandoraScript, scriptId)
        ?? 0;

    /// <summary>Removes an effect that converts healing into shields. Such effects are added by <see cref="AddUnitShieldCreator"/>.</summary>
    public static void RemoveUnitShieldCreator(int unitId, int creatorHashCode) =>
        GetActor(unitId)?.ShieldCreatorController.RemoveShieldCreator(creatorHashCode);

    /// <summary>Returns whether the hero is in the rage state.</summary>
    public static bool GetHeroIsAngrying(int unitId) => GetHero(unitId)?.IsAngrying() == true;

    /// <summary>Increases or decreases a hero's rage meter by value/1000 of its maximum.</summary>
    public static void ChangeUnitCurAngry(int unitId, int value, bool isAdd) => GetHero(unitId)?.AngryControl.ChangeCurAngry(value, isAdd);

    private static BuffControl? GetBuffControl(int unitId) => GetActor(unitId)?.BuffController;
    private static ShieldControl? GetShieldControl(int unitId) => GetActorWithAttributes(unitId)?.ShieldController;
    private static MarkControl? GetMarkControl(int unitId, int markId) => markId == 0 ? null : GetActor(unitId)?.MarkControl;
    private static bool HasActiveBuff(BattleActor actor, int buffId) => buffId != 0 && actor.BuffController.IsExitIdBuff(buffId);

    private static int CountActorsWithBuff(List<BattleActor> actors, int buffId)
    {
        int count = 0;
        foreach (var actor in actors)
            count += HasActiveBuff(actor, buffId) ? 1 : 0;
        return count;
    }

    private static int FindFirstUnitIdWithBuff(int unitId, UnitSide side, int buffId, int casterId)
    {
        using var found = FindActors(GetUnit(unitId), new(side));
        found.KeepMatching((buffId, casterId), static (other, key) => IsUnitHasBuff(other.EntityIndex, key.buffId, key.casterId));
        return found.Units is [var first, ..] ? first.EntityIndex : 0;
    }
}
