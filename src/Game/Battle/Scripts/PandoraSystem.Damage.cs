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

// Life and death.
public static partial class PandoraSystem
{
    /// <summary>Deals damage of max HP; shields and protections still act.</summary>
    public static void KillUnit(int entityId, bool ignoreDeathAni = false, bool isShowBlood = true) =>
        GetAttributes(entityId)?.Owner.SuperKill(ignoreDeathAni, isShowBlood);

    /// <summary>Kills a unit whatever protects it.</summary>
    public static void ForceKillUnit(int unitId)
    {
        if (GetAttributes(unitId) is not { } attr)
            return;
        int maxHp = attr.GetMaxHp();
        attr.Owner.ForceKill();
        BattleView.Ornament.Damage(null, attr.Owner, -maxHp);
    }

    /// <summary>Kills the nearest hostile common monster within a distance on the ground, in position units.</summary>
    public static void KillClosestEnemy(int ownerId, int distance) => FindClosestMonster(ownerId, MONSTER_TYPE.Common, false, distance)?.SuperKill(false, true);

    /// <summary>Kills the nearest hostile common monster ahead of the unit, within a distance on the ground in position units.</summary>
    public static void KillFaceClosestEnemy(int ownerId, int distance) =>
        FindClosestMonster(ownerId, MONSTER_TYPE.Common, true, distance)?.SuperKill(false, true);

    /// <summary>Breaks everything in the room that can be broken.</summary>
    public static void KillAllDestructible() => CurScene?.KillAllDestructible();

    /// <summary>
    /// Makes a dead unit live again, if the second unit is there too. Its scripts, buffs, marks and shields end. A hero also loses what scripts
    /// have changed of its attributes, cooldowns, casting speeds and skill levels: who wants it to last gives it anew on <see
    /// cref="BATTLE_UNIT_EVENT.OnRebirthFinish"/>. A monster keeps its attributes, the scripts that were opened on it since its death, and the one that
    /// revives it. Listeners, timers, named values, rage and place stay.
    /// </summary>
    public static void RebirthUnit(int rebirthUnitId, int activeUnitId)
    {
        if (GetUnit(activeUnitId) != null)
            (GetAttributes(rebirthUnitId)?.Owner as BattleActor)?.Rebirth();
    }

    /// <summary>Whether the unit is there and alive.</summary>
    public static bool IsUnitAlive(int unitId) => GetUnit(unitId)?.IsAlive() == true;

    /// <summary>Heals by an amount of shown HP, or without isFix by thousandths of max HP. A value below 1 does nothing.</summary>
    public static void RecoverHp(int ownerId, int casterId, int value, bool isFix)
    {
        if (value <= 0 || GetAttributes(ownerId)?.Owner is not { } owner)
            return;
        if (isFix)
            owner.RecoverHp(value, casterId);
        else
            owner.RecoverRateHp(value, casterId);
    }

    /// <summary>
    /// The same as <see cref="RecoverHp"/>, raised by what makes treatments of the unit stronger. It needs a caster. A unit whose HP rate is 0, as all
    /// of the sample's, is healed with isFix only.
    /// </summary>
    public static void UseItemRecoverHp(int ownerId, int casterId, int value, bool isFix)
    {
        if (casterId == 0 || value <= 0 || GetAttributes(ownerId) is not { } attr)
            return;
        long plain = isFix ? value : (new FFactor(value) * attr.GetMaxHp() * attr.GetHpRateInt()).longValue;
        var raised = (GetHighAttribute(attr, BATTLE_HIGH_ATTR.BeDgTreatEffRate) + 1) * plain * (GetHighAttribute(attr, BATTLE_HIGH_ATTR.BeGlobalTreatEffRate)
            + 1);
        attr.Owner.RecoverHp(BattleHelper.ClampInt(raised.longValue, 0, int.MaxValue), casterId);
    }

    /// <summary>Heals by an amount of shown HP, or hurts by a negative one.</summary>
    public static void ChangeFixHp(int ownerId, int casterId, long value)
    {
        if (value == 0 || GetAttributes(ownerId) is not { } attr)
            return;
        ChangeHp(attr, casterId, value / GetHpRate(attr));
        if (value < 0)
            BattleView.Ornament.Damage(null, attr.Owner, -value);
        else
            BattleView.Ornament.AddHp(attr.Owner, attr.Owner.Avatar.m_ModelObj, value);
    }

    /// <summary>Hurts by thousandths of the HP that the unit has.</summary>
    public static void ChangeRateHpWithCurrentHp(int ownerId, int casterId, int value)
    {
        if (GetAttributes(ownerId) is { } attr && attr.HP * new FFactor(value) is not 0 and var damage)
            DealStoredDamage(attr, casterId, new FFactor(damage, 1));
    }

