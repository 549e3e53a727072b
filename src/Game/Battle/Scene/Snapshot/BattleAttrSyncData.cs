namespace Frameward.Game.Battle.Scene.Snapshot;

/// <summary>The attributes of a unit, encoded as JSON strings of the form "main:sub:numerator:denominator".</summary>
public readonly record struct BattleAttrSyncData(ReadOnlyMemory<byte> attrs) : ISnapshotRecord
{
    public void WriteTo(SnapshotWriter writer) => writer.AddRawList("attrs"u8, attrs);
}
