using Frameward.Game.Battle.Units;

namespace Frameward.Game.Battle.Buffs.Kinds;

/// <summary>Deals damage whenever the owner is hit. The number of times is limited to one for every 500 ms of the buff's duration.</summary>
public sealed class ElectricityBuff : BaseBuff
{
    private int m_HitNum;

    public override void AddBuffHurt(int hurt, int rate, int battleEffectId, int sId, in BuffModifiers args) =>
        AddDamage(hurt, rate, battleEffectId, sId, args, GetUnresistedDamageFraction());

    public override void OnBehit(BattleUnit? caster)
    {
        if (!IsRunning && !IsEnable)
            return;
        DealDamage(GetDamage(), caster);
        if (--m_HitNum < 1)
            SetDead(false);
    }

    protected override void OnCreate()
    {
        m_HitNum = duration * new FFactor(10, 5000);
        ReduceEffectDamageByResistance();
    }
}
