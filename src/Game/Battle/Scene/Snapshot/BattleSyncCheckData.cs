namespace Frameward.Game.Battle.Scene.Snapshot;

/// <summary>The state of a room after a logic step. The object is reused for every step.</summary>
public sealed class BattleSyncCheckData : ISnapshotRecord
{
    public uint fIdx;
    /// <summary>The battle time in ms. It does not advance during dialogues.</summary>
    public int btime;
    /// <summary>The monsters list includes summoned monsters. The summons list contains only BattleSummon units.</summary>
    public readonly List<BattleActorSyncCheckData> heros = [], monsters = [], summons = [];
    public readonly List<FlyTrajectSyncData> fts = [];
    public readonly List<RotateTrajectSyncData> rts = [];
    public readonly List<GrenadeTrajectSyncData> gts = [];
    public readonly List<BattleRegionSyncData> regions = [];
    /// <summary>The sorted ids of all entities in the room except drops, including projectiles and regions.</summary>
    public readonly List<int> sceneUnitIndexs = [];

    public void WriteTo(SnapshotWriter writer)
    {
        writer.Add("fIdx"u8, fIdx);
        writer.Add("btime"u8, btime);
        writer.AddRecords("heros"u8, heros);
        writer.AddRecords("monsters"u8, monsters);
        writer.AddRecords("fts"u8, fts);
        writer.AddRecords("rts"u8, rts);
        writer.AddRecords("gts"u8, gts);
        writer.AddRecords("regions"u8, regions);
        writer.AddRecords("summons"u8, summons);
        writer.AddRawList("random"u8);
        writer.AddRawList("efs"u8);
        writer.AddNumbersAsStrings("sceneUnitIndexs"u8, sceneUnitIndexs);
    }

    public void Clear()
    {
        foreach (var list in (ReadOnlySpan<System.Collections.IList>)[heros, monsters, summons, fts, rts, gts, regions, sceneUnitIndexs])
            list.Clear();
    }
}
