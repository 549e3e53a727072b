using Frameward.Game.Battle.Attributes;
using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Skills;
using Frameward.Game.Battle.Skills.Projectiles;
using Frameward.Game.Battle.States;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.SceneObjects;
using Frameward.Game.Battle.View;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Units;

namespace Frameward.Game.Battle.Scripts;

// Functions for damage, healing, death and revival.
public static partial class PandoraSystem
{
    /// <summary>
    /// Deals damage equal to the unit's max HP. Shields and protection effects still apply. If isShowBlood is false, the HP bar above a monster is not updated.
    /// </summary>
    public static void KillUnit(int entityId, bool ignoreDeathAni = false, bool isShowBlood = true) =>
        GetAttributes(entityId)?.Owner.SuperKill(ignoreDeathAni, isShowBlood);

    /// <summary>Kills a unit, even if it is invulnerable. Has no effect on a hero that is still protected after reviving.</summary>
    public static void ForceKillUnit(int unitId)
    {
        if (GetAttributes(unitId) is not { } attr)
            return;
        long displayedDamage = (long)attr.GetMaxHp() * attr.GetHpDisplayScale();
        if (attr.Owner.ForceKill())
            BattleView.Ornament.Damage(null, attr.Owner, -displayedDamage);
    }

    /// <summary>Kills the nearest enemy monster of type Common within the given distance. The distance is in ten-thousandths of a metre.</summary>
    public static void KillClosestEnemy(int ownerId, int distance) =>
        FindClosestEnemyMonster(ownerId, MONSTER_TYPE.Common, false, distance)?.SuperKill(false, true);

    /// <summary>Kills the nearest enemy monster of type Common in front of the unit. The maximum distance is in ten-thousandths of a metre.</summary>
    public static void KillFaceClosestEnemy(int ownerId, int distance) =>
        FindClosestEnemyMonster(ownerId, MONSTER_TYPE.Common, true, distance)?.SuperKill(false, true);

    /// <summary>Destroys all destructible objects in the room.</summary>
    public static void KillAllDestructible() => CurScene?.KillAllDestructible();

    /// <summary>
    /// Revives a unit and removes its buffs, marks and shields. For heroes, also removes their scripts and reverts script changes to attributes and skill
    /// levels. Scripts can apply these changes again when <see cref="BATTLE_UNIT_EVENT.OnRebirthFinish"/> is raised. To prevent a death, call this function in
    /// <see cref="BATTLE_UNIT_EVENT.OnLuaHpChange"/> when the HP is 0. To revive another unit as soon as it has died, call this function in
    /// <see cref="BATTLE_UNIT_EVENT.OnSceneUnitDead"/>. While the unit is dying, for example in <see cref="BATTLE_UNIT_EVENT.OnSelfWillDead"/> or in the
    /// "Stop" function of one of its scripts, this function only logs an error.
    /// </summary>
    /// <param name="activeUnitId">Unused, but must be the id of an existing unit.</param>
    public static void RebirthUnit(int rebirthUnitId, int activeUnitId)
    {
        if (GetUnit(activeUnitId) == null || GetAttributes(rebirthUnitId)?.Owner is not BattleActor actor)
            return;
        if (actor.IsDeathInProgress)
            Log.Error($"RebirthUnit cannot revive unit {rebirthUnitId} while it is dying. Call it in OnLuaHpChange when the HP is 0.");
        else
            actor.Rebirth();
    }

    /// <summary>Returns whether the unit exists and is alive.</summary>
    public static bool IsUnitAlive(int unitId) => GetUnit(unitId)?.IsAlive() == true;

    /// <summary>Heals a unit by a fixed amount or by a fraction of its max HP.</summary>
    /// <param name="value">If isFix is true, the amount of HP, in the same units as the HP shown to the player. Otherwise, thousandths of max HP.</param>
    public static void RecoverHp(int ownerId, int casterId, int value, bool isFix)
    {
        if (value <= 0 || GetAttributes(ownerId)?.Owner is not { } owner)
            return;
        if (isFix)
            owner.RecoverHp(value, casterId);
        else
            owner.RecoverRateHp(value, casterId);
    }

