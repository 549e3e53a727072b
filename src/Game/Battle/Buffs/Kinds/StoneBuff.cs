using Frameward.Game.Battle.States;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Battle.Buffs.Kinds;

/// <summary>
/// Petrifies the affected unit and damages it when the buff expires. The player can avoid the damage by repeatedly pressing the basic attack button to break
/// free.
/// </summary>
public sealed class StoneBuff : AnimationFreezeBuff
{
    private int m_FreeClickNumLeft;

    /// <summary>Counts one button press towards breaking free. If isFireRemove is true, the owner is freed immediately, but no caller uses this.</summary>
    public void StoneClick(bool isFireRemove)
    {
        if (!IsEnable)
            return;
        m_FreeClickNumLeft = isFireRemove ? 0 : Math.Max(m_FreeClickNumLeft - 1, 0);
        if (m_FreeClickNumLeft == 0)
            duration = 0;
    }

    /// <summary>Calculates how many button presses it takes to break free: stoneBuffCoefficient per second of the buff's duration.</summary>
    protected override void OnCreate()
    {
        var perSecond = FFactor.NewVFactorF(DataManager.GetContainer<BattleGlobalsConfig>().Global.stoneBuffCoefficient, 1000);
        m_FreeClickNumLeft = (new FFactor(duration, 1) * new FFactor(1, 1000) * perSecond).integer;
    }

    protected override void OnTimeout()
    {
        if (m_FreeClickNumLeft < 1 || victim.GetCurActionStateId() == ACTION_STATE.Hurt)
            return;
        int hurt = BuffsConfig.GetHurt(config);
        IndirectDamage.DealDamage(caster, victim, ToInternalHp(victim, hurt).integer, hurt, SourceEntityId, 0, DamageType);
    }
}
