using Frameward.Game.Config;
using Frameward.Game.Shell.Pools;

namespace Frameward.Game.Battle.Buffs;

/// <summary>A damage-over-time effect of one type, such as bleeding or burning, caused by a single hit.</summary>
public class AbnormalTrack : IDispose
{
    public AbnormalType m_Type { get; private set; }
    public bool IsDead { get; private set; }
    /// <summary>Whether the damage is physical or magical.</summary>
    public DAMAGE_TYPE DamageType { get; private set; }

    /// <summary>The number of remaining damage ticks.</summary>
    public int HeartBeatNum1 { get; protected set; }

    /// <summary>The remaining time in ms.</summary>
    public int Duration { get; private set; }

    public long HeartBeatDamage { get; private set; }
    /// <summary>The group of all damage-over-time effects from this attacker on this victim.</summary>
    public AbnormalEffect Eff { get; private set; } = null!;

    /// <summary>Returns a pooled tracker for the given type of damage over time.</summary>
    public static AbnormalTrack Alloc(AbnormalType type) => type switch
    {
        AbnormalType.Bleeding => ObjectPool<AbnormalBleeding>.Alloc(),
        AbnormalType.Electricity or AbnormalType.Tear => ObjectPool<AbnormalElectricity>.Alloc(),
        _ => ObjectPool<AbnormalTrack>.Alloc(),
    };

    public void SetValue(AbnormalEffect effect, AbnormalType type, DAMAGE_TYPE dt, int duration, int heartBeatNum, long heartBeatDamage)
    {
        Eff = effect;
        m_Type = type;
        DamageType = dt;
        Duration = duration;
        HeartBeatNum1 = heartBeatNum;
        HeartBeatDamage = heartBeatDamage;
        IsDead = false;
        OnSetValue();
    }

    public void UpdateLogic(int delta)
    {
        if (IsDead)
            return;
        Duration -= delta;
        IsDead = Duration < 1 || HeartBeatNum1 < 1;
        OnUpdate(delta);
    }

    public virtual long GetHeartDamage() => HeartBeatNum1 > 0 ? HeartBeatDamage : 0;

    public virtual void HeartBeat() => HeartBeatNum1--;

    /// <summary>Returns the track to its pool.</summary>
    public virtual void Dispose() => ObjectPool<AbnormalTrack>.Free(this);

    protected virtual void OnSetValue()
    {
    }

    protected virtual void OnUpdate(int delta)
    {
    }
}

/// <summary>Bleeding damage, which increases while the victim moves or casts a skill.</summary>
public sealed class AbnormalBleeding : AbnormalTrack
{
    private FFactor damageHighRate = FFactor.one;

    public override long GetHeartDamage()
    {
        long damage = base.GetHeartDamage();
        return IndirectDamage.IsMovingOrCasting(Eff.Control!.Actor) ? (damageHighRate * damage).longValue : damage;
    }

    public override void Dispose() => ObjectPool<AbnormalBleeding>.Free(this);

    protected override void OnSetValue() =>
        damageHighRate = DataManager.GetContainer<BattleGlobalsConfig>().Global.AbnormalBleedings is [_, _, var percent, ..]
        ? new FFactor(percent, 100) : FFactor.one;
}

/// <summary>An Electricity or Tear effect, which only deals damage when the victim is hit.</summary>
public sealed class AbnormalElectricity : AbnormalTrack
{
    /// <summary>The time in ms until another hit can trigger this damage-over-time effect again.</summary>
    public int CdRun { get; private set; }
    /// <summary>The cooldown in ms after a hit has triggered Electricity or Tear damage.</summary>
    public int CD { get; private set; }

    public bool CanHit() => !IsDead && CdRun < 1;

    /// <summary>
    /// Returns the extra damage that the effect deals when its owner is hit, and starts the cooldown. Returns 0 during the cooldown or if no damage ticks
    /// remain.
    /// </summary>
    public long Discharge()
    {
        if (HeartBeatNum1 < 1 || !CanHit())
            return 0;
        HeartBeatNum1--;
        CdRun = CD;
        return HeartBeatDamage;
    }

    public override long GetHeartDamage() => 0;

    public override void HeartBeat()
    {
    }

    public override void Dispose() => ObjectPool<AbnormalElectricity>.Free(this);

    protected override void OnSetValue()
    {
        CdRun = 0;
        CD = DataManager.GetContainer<BattleGlobalsConfig>().Global.AbnormalBeHitCD;
    }

    protected override void OnUpdate(int delta) => CdRun -= delta;
}
