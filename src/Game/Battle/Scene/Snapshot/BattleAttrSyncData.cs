namespace Frameward.Game.Battle.Scene.Snapshot;

/// <summary>A unit's attributes, each as "main:sub:numerator:denominator".</summary>
public sealed class BattleAttrSyncData : BaseSyncData
{
    public List<string> attrs = [];

    public override void WriteTo(SnapshotWriter to)
    {
        to.Add("attrs"u8, attrs);
    }
}
