namespace Frameward.Game.Battle.Scene.Snapshot;

/// <summary>The attributes of a unit as JSON strings of the form "main:sub:numerator:denominator". The text is cached by the unit's attributes.</summary>
public readonly record struct BattleAttrSyncData(ReadOnlyMemory<byte> attrs) : ISnapshotRecord
{
    public void WriteTo(SnapshotWriter writer) => writer.AddRawList("attrs"u8, attrs);
}
