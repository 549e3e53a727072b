namespace Frameward.Game.Battle.Scene.Snapshot;

/// <summary>The state of a room after one logic step.</summary>
public sealed class BattleSyncCheckData : ISnapshotRecord
{
    public uint fIdx;
    public int btime;
    public List<BattleActorSyncCheckData> heros = [];
    public List<BattleActorSyncCheckData> monsters = [];
    public List<FlyTrajectSyncData> fts = [];
    public List<RotateTrajectSyncData> rts = [];
    public List<GrenadeTrajectSyncData> gts = [];
    public List<BattleRegionSyncData> regions = [];
    public List<BattleActorSyncCheckData> summons = [];
    public List<string> random = [];
    public List<string> efs = [];
    public List<string> sceneUnitIndexs = [];

    public void WriteTo(SnapshotWriter to)
    {
        to.Add("fIdx"u8, fIdx);
        to.Add("btime"u8, btime);
        to.Add("heros"u8, heros);
        to.Add("monsters"u8, monsters);
        to.Add("fts"u8, fts);
        to.Add("rts"u8, rts);
        to.Add("gts"u8, gts);
        to.Add("regions"u8, regions);
        to.Add("summons"u8, summons);
        to.Add("random"u8, random);
        to.Add("efs"u8, efs);
        to.Add("sceneUnitIndexs"u8, sceneUnitIndexs);
    }
}
