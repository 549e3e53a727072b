namespace Frameward.Game.Battle.Scene.Snapshot;

/// <summary>A unit's attributes, each as "main:sub:numerator:denominator", in the text that its sheet keeps.</summary>
public readonly record struct BattleAttrSyncData(ReadOnlyMemory<byte> attrs) : ISnapshotRecord
{
    public void WriteTo(SnapshotWriter writer) => writer.AddRawList("attrs"u8, attrs);
}
