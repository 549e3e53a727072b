namespace Frameward.Game.Battle.Scene.Snapshot;

/// <summary>The ids of everything in a room after one logic step.</summary>
public readonly record struct BattleSyncSceneHashData(uint fIdx, List<int> sceneHashList) : ISnapshotRecord
{
    public void WriteTo(SnapshotWriter to)
    {
        to.Add("fIdx"u8, fIdx);
        to.AddList("sceneHashOperateList"u8);
        to.AddTexts("sceneHashList"u8, sceneHashList);
    }
}
