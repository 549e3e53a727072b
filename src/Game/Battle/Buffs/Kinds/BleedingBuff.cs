namespace Frameward.Game.Battle.Buffs.Kinds;

/// <summary>Damages the owner at regular intervals. The damage is 50 percent higher while the owner moves or casts a skill.</summary>
public sealed class BleedingBuff : BaseBuff
{
    private static readonly FFactor damageHighRate = new(1500, 1000);

    /// <summary>
    /// Adds the damage of another stack. hurt is a fixed amount that resistance does not reduce, and rate is in ten-thousandths of the owner's max HP.
    /// </summary>
    public override void AddBuffHurt(int hurt, int rate, int battleEffectId, int sId, in BuffModifiers args) =>
        AddConfiguredDamage(hurt, rate, battleEffectId, sId, args, GetDamageFractionAfterResistance());

    /// <summary>Applies the owner's resistance to the part of the damage that scales with the caster's attributes.</summary>
    protected override void OnCreate() => ReduceEffectDamageByResistance();

    protected override void HeartbeatLogic(int delta)
    {
        if (!IsEnable)
            return;
        base.HeartbeatLogic(delta);
        long damage = GetDamage();
        if (IndirectDamage.IsMovingOrCasting(victim))
            damage = (damageHighRate * damage).longValue;
        if (damage > 0)
            DealDamageToOwner(damage, caster);
    }
}