    /// <summary>Heals a unit like <see cref="RecoverHp"/>, but also applies the unit's healing bonuses.</summary>
    /// <param name="casterId">Must not be 0.</param>
    /// <param name="isFix">True if value is an amount of HP, false if it is in thousandths of max HP.</param>
    public static void UseItemRecoverHp(int ownerId, int casterId, int value, bool isFix)
    {
        if (casterId == 0 || value <= 0 || GetAttributes(ownerId) is not { } attr)
            return;
        // RecoverHp expects HP as displayed to the player, so multiply by the display factor.
        long plain = isFix ? value : (new FFactor(value) * attr.GetMaxHp() * attr.GetHpDisplayScale()).longValue;
        var raised = (GetCombatAttribute(attr, BATTLE_HIGH_ATTR.BeDgTreatEffRate)
            + 1) * plain * (GetCombatAttribute(attr, BATTLE_HIGH_ATTR.BeGlobalTreatEffRate)
            + 1);
        attr.Owner.RecoverHp(BattleHelper.ClampInt(raised.longValue, 0, int.MaxValue), casterId);
    }

    /// <summary>Changes the unit's HP by a fixed amount.</summary>
    /// <param name="value">The change in HP as displayed to the player. Positive values heal, negative values deal damage.</param>
    public static void ChangeFixHp(int ownerId, int casterId, long value)
    {
        if (value == 0 || GetAttributes(ownerId) is not { } attr)
            return;
        if (!ChangeHp(attr, casterId, value / attr.GetHpDisplayScale()))
            return;
        if (value < 0)
            BattleView.Ornament.Damage(null, attr.Owner, -value);
        else
            BattleView.Ornament.AddHp(attr.Owner, attr.Owner.Avatar.m_ModelObj, value);
    }

    /// <summary>Deals damage equal to value/1000 of the unit's current HP.</summary>
    public static void ChangeRateHpWithCurrentHp(int ownerId, int casterId, int value)
    {
        if (GetAttributes(ownerId) is { } attr && attr.HP * new FFactor(value) is not 0 and var damage)
            DealAndShowDamage(attr, casterId, new FFactor(damage, 1));
    }

    /// <summary>Deals damage equal to value/1000 of the unit's max HP.</summary>
    public static void ChangeRateHpWithMaxHp(int ownerId, int casterId, int value)
    {
        if (GetAttributes(ownerId) is { } attr && new FFactor(value) * attr.GetMaxHp() is { longValue: not 0 } damage)
            DealAndShowDamage(attr, casterId, damage);
    }

    /// <summary>Deals damage in proportion to the unit's current HP, but does not reduce its HP below a minimum.</summary>
    /// <param name="rate">The damage in thousandths of the current HP.</param>
    /// <param name="threshold">The minimum HP in thousandths of max HP.</param>
    public static void ChangeRateHpWithCurrentHpAndThreshold(int ownerId, int casterId, int rate, int threshold)
    {
        if (GetAttributes(ownerId) is { } attr)
            DealDamageWithHpFloor(attr, casterId, new FFactor(rate) * attr.HP, threshold);
    }

    /// <summary>Deals damage proportional to the unit's max HP, but does not reduce its HP below a minimum.</summary>
    /// <param name="rate">The damage in thousandths of max HP.</param>
    /// <param name="threshold">The minimum HP in thousandths of max HP.</param>
    public static void ChangeRateHpWithMaxHpAndThreshold(int ownerId, int casterId, int rate, int threshold)
    {
        if (GetAttributes(ownerId) is { } attr)
            DealDamageWithHpFloor(attr, casterId, new FFactor(rate) * attr.GetMaxHp(), threshold);
    }

    /// <summary>Sets a hero's HP at the start of the battle.</summary>
    /// <param name="type">If 1, value is subtracted from max HP. Otherwise, value is the HP that the hero starts with.</param>
    /// <param name="value">In internal HP units if type is 1, otherwise in thousandths of max HP.</param>
    public static void ChangeCurrentHp(int unitId, int type, int value)
    {
        if (value <= 0 || GetHero(unitId) is not { } hero || !hero.IsAlive())
            return;
        if (type == 1)
            hero.EnterBattleReduceHP = value;
        else
            hero.EnterBattleReduceHPRate = value;
    }

    /// <summary>Returns an actor's max HP, without display scaling.</summary>
    public static int GetUnitMaxHp(int actorId) => GetActorAttributes(actorId)?.GetMaxHp() ?? 0;

    /// <summary>Returns an actor's current HP, without display scaling.</summary>
    public static int GetUnitCurHp(int actorId) => GetActorAttributes(actorId)?.HP ?? 0;

