namespace Frameward.Game.Battle.Scene.Snapshot;

/// <summary>The state of a room after one logic step. It is filled anew for each.</summary>
public sealed class BattleSyncCheckData : ISnapshotRecord
{
    public uint fIdx;
    public int btime;
    public readonly List<BattleActorSyncCheckData> heros = [], monsters = [], summons = [];
    public readonly List<FlyTrajectSyncData> fts = [];
    public readonly List<RotateTrajectSyncData> rts = [];
    public readonly List<GrenadeTrajectSyncData> gts = [];
    public readonly List<BattleRegionSyncData> regions = [];
    public readonly List<int> sceneUnitIndexs = [];

    public void WriteTo(SnapshotWriter to)
    {
        to.Add("fIdx"u8, fIdx);
        to.Add("btime"u8, btime);
        to.AddRecords("heros"u8, heros);
        to.AddRecords("monsters"u8, monsters);
        to.AddRecords("fts"u8, fts);
        to.AddRecords("rts"u8, rts);
        to.AddRecords("gts"u8, gts);
        to.AddRecords("regions"u8, regions);
        to.AddRecords("summons"u8, summons);
        to.AddList("random"u8);
        to.AddList("efs"u8);
        to.AddTexts("sceneUnitIndexs"u8, sceneUnitIndexs);
    }

    public void Clear()
    {
        foreach (var list in (ReadOnlySpan<System.Collections.IList>)[heros, monsters, summons, fts, rts, gts, regions, sceneUnitIndexs])
            list.Clear();
    }
}
