namespace Frameward.Game.Battle.Scene.Snapshot;

/// <summary>The state of a room after one logic step.</summary>
public sealed class BattleSyncCheckData
{
    public uint fIdx;
    public int btime;
    public List<BattleActorSyncCheckData> heros = [];
    public List<BattleActorSyncCheckData> monsters = [];
    public List<FlyTrajectSyncData> fts = [];
    public List<RotateTrajectSyncData> rts = [];
    public List<GrenadeTrajectSyncData> gts = [];
    public List<BattleRegionSyncData> regions = [];
    public List<BattleActorSyncCheckData> summons = [];
    public string[] random = [];
    public string[] efs = [];
    public List<string> sceneUnitIndexs = [];
}
