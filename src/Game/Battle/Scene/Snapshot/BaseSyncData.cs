namespace Frameward.Game.Battle.Scene.Snapshot;

// The records in this folder are written as JSON with their fields in this order; every client must write the same
// text, so nothing here may be renamed, moved or left out.

/// <summary>A part of the state snapshot by which clients compare their battles.</summary>
public abstract class BaseSyncData;
