using Frameward.Game.Battle.Buffs;
using Frameward.Game.Battle.Buffs.Kinds;
using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Units;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Battle.Scripts;

// Buffs, marks, runes, shields and rage. What is added is named by the hash that comes back; a casterId of 0 asks for any caster.
public static partial class PandoraSystem
{
    /// <summary>
    /// Gives the owner a buff in the caster's name. A region casts in its master's; one of a level has none, so there name the owner itself.
    /// BuffSkillId is the skill that gives it, or 0. Answers the buff's hash, or 0 when it was refused or only made another stronger or longer. An
    /// owner that is gone is logged as an error.
    /// </summary>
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

    /// <summary>Whether a buff of that type works on the actor.</summary>
    public static bool HasBuffStatus(int actorId, BUFF_TYPE status) => GetBuffControl(actorId)?.HasBuff((int)status) == true;

    /// <summary>Whether a buff of that id works on the actor, from one caster or from any for 0.</summary>
    public static bool IsUnitHasBuff(int targetId, [RefersTo(typeof(BuffConfig))] int buffId, int casterId = 0) =>
        GetBuffControl(targetId) is { } buffs && (casterId == 0 ? buffs.IsExitIdBuff(buffId) : buffs.IsExitIdBuffByCaster(buffId, casterId));

    /// <summary>How many buffs of that id the actor has, in any state. The layers of one count once.</summary>
    public static int GetBuffCount(int targetId, int configId) => GetBuffControl(targetId)?.GetBuffCount(configId) ?? 0;

    /// <summary>
    /// The ms that the first buff of that id has left; -1 when there is none, it is another caster's, or it rests, as it does under a newer one.
    /// </summary>
    public static int GetUnitBuffDuration(int targetId, [RefersTo(typeof(BuffConfig))] int buffId, int casterId = 0) =>
        GetBuffControl(targetId)?.GetBuffWithId(buffId) is { IsEnable: true } buff && (casterId == 0 || casterId == buff.caster.EntityIndex)
            ? buff.duration - buff.runTime
            : -1;

    /// <summary>The highest level of the skills behind the working buffs of that id, from one caster or from any for 0.</summary>
    public static int GetUnitBuffLevel(int targetId, [RefersTo(typeof(BuffConfig))] int buffId, int casterId = 0) =>
        GetBuffControl(targetId)?.GetBuffLevel(buffId, casterId) ?? 0;

    /// <summary>Ends all buffs of that id.</summary>
    public static void RemoveBuffWithId(int targetId, [RefersTo(typeof(BuffConfig))] int buffId) => GetBuffControl(targetId)?.RemoveBuffWithIds([buffId]);

    /// <summary>Ends the last so many buffs of that id.</summary>
    public static void RemoveBuffWithConfigId(int targetId, [RefersTo(typeof(BuffConfig))] int buffId, int count) =>
        GetBuffControl(targetId)?.RemoveBuffWithId(buffId, count);

    /// <summary>Ends all buffs of that id from one caster.</summary>
    public static void RemoveBuffWithIdsAndCasterId(int targetId, [RefersTo(typeof(BuffConfig))] int buffId, int casterId) =>
        GetBuffControl(targetId)?.RemoveBuffWithIdsAndCasterId([buffId], casterId);

    /// <summary>Ends the buff of that hash.</summary>
    public static void SetUnitBuffDeadWithHash(int unitId, int buffHash)
    {
        if (GetBuffControl(unitId) is { } buffs && !buffs.Actor.IsDead() && buffs.GetBuffWithHash(buffHash) is { IsDead: false } buff)
            buff.SetDead(false);
    }

    /// <summary>Whether the actor holds the buff of that hash, in any state.</summary>
    public static bool HashBuffWithHash(int unitId, int buffHash) => GetBuffControl(unitId)?.GetBuffWithHash(buffHash) != null;

