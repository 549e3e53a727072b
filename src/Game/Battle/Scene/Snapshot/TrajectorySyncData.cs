namespace Frameward.Game.Battle.Scene.Snapshot;

public partial class FlyTrajectSyncData
{
}

public partial class RotateTrajectSyncData
{
}

public partial class GrenadeTrajectSyncData
{
}
