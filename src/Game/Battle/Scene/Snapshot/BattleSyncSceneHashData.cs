namespace Frameward.Game.Battle.Scene.Snapshot;

/// <summary>The ids of everything in a room after one logic step.</summary>
public sealed class BattleSyncSceneHashData : ISnapshotRecord
{
    public uint fIdx;
    public List<string> sceneHashOperateList = [];
    public List<string> sceneHashList = [];

    public void WriteTo(SnapshotWriter to)
    {
        to.Add("fIdx"u8, fIdx);
        to.Add("sceneHashOperateList"u8, sceneHashOperateList);
        to.Add("sceneHashList"u8, sceneHashList);
    }
}