    /// <summary>
    /// Raises an attribute of the buffs that a skill gives this actor from now on, if they have it, until the actor dies: for valueType 1 by so many
    /// per cent of what they give, for 0 by an amount, or per cent of a rate. Where they give a share, an amount of 1 is all.
    /// </summary>
    public static void AddUnitSkillBuffEx(int unitId, [RefersTo(typeof(SkillConfig))] int skillId, int mainType, int subType, int value, int valueType)
    {
        if (skillId != 0)
            GetBuffControl(unitId)?.AddSkillBuffExtData(skillId, mainType, subType, value, valueType);
    }

    /// <summary>The buffs of a <see cref="BUFF_TYPE"/> that this actor gives from now on deal so many per cent more.</summary>
    public static void AddBuffCasterExtraDamage(int unitId, int buffType, int extraValue) => GetBuffControl(unitId)?.AddCasterExtraDamage(buffType, extraValue);

    /// <summary>Names who takes a share of each hit on the actor as well, while that has a buff of the type DamageJump.</summary>
    public static void SetDamageJumpBuffTarget(int unitId, int targetUnitId)
    {
        if (targetUnitId != 0 && GetBuffControl(unitId)?.GetFirstBuff((int)BUFF_TYPE.DamageJump) is DamageJumpBuff buff)
            buff.SetJumpTarget(targetUnitId);
    }

    /// <summary>Whether the owner's halo of that hash reaches a unit.</summary>
    public static bool IsUnitInHalo(int haloOwner, int checkUniter, int haloHash) => GetBuffControl(haloOwner)?.IsUnitInHalo(checkUniter, haloHash) == true;

    /// <summary>The first living ally, the unit itself included, on whom a buff of that id from that caster works; 0 for none.</summary>
    public static int GetSameCampUnitIdWithBuffIdAndCasterId(int unitId, [RefersTo(typeof(BuffConfig))] int buffId, int casterId) =>
        casterId == 0 ? 0 : FindFirstUnitWithBuff(unitId, UnitSide.Friend, buffId, casterId);

    /// <summary>The first living enemy, or else ally, on whom a buff of that id works; 0 for none.</summary>
    public static int GetUnitIdWithBuffId(int unitId, [RefersTo(typeof(BuffConfig))] int buffId, bool isEnemy) =>
        FindFirstUnitWithBuff(unitId, GetSide(isEnemy), buffId, 0);

    /// <summary>The nearest enemy without a buff, within a distance on the ground in position units; 0 for none. Here a distance of 0 finds nobody.</summary>
    public static int GetNearestEnemyWithoutBuff(int unitId, int distance, bool isFace, bool isOnlyMaster, [RefersTo(typeof(BuffConfig))] int buffId)
    {
        if (distance <= 0 || GetUnit(unitId) is not { } unit)
            return 0;
        using var found = FindActors(unit, new(UnitSide.Enemy, distance) { ExcludeOwnedUnits = isOnlyMaster, ExcludeInvisible = true });
        found.RemoveUnless((unit, isFace, buffId), static (other, key) => (!key.isFace || key.unit.IsFace(other)) && !HasActiveBuff(other, key.buffId));
        return FindNearestId(found.Units, unit);
    }

    /// <summary>Whether each of the buffs works on some enemy within a distance on the ground in position units, or at any for 0.</summary>
    public static bool IsExistEnemyWithBuffId(int unitId, int distance, bool isOnlyMaster, int[]? buffIds)
    {
        using var found = FindActors(GetActor(unitId), new(UnitSide.Enemy, GetRangeOrNoLimit(distance)) { ExcludeOwnedUnits = isOnlyMaster });
        foreach (int buffId in buffIds ?? [])
        {
            if (CountActorsWithBuff(found.Units, buffId) == 0)
                return false;
        }
        return buffIds is [_, ..];
    }

    /// <summary>Whether a buff of that id works on every enemy; false when there is no enemy.</summary>
    public static bool CheckAllEnemyHasBuff(int unitId, [RefersTo(typeof(BuffConfig))] int buffId, bool onlyMaster)
    {
        using var found = FindActors(GetActor(unitId), new(UnitSide.Enemy) { ExcludeOwnedUnits = onlyMaster });
        return found.Units.Count > 0 && CountActorsWithBuff(found.Units, buffId) == found.Units.Count;
    }

