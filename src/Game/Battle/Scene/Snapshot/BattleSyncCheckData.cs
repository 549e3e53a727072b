namespace Frameward.Game.Battle.Scene.Snapshot;

public partial class BattleSyncCheckData
{
}