    /// <summary>Hurts by thousandths of max HP.</summary>
    public static void ChangeRateHpWithMaxHp(int ownerId, int casterId, int value)
    {
        if (GetAttributes(ownerId) is { } attr && new FFactor(value) * attr.GetMaxHp() is { longValue: not 0 } damage)
            DealStoredDamage(attr, casterId, damage);
    }

    /// <summary>Hurts by thousandths of the HP that the unit has, but never below a threshold in thousandths of max HP.</summary>
    public static void ChangeRateHpWithCurrentHpAndThreshold(int ownerId, int casterId, int rate, int threshold)
    {
        if (GetAttributes(ownerId) is { } attr)
            DealDamageToThreshold(attr, casterId, new FFactor(rate) * attr.HP, threshold);
    }

    /// <summary>Hurts by thousandths of max HP, but never below a threshold in thousandths of max HP.</summary>
    public static void ChangeRateHpWithMaxHpAndThreshold(int ownerId, int casterId, int rate, int threshold)
    {
        if (GetAttributes(ownerId) is { } attr)
            DealDamageToThreshold(attr, casterId, new FFactor(rate) * attr.GetMaxHp(), threshold);
    }

    /// <summary>With how much HP a hero starts the battle: for type 1 with so much stored HP less, else with so many thousandths of max HP.</summary>
    public static void ChangeCurrentHp(int unitId, int type, int value)
    {
        if (value <= 0 || GetHero(unitId) is not { } hero || !hero.IsAlive())
            return;
        if (type == 1)
            hero.EnterBattleReduceHP = value;
        else
            hero.EnterBattleReduceHPRate = value;
    }

    /// <summary>The max HP of an actor, as stored.</summary>
    public static int GetUnitMaxHp(int actorId) => GetActorAttributes(actorId)?.GetMaxHp() ?? 0;

    /// <summary>The HP of an actor, as stored.</summary>
    public static int GetUnitCurHp(int actorId) => GetActorAttributes(actorId)?.HP ?? 0;

    /// <summary>What the stored HP of an actor is multiplied by to be shown. The game counts a rate below 1 as 1.</summary>
    public static int GetUnitHpRateInt(int unitId) => GetActorAttributes(unitId)?.GetHpRateInt() ?? 0;

    /// <summary>The HP of an actor in thousandths of max HP.</summary>
    public static int GetUnitHpPercent(int actorId) => new FFactor(GetUnitCurHp(actorId) * 1000L, GetUnitMaxHp(actorId)).integer;

    /// <summary>Hits with one of the attacker's skills and a battle effect of the script's choice. RotateY has no effect.</summary>
    public static void SkillDamage(int attackerId, int victimId, int skillHash, int effectId, float rotateY = 0)
    {
        if (GetActor(attackerId) is { } attacker && GetDamageTarget(victimId) is { } victim && attacker.GetSkillWithHash(skillHash) is { } skill)
            attacker.OnHitTarget(AttackInfoFactory.ActorSkillDamageAttack(attacker, victim, skill, effectId));
    }

    /// <summary>
    /// The same as <see cref="SkillDamage"/> from a projectile. When that is gone the hit comes from the victim's own place, along +x if rotateY is
    /// 90 degrees, else along -x.
    /// </summary>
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

    /// <summary>Hits with one of the attacker's passive skills, by the id of its level, and a battle effect of the script's choice.</summary>
    public static void PassiveSkillDamage(int attackerId, int victimId, int passiveSkillId, int effectId)
    {
        if (GetActor(attackerId) is { } attacker && GetDamageTarget(victimId) is { } victim && attacker.GetPassiveSkillById(passiveSkillId, false) is { } skill)
            attacker.OnHitTarget(AttackInfoFactory.ActorPassiveDamageAttack(attacker, victim, skill, effectId));
    }

    /// <summary>Adds stored HP to the damage that the attacker's next hit on this victim deals.</summary>
    public static void AddExtraDamage(int attacker, int victim, long damageValue)
    {
        if (victim != 0 && damageValue > 0)
            GetUnit(attacker)?.AddAttackTargetExtraDamageRate(victim, damageValue);
    }