    /// <summary>Returns the factor that converts an actor's internal HP to displayed HP. Callers must treat values below 1 as 1.</summary>
    public static int GetUnitHpRateInt(int unitId) => GetActorAttributes(unitId)?.GetHpRateInt() ?? 0;

    /// <summary>Returns the HP of an actor in thousandths of max HP.</summary>
    public static int GetUnitHpPercent(int actorId) => new FFactor(GetUnitCurHp(actorId) * 1000L, GetUnitMaxHp(actorId)).integer;

    /// <summary>Applies the given battle effect to the victim, as if one of the attacker's skills had hit it. rotateY is unused.</summary>
    public static void SkillDamage(int attackerId, int victimId, int skillHash, int effectId, float rotateY = 0)
    {
        if (GetActor(attackerId) is { } attacker && GetDamageTarget(victimId) is { } victim && attacker.GetSkillWithHash(skillHash) is { } skill)
            attacker.OnHitTarget(AttackInfoFactory.ActorSkillDamageAttack(attacker, victim, skill, effectId));
    }

    /// <summary>Same as <see cref="SkillDamage"/>, but the hit comes from a projectile.</summary>
    /// <param name="rotateY">The direction of the hit if the projectile no longer exists: 90 for +x, any other value for -x.</param>
    public static void TrajectoryDamage(int attackerId, int victimId, int trajectoryId, int skillHash, int effectId, int rotateY)
    {
        if (GetActor(attackerId) is not { } attacker || GetDamageTarget(victimId) is not { } victim || attacker.GetSkillWithHash(skillHash) is not { } skill)
            return;
        var projectile = GetUnit<BattleTrajectory>(trajectoryId);
        var hit = AttackInfoFactory.TrajectoryAttack(attacker, victim, projectile, skill, effectId, 0, 0);
        if (hit != null && projectile == null)
            (hit.CasterPosition, hit.CasterFaceDirection) = (victim.GetPosition(), rotateY == 90 ? 1 : -1);
        attacker.OnHitTarget(hit);
    }

    /// <summary>Applies the given battle effect to the victim, as if one of the attacker's passive skills had hit it.</summary>
    /// <param name="passiveSkillId">The level-specific id of the passive skill, as returned by <see cref="GetPassiveSkillId"/>.</param>
    public static void PassiveSkillDamage(int attackerId, int victimId, int passiveSkillId, int effectId)
    {
        if (GetActor(attackerId) is { } attacker && GetDamageTarget(victimId) is { } victim && attacker.GetPassiveSkillById(passiveSkillId, false) is { } skill)
            attacker.OnHitTarget(AttackInfoFactory.ActorPassiveDamageAttack(attacker, victim, skill, effectId));
    }

    /// <summary>Adds bonus damage to the attacker's next hit on the victim. damageValue is in internal HP units, not displayed HP.</summary>
    public static void AddExtraDamage(int attacker, int victim, long damageValue)
    {
        if (victim != 0 && damageValue > 0)
            GetUnit(attacker)?.AddAttackTargetExtraDamageRate(victim, damageValue);
    }

    /// <summary>
    /// Adds bonus damage to the attacker's next hit on the victim. The bonus depends on the attacker's attack and the victim's resistance for the given
    /// element.
    /// </summary>
    /// <param name="elementType">The attack attribute of the element, from <see cref="BATTLE_ELEMENT_ATTR"/>.</param>
    /// <param name="damageValue">The bonus damage when attack and resistance are equal, in internal HP units.</param>
    /// <param name="maxDamageValue">The maximum difference between attack and resistance that is taken into account, or 0 for no limit.</param>
    public static void AddExtraElementDamage(int attackerId, int victimId, int elementType, long damageValue, long maxDamageValue)
    {
        const int DifferenceForDoubleBonus = 220;
        if (damageValue <= 0 || GetAttributes(attackerId) is not { } attacker || GetActorAttributes(victimId) is not { } victim)
            return;
        var difference = attacker.GetValue(BATTLE_ATTR_TYPE.Element, elementType) - victim.GetValue(BATTLE_ATTR_TYPE.Element, elementType + 1);
        if (maxDamageValue > 0 && difference.longValue >= maxDamageValue)
            difference = new FFactor(maxDamageValue * 1000);
        var factor = FFactor.Max(difference / DifferenceForDoubleBonus + 1, new FFactor(1, 10));
        attacker.Owner.AddAttackTargetExtraDamageRate(victimId, (factor * damageValue).longValue);
    }

