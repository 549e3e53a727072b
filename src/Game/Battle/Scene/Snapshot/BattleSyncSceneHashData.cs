namespace Frameward.Game.Battle.Scene.Snapshot;

/// <summary>The ids of everything in a room after one logic step.</summary>
public sealed class BattleSyncSceneHashData
{
    public uint fIdx;
    public string[] sceneHashOperateList = [];
    public List<string> sceneHashList = [];
}
