namespace Frameward.Game.Battle.Scene.Snapshot;

/// <summary>The attributes of a unit as a list of JSON strings in the format "mainType:subType:numerator:denominator".</summary>
public readonly record struct BattleAttrSyncData(ReadOnlyMemory<byte> attrs) : ISnapshotRecord
{
    public void WriteTo(SnapshotWriter writer) => writer.AddRawList("attrs"u8, attrs);
}
