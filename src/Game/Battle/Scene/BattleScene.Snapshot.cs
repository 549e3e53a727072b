using System.Text;
using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Records;
using Frameward.Game.Battle.Scene.Snapshot;
using Frameward.Game.Battle.Skills.Projectiles;

namespace Frameward.Game.Battle.Scene;

// Creates text snapshots of the room and calculates their checksums.
public partial class BattleScene
{
    private static readonly SnapshotWriter _snapshotWriter = new();

    private readonly BattleSyncCheckData _syncData = new();

    /// <summary>Returns the checksum of the room after a logic step. The server compares the checksums of all clients to detect desyncs.</summary>
    public string GenChecksumDetails(uint frameIndex, bool writeLog)
    {
        var text = TakeSnapshot(frameIndex);
        string checksum = GameUtil.GetMd5(text);
        if (!writeLog)
            return checksum;

        RecordData.WriteLog(text);
        if (RecordData.LogSceneHash)
        {
            _snapshotWriter.Write(new BattleSyncSceneHashData(frameIndex, _syncData.sceneUnitIndexs));
            RecordData.WriteSceneHashLog(Encoding.UTF8.GetString(_snapshotWriter.Text.Span));
        }
        return checksum;
    }

    public string TakeSnapshotAsText(uint frameIndex) => Encoding.UTF8.GetString(TakeSnapshot(frameIndex));

    /// <summary>
    /// Returns a snapshot of the room for the checksum. The data is valid until the next call. Call this at most once per logic step, because each call clears
    /// the AI data recorded since the previous snapshot.
    /// </summary>
    public ReadOnlySpan<byte> TakeSnapshot(uint frameIndex)
    {
        var data = _syncData;
        data.Clear();
        (data.fIdx, data.btime) = (frameIndex, BTimerManager.Instance.BTime);
        foreach (var hero in m_Heros)
            data.heros.Add(hero.GetSyncData());
        foreach (var monster in m_Monsters)
            data.monsters.Add(monster.GetSyncData());
        foreach (var trajectory in m_Trajectorys)
            switch (trajectory)
            {
                case FlyTrajectory fly:
                    data.fts.Add(fly.GetSyncData());
                    break;
                case RotateTrajectory rotate:
                    data.rts.Add(rotate.GetSyncData());
                    break;
                case GrenadeTrajectory grenade:
                    data.gts.Add(grenade.GetSyncData());
                    break;
            }
        foreach (var region in m_Regions)
            data.regions.Add(region.GetSyncData());
        foreach (var summon in _summons)
            data.summons.Add(summon.GetSyncData());
        foreach (var (id, _) in m_GlobalEntityDic)
            data.sceneUnitIndexs.Add(id);
        data.sceneUnitIndexs.Sort();

        _snapshotWriter.Write(data);
        return _snapshotWriter.Text.Span;
    }
}
