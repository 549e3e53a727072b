namespace Frameward.Game.Battle.Scene.Snapshot;

public partial class BuffControlSyncData : BaseSyncData
{
}

public partial class BuffSyncData : BaseSyncData
{
}