    /// <summary>
    /// Gathers the enemies within a distance, or all for 0, at a point of the room, counted from its origin; all in position units. Ends their buffs
    /// of each <see cref="BUFF_TYPE"/> that is named, and breaks off what they do.
    /// </summary>
    public static void ForceSceneEnemyChangePosAndClearBuff(int unitId, bool isOnlyMaster, int distance, int posX, int posZ, int[]? removeBuffTypes)
    {
        using var found = FindActors(GetActor(unitId), new(UnitSide.Enemy, GetRangeOrNoLimit(distance)) { ExcludeOwnedUnits = isOnlyMaster });
        foreach (var enemy in found.Units)
        {
            if (!enemy.IsAlive())
                continue; // the end of an earlier one's buff has killed it
            if (removeBuffTypes is [_, ..])
                enemy.BuffController.RemoveBuffWithType(removeBuffTypes, 0);
            enemy.SetPosition(BattleHelper.CalcFixPosInScene(posX, 0, posZ), true);
            InterruptActions(enemy);
        }
    }

    /// <summary>
    /// The nearest other monster of these kinds, or of any, whose AI field "pandora60099Param" is at most the level; 0 for none. The distance is in
    /// position units, 0 for any; monsterBuffId must only not be 0.
    /// </summary>
    public static int GetPandora60099Target(int unitId, int monsterBuffId, int distance, int[]? monsterConfigIds, int maxPandoraLevel)
    {
        if (monsterBuffId == 0 || GetUnit(unitId) is not { } unit)
            return 0;
        var near = new UnitFilter(UnitSide.Any, GetRangeOrNoLimit(distance)) { ExcludeSelf = true };
        using var found = FindMonsters((unit, near, kinds: monsterConfigIds ?? [], maxPandoraLevel), static (monster, key) =>
            monster.IsAlive() && key.near.Matches(key.unit, monster) && (key.kinds is [] || key.kinds.Contains(monster.monsterData.config.id))
            && monster.Agent?.Condition_GetCustomField("pandora60099Param") <= key.maxPandoraLevel);
        return FindNearestId(found.Units, unit);
    }

    /// <summary>Puts one more mark on an actor, unless the caster's last one came less than cdTime ms ago.</summary>
    public static void AddMarkWithUnit(int unitId, int casterId, int markId, int cdTime)
    {
        if (GetUnit(casterId) != null)
            GetMarkControl(unitId, markId)?.AddMark(markId, casterId, cdTime);
    }

    /// <summary>How many marks of that id the actor has, from one caster or from all for 0.</summary>
    public static int GetUnitMarkNum(int unitId, int casterId, int markId) =>
        GetMarkControl(unitId, markId) is not { } marks ? 0 : casterId == 0 ? marks.GetMarkNumById(markId) : marks.GetMarkNumByIdAndCasterId(markId, casterId);

    /// <summary>Takes away the marks of that id, from one caster or from all for 0.</summary>
    public static void ClearUnitMark(int unitId, int casterId, int markId)
    {
        if (casterId == 0)
            GetMarkControl(unitId, markId)?.ClearMarkById(markId);
        else
            GetMarkControl(unitId, markId)?.ClearMarkByIdAndCasterId(markId, casterId);
    }

    /// <summary>The mark goes when the actor next loses that buff.</summary>
    public static void AddUnitMarkClearByBuff(int unitId, int markId, [RefersTo(typeof(BuffConfig))] int buffId)
    {
        if (buffId != 0)
            GetMarkControl(unitId, markId)?.AddMarkClearByBuff(markId, buffId);
    }

    /// <summary>Gives the unit runes of a type, as far as it has room for them.</summary>
    public static void AddRuneWithUnit(int unitId, int runeType, int num) => GetUnit(unitId)?.RuneControl.TryCreateRune(runeType, num);

    /// <summary>
    /// Spends runes on the script that a rule of RunesConfig names for their number. Answers that script's runner, or 0 when they pay for none.
    /// </summary>
    public static int ExpendRuneWithUnit(int unitId, int expendId, [RefersTo(typeof(SkillConfig))] int skillId, int skillHashCode) =>
        GetUnit(unitId)?.RuneControl.ExpendRuneByExpendId(expendId, skillId, skillHashCode) ?? 0;

