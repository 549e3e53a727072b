using Frameward.Game.Battle.Units;
using Frameward.Game.Config;
using Frameward.Game.Shell.Pools;

namespace Frameward.Game.Battle.Buffs;

/// <summary>
/// Tracks all damage over time that one attacker deals to one victim. Each hit adds one <see cref="AbnormalTrack"/> per damage type. All tracks share the same
/// tick timer.
/// </summary>
public sealed class AbnormalEffect : IPoolable, IDispose
{
    private static BattleGlobalConfig? s_LastConfigWithError;

    /// <summary>The victim's <see cref="AbnormalControl"/>, or null while this object is in the pool.</summary>
    public AbnormalControl? Control { get; private set; }

    public List<AbnormalTrack> TrackList { get; } = [];
    public int Attacker { get; private set; }

    /// <summary>Time until the next damage tick, in ms.</summary>
    public int HeartIntervalRuntime { get; private set; }
    /// <summary>Time between two damage ticks, in ms.</summary>
    public int HeartbeatTime { get; private set; }

    private static BattleGlobalConfig Global => DataManager.GetContainer<BattleGlobalsConfig>().Global;

    public void Init(AbnormalControl control, int attackerId)
    {
        Control = control;
        Attacker = attackerId;
        HeartIntervalRuntime = HeartbeatTime = Global.AbnormalInterval;
    }

    public int TrackCount() => TrackList.Count;

    /// <summary>Adds a damage-over-time effect for a hit. The damage is split equally over the configured number of ticks.</summary>
    public void CreateTrack(AbnormalType type, DAMAGE_TYPE dt, long damage)
    {
        if (GetDamageSettings(type) is not [var beats, var duration, ..])
        {
            LogErrorOncePerConfig("The heartbeat count and duration of an abnormal damage type are missing in BattleGlobalConfig");
            return;
        }
        if (HeartbeatTime < 1)
            LogErrorOncePerConfig("AbnormalInterval in BattleGlobalConfig must be at least 1");

        var track = AbnormalTrack.Alloc(type);
        track.SetValue(this, type, dt, duration, beats, beats == 0 ? 0 : damage / beats);
        TrackList.Add(track);
    }

    public void Update(int delta)
    {
        if (TrackList.Count == 0)
            return;
        foreach (var track in TrackList)
            track.UpdateLogic(delta);
        for (int i = TrackList.Count - 1; i >= 0; i--)
        {
            if (!TrackList[i].IsDead)
                continue;
            TrackList[i].Dispose();
            TrackList.RemoveAt(i);
        }
        CheckHeartbeat(delta);
    }

    /// <summary>Deals one tick of damage for each Electricity and Tear effect that is not on cooldown. Called when any attacker hits the victim.</summary>
    public void BeHit(BattleUnit? attacker)
    {
        long physical = 0, magic = 0;
        foreach (var track in TrackList)
        {
            if (track is AbnormalElectricity { DamageType: DAMAGE_TYPE.Physics or DAMAGE_TYPE.Magic } charged)
                (track.DamageType == DAMAGE_TYPE.Physics ? ref physical : ref magic) += charged.Discharge();
        }
        DoDamage(physical, DAMAGE_TYPE.Physics);
        DoDamage(magic, DAMAGE_TYPE.Magic);
    }

    public void Dispose()
    {
        foreach (var track in TrackList)
            track.Dispose();
        TrackList.Clear();
        Control = null;
        Attacker = HeartIntervalRuntime = HeartbeatTime = 0;
    }

    void IPoolable.OnPoolRelease() => Dispose();

    private static int[]? GetDamageSettings(AbnormalType type) => type switch
    {
        AbnormalType.Bleeding => Global.AbnormalBleedings,
        AbnormalType.Electricity => Global.AbnormalElectricitys,
        AbnormalType.Bane => Global.AbnormalBanes,
        AbnormalType.Burn => Global.AbnormalBurns,
        AbnormalType.Tear => Global.AbnormalTears,
        AbnormalType.Plague => Global.AbnormalPlagues,
        _ => null,
    };

    /// <summary>Logs a configuration error. Further errors are ignored until the configuration is reloaded.</summary>
    private static void LogErrorOncePerConfig(string message)
    {
        if (s_LastConfigWithError != Global)
            GameLog.LogError(message);
        s_LastConfigWithError = Global;
    }

    private void CheckHeartbeat(int delta)
    {
        HeartIntervalRuntime -= delta;
        while (HeartIntervalRuntime < 1 && HeartbeatTime > 0)
        {
            HeartIntervalRuntime += HeartbeatTime;
            HeartbeatLogic();
        }
    }

    /// <summary>Deals one tick of damage for all effects except Electricity and Tear, which only deal damage when the victim is hit.</summary>
    private void HeartbeatLogic()
    {
        long physical = 0, magic = 0;
        foreach (var track in TrackList)
        {
            if (track.HeartBeatNum1 < 1)
                continue;
            (track.DamageType == DAMAGE_TYPE.Physics ? ref physical : ref magic) += track.GetHeartDamage();
            track.HeartBeat();
        }
        DoDamage(physical, DAMAGE_TYPE.Physics);
        DoDamage(magic, DAMAGE_TYPE.Magic);
    }

    private void DoDamage(long damage, DAMAGE_TYPE type)
    {
        if (damage <= 0 || Control?.Actor is not { } victim)
            return;
        var source = victim.CurScene.GetUnit<BattleActor>(Attacker);
        IndirectDamage.DealDamage(source, victim, damage, damage * victim.UnitData.Attr!.GetHpDisplayScale(), Attacker, 0, type);
    }
}
