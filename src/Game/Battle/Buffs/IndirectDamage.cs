using Frameward.Game.Battle.Attributes;
using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.States;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Battle.View;

namespace Frameward.Game.Battle.Buffs;

/// <summary>Applies damage that is not dealt by a hit, such as damage over time.</summary>
internal static class IndirectDamage
{
    /// <summary>Returns whether the actor is moving or casting, which increases the damage it takes from bleeding.</summary>
    public static bool IsMovingOrCasting(BattleActor actor) =>
        actor.GetCurActionStateId() is ACTION_STATE.Walk or ACTION_STATE.Run || actor.SkillController.IsInSkillState();

    /// <summary>
    /// Deals damage to the victim, shows the damage number and adds the damage to the statistics. If the victim cannot be damaged, does nothing and returns
    /// false.
    /// </summary>
    /// <param name="source">The unit that the damage is credited to. Get this unit before the call, because the damage can end the effect.</param>
    /// <param name="damage">The damage in internal HP.</param>
    /// <param name="displayedDamage">The same damage in displayed HP.</param>
    public static bool DealDamage(
        BattleUnit? source, BattleActor victim, long damage, long displayedDamage, int triggerId, int skillId, DAMAGE_TYPE type)
    {
        if (!DealHiddenDamage(victim, damage, triggerId, skillId, type))
            return false;
        BattleView.Ornament.BuffDamage(source, victim, victim.Avatar.m_ModelObj, displayedDamage);
        RecordDamage(source, victim, displayedDamage);
        return true;
    }

    /// <summary>Deals damage in internal HP, without showing or counting it. Returns false if the victim cannot be damaged.</summary>
    public static bool DealHiddenDamage(BattleActor victim, long damage, int triggerId, int skillId, DAMAGE_TYPE type) =>
        victim.UnitData.Attr!.ChangeHp(-damage, triggerId, new HPChangeInfo(HP_CHANGE_TYPE.Battle, skillId, type), false, true, false);

    public static void RecordDamage(BattleUnit? source, BattleActor victim, long displayedDamage)
    {
        if (source == victim || BattleMain.Instance.Statistics is not { } statistics)
            return;
        if (source is BattleHero)
            statistics.AccumulateHurtAmount(source.GetUid(), displayedDamage);
        if (victim is BattleHero)
            statistics.AccumulateBeHitAmount(victim.GetUid(), displayedDamage);
    }
}
