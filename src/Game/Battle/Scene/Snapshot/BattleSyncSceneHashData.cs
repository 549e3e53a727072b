namespace Frameward.Game.Battle.Scene.Snapshot;

/// <summary>The ids of all entities in a room after a logic step. Intended for a log that is never written.</summary>
public readonly record struct BattleSyncSceneHashData(uint fIdx, List<int> sceneHashList) : ISnapshotRecord
{
    public void WriteTo(SnapshotWriter writer)
    {
        writer.Add("fIdx"u8, fIdx);
        writer.AddRawList("sceneHashOperateList"u8);
        writer.AddNumbersAsStrings("sceneHashList"u8, sceneHashList);
    }
}
