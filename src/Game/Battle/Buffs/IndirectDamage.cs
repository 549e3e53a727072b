using Frameward.Game.Battle.Attributes;
using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.States;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Battle.View;

namespace Frameward.Game.Battle.Buffs;

/// <summary>Damage that comes without a hit, from buffs and abnormal states alike.</summary>
internal static class IndirectDamage
{
    /// <summary>Wounds bleed more while the actor walks, runs or casts.</summary>
    public static bool IsMovingOrCasting(BattleActor actor) =>
        actor.GetCurActionStateId() is ACTION_STATE.Walk or ACTION_STATE.Run || actor.SkillController.IsInSkillState();

    /// <summary>Takes HP, and answers the amount as it is shown.</summary>
    public static long DealDamage(BattleActor victim, long damage, int triggerId, int skillId, DAMAGE_TYPE type)
    {
        var attributes = victim.UnitData.Attr!;
        int rate = Math.Max(attributes.GetHpRateInt(), 1);
        attributes.ChangeHp(-damage, triggerId, new HPChangeInfo(HP_CHANGE_TYPE.Battle, skillId, type), false, true, false);
        return damage * rate;
    }

    /// <summary>Floats the number and counts it.</summary>
    public static void ShowAndCountDamage(BattleUnit? source, BattleActor victim, long displayedDamage)
    {
        BattleView.Ornament.BuffDamage(source, victim, victim.Avatar.m_ModelObj, displayedDamage);
        AddToStatistics(source, victim, displayedDamage);
    }

    public static void AddToStatistics(BattleUnit? source, BattleActor victim, long displayedDamage)
    {
        if (source == victim || BattleMain.Instance.Statistics is not { } statistics)
            return;
        if (source is BattleHero)
            statistics.AccumulateHurtAmount(source.GetUid(), displayedDamage);
        if (victim is BattleHero)
            statistics.AccumulateBeHitAmount(victim.GetUid(), displayedDamage);
    }
}