    /// <summary>Sets the plain shield of the attributes, in stored HP. It has neither time nor hash.</summary>
    public static void SetUnitShield(int unitId, long value) => GetAttributes(unitId)?.SetShield(value);

    /// <summary>
    /// A shield that takes reduceRate per cent of every blow until it has taken reduceValue of stored HP or its ms are over. Answers its hash.
    /// </summary>
    public static int AddUnitShield(int unitId, long reduceValue, int duration, int reduceRate) => reduceValue == 0 || reduceRate == 0 ? 0
        : GetShieldControl(unitId)?.AddShield(0, reduceValue, reduceRate, duration, reduceValue, ShieldCreatorSourceType.None, 0) ?? 0;

    /// <summary>
    /// Adds stored HP to the shield of that hash, up to maxValue, or makes a new one that takes reduceRate per cent of every blow for so many ms.
    /// Answers its hash.
    /// </summary>
    public static int AddUnitShield(int hashCode, int unitId, int reduceValue, int duration, int reduceRate, long maxValue) =>
        reduceValue == 0 && reduceRate == 0 ? 0
        : GetShieldControl(unitId)?.AddShield(hashCode, reduceValue, reduceRate, duration, maxValue, ShieldCreatorSourceType.None, 0) ?? 0;

    /// <summary>Ends the shield of that hash.</summary>
    public static void RemoveUnitShield(int unitId, int shieldHashCode) => GetShieldControl(unitId)?.RemoveShieldByHashCode(shieldHashCode);

    /// <summary>Whether the actor has the shield of that hash.</summary>
    public static bool IsUnitShield(int unitId, int shieldHashCode) => GetShieldControl(unitId)?.IsShield(shieldHashCode) == true;

    /// <summary>Ends all shields, the plain one too.</summary>
    public static void ClearAllShield(int unitId)
    {
        SetUnitShield(unitId, 0);
        GetShieldControl(unitId)?.ClearAllShield();
    }

    /// <summary>All shields together, in per cent of max HP.</summary>
    public static int GetUnitShieldPercentValue(int unitId) => GetAttributes(unitId) is not { } attr ? 0
        : BattleHelper.ClampInt(((GetShieldControl(unitId)?.AllShieldHP ?? 0) + attr.Shield) / Math.Max(attr.GetMaxHp() / 100, 1), int.MinValue, int.MaxValue);

    /// <summary>
    /// Turns healing above the line hpChecker, which lies below 100, into a shield for so many ms, and answers the creator's hash. All shares are in
    /// per cent.
    /// </summary>
    public static int AddUnitShieldCreator(
        int unitId, int hpChecker, int conversion, int conversionExt, int duration, int upperLimit, int reduceValue, bool isRemoveShield, int scriptId,
        bool includeSelf = false) =>
        GetActorWithAttributes(unitId)?.ShieldCreatorController.AddShieldCreator(
            hpChecker, conversion, conversionExt, reduceValue, duration, upperLimit, includeSelf, isRemoveShield,
            ShieldCreatorSourceType.PandoraScript, scriptId)
        ?? 0;

    /// <summary>Ends what <see cref="AddUnitShieldCreator"/> has begun.</summary>
    public static void RemoveUnitShieldCreator(int unitId, int creatorHashCode) =>
        GetActor(unitId)?.ShieldCreatorController.RemoveShieldCreator(creatorHashCode);

    /// <summary>Whether the hero is in its rage.</summary>
    public static bool GetHeroIsAngrying(int unitId) => GetHero(unitId)?.IsAngrying() == true;

    /// <summary>Fills or empties the rage of a hero by thousandths of its maximum.</summary>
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

    private static int FindFirstUnitWithBuff(int unitId, UnitSide side, int buffId, int casterId)
    {
        using var found = FindActors(GetUnit(unitId), new(side));
        found.RemoveUnless((buffId, casterId), static (other, key) => IsUnitHasBuff(other.EntityIndex, key.buffId, key.casterId));
        return found.Units is [var first, ..] ? first.EntityIndex : 0;
    }
}
