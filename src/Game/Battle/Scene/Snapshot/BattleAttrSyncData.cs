namespace Frameward.Game.Battle.Scene.Snapshot;

/// <summary>
/// The attributes of a unit as JSON strings in the format "mainType:subType:numerator:denominator". Each string is followed by a comma, and the list has no
/// square brackets.
/// </summary>
public readonly record struct BattleAttrSyncData(ReadOnlyMemory<byte> attrs) : ISnapshotRecord
{
    public void WriteTo(SnapshotWriter writer) => writer.AddRawList("attrs"u8, attrs);
}
