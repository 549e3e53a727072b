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

    /// <summary>Deals damage to the victim. The damage is given in internal HP. The return value is the same damage converted to displayed HP.</summary>
    public static long DealDamage(BattleActor victim, long damage, int triggerId, int skillId, DAMAGE_TYPE type)
    {
        var attributes = victim.UnitData.Attr!;
        int rate = Math.Max(attributes.GetHpRateInt(), 1);
        attributes.ChangeHp(-damage, triggerId, new HPChangeInfo(HP_CHANGE_TYPE.Battle, skillId, type), false, true, false);
        return damage * rate;
    }

    /// <summary>Shows the damage number and adds the damage to the statistics.</summary>
    public static void ShowAndRecordDamage(BattleUnit? source, BattleActor victim, long displayedDamage)
    {
        BattleView.Ornament.BuffDamage(source, victim, victim.Avatar.m_ModelObj, displayedDamage);
        RecordDamage(source, victim, displayedDamage);
    }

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
