using Frameward.Game.Battle.Units;

namespace Frameward.Game.Battle.Buffs.Kinds;

/// <summary>
/// Deals additional damage each time a hit damages the owner. The buff ends early when the number of hits reaches twice its duration in seconds, for example 10
/// hits for a 5-second buff.
/// </summary>
public sealed class ElectricityBuff : BaseBuff
{
    private int m_HitNum;

    /// <summary>Adds the damage of another stack. The flat damage (<paramref name="hurt"/>) ignores the owner's resistance.</summary>
    public override void AddBuffHurt(int hurt, int rate, int battleEffectId, int sId, in BuffModifiers args) =>
        AddConfiguredDamage(hurt, rate, battleEffectId, sId, args, GetDamageFractionAfterResistance());

    public override void OnBehit(BattleUnit? caster, bool isDamage)
    {
        if (!isDamage || !IsRunning && !IsEnable)
            return;
        DealDamageToOwner(GetDamage(), caster);
        if (--m_HitNum < 1)
            SetDead(false);
    }

    /// <summary>Calculates the number of hits after which the buff ends, and reduces BattleEffectDamage by the owner's resistance.</summary>
    protected override void OnCreate()
    {
        m_HitNum = duration * new FFactor(10, 5000);
        ReduceEffectDamageByResistance();
    }
}