    /// <summary>
    /// The same as <see cref="AddExtraDamage"/>, scaled by how far an attack of <see cref="BATTLE_ELEMENT_ATTR"/> exceeds the victim's defence
    /// against it. A maxDamageValue above 0 limits that lead.
    /// </summary>
    public static void AddExtraElementDamage(int attackerId, int victimId, int elementType, long damageValue, long maxDamageValue)
    {
        const int DifferenceForDoubleDamage = 220;
        if (damageValue <= 0 || GetAttributes(attackerId) is not { } attacker || GetActorAttributes(victimId) is not { } victim)
            return;
        var difference = attacker.GetValue(BATTLE_ATTR_TYPE.Element, elementType) - victim.GetValue(BATTLE_ATTR_TYPE.Element, elementType + 1);
        if (maxDamageValue > 0 && difference.longValue >= maxDamageValue)
            difference = new FFactor(maxDamageValue * 1000);
        var factor = FFactor.Max(difference / DifferenceForDoubleDamage + 1, new FFactor(1, 10));
        attacker.Owner.AddAttackTargetExtraDamageRate(victimId, (factor * damageValue).longValue);
    }

    /// <summary>
    /// Gives the unit a protection from death or takes it back. It has one from each script uid; the one of the highest priority acts, every time.
    /// </summary>
    public static void ChangeUnitDeathProtection(int unitId, [RefersTo(typeof(DeathProtectionConfig))] int configId, int pandoraUId, bool isAdd)
    {
        if (isAdd)
            GetUnit(unitId)?.AddDeathProtection(configId, pandoraUId);
        else
            GetUnit(unitId)?.RemoveDeathProtection(pandoraUId);
    }

    /// <summary>Whether the HP stays at a line, in thousandths of max HP, instead of falling below it. When it first does, it counts as locked.</summary>
    public static void SetUnitCanLockHp(int unitId, bool canLockHp, int lockHpLine = 0) => GetUnit(unitId)?.SetCanLockHp(canLockHp, lockHpLine);

    /// <summary>
    /// Whether the HP counts as locked. A change raises OnUnitLockHpToggle, and does no more: what holds the HP is <see cref="SetUnitCanLockHp"/>.
    /// </summary>
    public static void SetUnitLockHpStatus(int unitId, bool isLock) => GetUnit(unitId)?.SetLockHp(isLock);

    /// <summary>
    /// Whether a monster plays dead. It lies down when it next comes to rest, as after a stun: one that stands idle goes on standing. It gets up by
    /// <see cref="ExitLyingFakeDead"/> alone.
    /// </summary>
    public static void SetUnitFakeDead(int unitId, bool isFakeDead) => GetActor(unitId)?.SetFakeDead(isFakeDead);

    /// <summary>Lets a monster that plays dead get up.</summary>
    public static void ExitLyingFakeDead(int unitId) => GetActor(unitId)?.ExitLyingFakeDead();

    /// <summary>Whether a monster lies and plays dead.</summary>
    public static bool IsInLyingFakeDead(int unitId) => GetActionState<LyingActionState>(unitId)?.GetCurLyingStatus() == LyingStatus.FakeDead;

    /// <summary>
    /// Caps what one blow can take from an actor, in thousandths of max HP. Nothing takes the cap back, not even death, and the answer serves nothing.
    /// </summary>
    public static int AddUnitProtect(int unitId, int reduceValue) =>
        reduceValue == 0 ? 0 : GetActorWithAttributes(unitId)?.ProtectControl.AddProtect(reduceValue) ?? 0;

    /// <summary>An actor that has attributes.</summary>
    private static BattleActor? GetActorWithAttributes(int id) => GetActorAttributes(id)?.Owner as BattleActor;

    private static BattleUnit? GetDamageTarget(int id) => (BattleUnit?)GetUnit<BattleDestructible>(id) ?? GetActorWithAttributes(id);
    private static int GetHpRate(BattleAttribute attr) => Math.Max(attr.GetHpRateInt(), 1);
    private static FFactor GetHighAttribute(BattleAttribute attr, BATTLE_HIGH_ATTR sub) => attr.GetValue(BATTLE_ATTR_TYPE.HighAttr, (int)sub);

    private static void ChangeHp(BattleAttribute attr, int casterId, long stored) =>
        attr.ChangeHp(stored, casterId, new HPChangeInfo(HP_CHANGE_TYPE.Battle, 0, DAMAGE_TYPE.None), false, true, false);

    private static void DealStoredDamage(BattleAttribute attr, int casterId, FFactor stored)
    {
        ChangeHp(attr, casterId, -stored.longValue);
        BattleView.Ornament.Damage(null, attr.Owner, (stored * GetHpRate(attr)).longValue);
    }

    private static void DealDamageToThreshold(BattleAttribute attr, int casterId, FFactor stored, int threshold)
    {
        long above = attr.HP - (new FFactor(threshold) * attr.GetMaxHp()).longValue;
        if (!stored.IsZero && above > 0)
            DealStoredDamage(attr, casterId, new FFactor(Math.Min(stored.longValue, above), 1));
    }
}