    /// <summary>
    /// Adds or removes an effect that restores HP whenever the unit would die. Each script can add one effect. Only the effect with the highest priority is
    /// active.
    /// </summary>
    public static void ChangeUnitDeathProtection(int unitId, [RefersTo(typeof(DeathProtectionConfig))] int configId, int pandoraUId, bool isAdd)
    {
        if (isAdd)
            GetUnit(unitId)?.AddDeathProtection(configId, pandoraUId);
        else
            GetUnit(unitId)?.RemoveDeathProtection(pandoraUId);
    }

    /// <summary>Sets or removes a minimum for the unit's HP. OnUnitLockHpToggle is raised when this minimum first takes effect.</summary>
    /// <param name="canLockHp">True to set the minimum, false to remove it.</param>
    /// <param name="lockHpLine">The minimum in thousandths of max HP.</param>
    public static void SetUnitCanLockHp(int unitId, bool canLockHp, int lockHpLine = 0) => GetUnit(unitId)?.SetCanLockHp(canLockHp, lockHpLine);

    /// <summary>
    /// Sets the unit's "HP locked" flag, and raises OnUnitLockHpToggle if the flag changes. The flag does not limit damage. To set a minimum HP, use
    /// <see cref="SetUnitCanLockHp"/>.
    /// </summary>
    public static void SetUnitLockHpStatus(int unitId, bool isLock) => GetUnit(unitId)?.SetLockHp(isLock);

    /// <summary>
    /// Sets whether a monster plays dead. The monster lies down as soon as it is idle. Until then, it can still walk and attack, unless the script disables its
    /// abilities Move and Attack with <see cref="SetUnitStateAbility"/>. Call <see cref="ExitLyingFakeDead"/> to make it stand up.
    /// </summary>
    public static void SetUnitFakeDead(int unitId, bool isFakeDead) => GetActor(unitId)?.SetFakeDead(isFakeDead);

    /// <summary>
    /// Makes a monster stand up if it is playing dead. Call <see cref="SetUnitFakeDead"/> with false first, or the monster lies down again immediately.
    /// </summary>
    public static void ExitLyingFakeDead(int unitId) => GetActor(unitId)?.ExitLyingFakeDead();

    /// <summary>Returns whether a monster is lying on the ground and playing dead.</summary>
    public static bool IsInLyingFakeDead(int unitId) => GetActionState<LyingActionState>(unitId)?.GetCurLyingStatus() == LyingStatus.FakeDead;

    /// <summary>Permanently caps the damage that an actor takes per hit at reduceValue/1000 of its max HP. The returned id is currently unused.</summary>
    public static int AddUnitProtect(int unitId, int reduceValue) =>
        reduceValue == 0 ? 0 : GetActorWithAttributes(unitId)?.ProtectControl.AddProtect(reduceValue) ?? 0;

    /// <summary>Returns the actor with the given id if it has attributes.</summary>
    private static BattleActor? GetActorWithAttributes(int id) => GetActorAttributes(id)?.Owner as BattleActor;

    private static BattleUnit? GetDamageTarget(int id) => (BattleUnit?)GetUnit<BattleDestructible>(id) ?? GetActorWithAttributes(id);
    private static FFactor GetCombatAttribute(BattleAttribute attr, BATTLE_HIGH_ATTR sub) => attr.GetValue(BATTLE_ATTR_TYPE.HighAttr, (int)sub);

    private static bool ChangeHp(BattleAttribute attr, int casterId, long stored) =>
        attr.ChangeHp(stored, casterId, new HPChangeInfo(HP_CHANGE_TYPE.Battle, 0, DAMAGE_TYPE.None), false, true, false);

    private static void DealAndShowDamage(BattleAttribute attr, int casterId, FFactor stored)
    {
        if (ChangeHp(attr, casterId, -stored.longValue))
            BattleView.Ornament.Damage(null, attr.Owner, (stored * attr.GetHpDisplayScale()).longValue);
    }

    private static void DealDamageWithHpFloor(BattleAttribute attr, int casterId, FFactor stored, int threshold)
    {
        long above = attr.HP - (new FFactor(threshold) * attr.GetMaxHp()).longValue;
        if (!stored.IsZero && above > 0)
            DealAndShowDamage(attr, casterId, new FFactor(Math.Min(stored.longValue, above), 1));
    }
}
