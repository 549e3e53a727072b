namespace Frameward.Game.Battle.Scene.Snapshot;

/// <summary>The state of one unit or of a part of it.</summary>
public abstract class BaseSyncData : ISnapshotRecord
{
    public abstract void WriteTo(SnapshotWriter to);
}
