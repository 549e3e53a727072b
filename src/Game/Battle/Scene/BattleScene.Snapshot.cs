using System.Globalization;
using System.Text;

namespace Frameward.Game.Battle.Scene;

// The state of the room as text and as a checksum.
public partial class BattleScene
{
    private static readonly SnapshotWriter _snapshot = new();

    /// <summary>The checksum of the room after a logic step, by which clients find out whether they still see the same battle.</summary>
    public string GenChecksumDetails(uint frameIndex, bool writeLog)
    {
        var entityIds = GetSortedEntityIds();
        _snapshot.Write(GetSyncData(frameIndex, entityIds));
        string checksum = GameUtil.GetMd5(_snapshot.Text);
        if (writeLog)
        {
            RecordData.WriteLog(Encoding.UTF8.GetString(_snapshot.Text));
            if (RecordData.LogSceneHash)
            {
                _snapshot.Write(new BattleSyncSceneHashData { fIdx = frameIndex, sceneHashList = entityIds });
                RecordData.WriteSceneHashLog(Encoding.UTF8.GetString(_snapshot.Text));
            }
        }
        return checksum;
    }

    /// <summary>The text that the checksum stands for. At most once a step: the records empty some lists that they have written.</summary>
    public string GetSnapshotText(uint frameIndex)
    {
        _snapshot.Write(GetSyncData(frameIndex, GetSortedEntityIds()));
        return Encoding.UTF8.GetString(_snapshot.Text);
    }

    private BattleSyncCheckData GetSyncData(uint frameIndex, List<string> entityIds)
    {
        var data = new BattleSyncCheckData { fIdx = frameIndex, btime = BTimerManager.Instance.BTime, sceneUnitIndexs = entityIds };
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
        return data;
    }

    private List<string> GetSortedEntityIds()
    {
        var ids = new List<int>(m_GlobalEntityDic.Count);
        foreach (var (id, _) in m_GlobalEntityDic)
            ids.Add(id);
        ids.Sort();
        return ids.ConvertAll(id => id.ToString(CultureInfo.InvariantCulture));
    }
}
