using Frameward.Game.Battle.Attributes;
using Frameward.Game.Battle.Units;
using Frameward.Game.Shell.Pools;

namespace Frameward.Game.Battle.Buffs;

/// <summary>Manages the damage-over-time effects that hits have applied to an actor, grouped by attacker.</summary>
public sealed class AbnormalControl(BattleActor actor) : IDispose
{
    // The attacker's damage attribute for each type of damage over time. The target's matching resistance attribute is always the next value of the enum.
    private static readonly (AbnormalType Type, BATTLE_ABNORMAL_ATTR Rate)[] s_DamageRateAttributes =
    [
        (AbnormalType.Bleeding, BATTLE_ABNORMAL_ATTR.BleedingDamRate),
        (AbnormalType.Electricity, BATTLE_ABNORMAL_ATTR.ElectricityDamRate),
        (AbnormalType.Bane, BATTLE_ABNORMAL_ATTR.BaneDamRate),
        (AbnormalType.Tear, BATTLE_ABNORMAL_ATTR.TearDamRate),
        (AbnormalType.Burn, BATTLE_ABNORMAL_ATTR.BurnDamRate),
        (AbnormalType.Plague, BATTLE_ABNORMAL_ATTR.PlagueDamRate),
    ];

    static AbnormalControl()
    {
        // The pools are large, because each hit can start several damage-over-time effects.
        const int maxPoolSize = 4096;
        ObjectPool<AbnormalEffect>.SetMaxCount(maxPoolSize);
        ObjectPool<AbnormalTrack>.SetMaxCount(maxPoolSize);
        ObjectPool<AbnormalBleeding>.SetMaxCount(maxPoolSize);
        ObjectPool<AbnormalElectricity>.SetMaxCount(maxPoolSize);
    }

    public BattleActor Actor { get; } = actor;

    /// <summary>The damage over time caused by each attacker, in the order of the attackers' first hits.</summary>
    public List<AbnormalEffect> EffList { get; } = new(4);

    /// <summary>
    /// Applies damage-over-time effects, such as bleeding or poison, after a hit. The attacker's attributes determine which effects are applied.
    /// </summary>
    public void AddAbnormal(BattleUnit attacker, long damage, DAMAGE_TYPE dt)
    {
        if (damage <= 0 || attacker.UnitData?.Attr is not { } attributes)
            return;
        if (GetAttackAbnormalEffect(attacker.EntityIndex) is not { } effect)
        {
            effect = ObjectPool<AbnormalEffect>.Alloc();
            effect.Init(this, attacker.EntityIndex);
            EffList.Add(effect);
        }
        AddAbnormalTrack(effect, attributes, Actor.UnitData.Attr!, damage, dt);
    }

    /// <summary>Called when the actor is hit. Triggers Electricity and Tear effects, which only deal damage on a hit.</summary>
    public void ActorBeHit(BattleUnit? caster)
    {
        for (int i = 0; i < EffList.Count; i++)
            EffList[i].BeHit(caster);
    }

    public void UpdateLogic(int delta)
    {
        for (int i = 0; i < EffList.Count; i++)
            EffList[i].Update(delta);
        for (int i = EffList.Count - 1; i >= 0; i--)
        {
            if (EffList[i].TrackCount() > 0)
                continue;
            ObjectPool<AbnormalEffect>.Free(EffList[i]);
            EffList.RemoveAt(i);
        }
    }

    public AbnormalEffect? GetAttackAbnormalEffect(int attackId)
    {
        foreach (var effect in EffList)
        {
            if (effect.Attacker == attackId)
                return effect;
        }
        return null;
    }

    public void Dispose() => Clear();

    /// <summary>Removes all effects in EffList. Buffs that deal damage over time are not affected.</summary>
    public void Clear()
    {
        foreach (var effect in EffList)
            ObjectPool<AbnormalEffect>.Free(effect);
        EffList.Clear();
    }

    private static void AddAbnormalTrack(AbnormalEffect effect, BattleAttribute attackAttr, BattleAttribute victim, long totalDamage, DAMAGE_TYPE dt)
    {
        foreach (var (type, attribute) in s_DamageRateAttributes)
        {
            var rate = attackAttr.GetValue(BATTLE_ATTR_TYPE.Abnormal, (int)attribute);
            if (rate <= 0)
                continue;
            var defence = victim.GetValue(BATTLE_ATTR_TYPE.Abnormal, (int)attribute + 1);
            effect.CreateTrack(type, dt, (GetDamageFactorAfterResistance(defence) * (rate * totalDamage)).longValue);
        }
    }

    /// <summary>Converts a resistance in percent to a damage factor. The factor is at least 0.01. Negative resistance has only half the effect.</summary>
    private static FFactor GetDamageFactorAfterResistance(FFactor defence) =>
        defence > 0 ? FFactor.Max(FFactor.one - defence / 100, FFactor.oneToHundred) : FFactor.Max(FFactor.one - defence / 200, FFactor.one);
}

public enum AbnormalType
{
    Bleeding = 0, // deals more damage while the victim moves or casts a skill
    Electricity = 1, // only deals damage when the victim is hit, like Tear
    Bane = 2, // deals the same damage at every tick, like Burn and Plague
    Burn = 3,
    Tear = 4,
    Plague = 5,
}
