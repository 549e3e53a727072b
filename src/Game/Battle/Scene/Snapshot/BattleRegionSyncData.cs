namespace Frameward.Game.Battle.Scene.Snapshot;

/// <summary>The state of a region.</summary>
public sealed class BattleRegionSyncData
{
    public string? pos;
    public string? rot;
    public string? scale;
    public string? ts;
    public string? rad;
    public bool iat;
    public string? triT;
    public int tc;
    public int tt;
    public int dur;
    public bool ccct;
    public bool ia;
    public bool ca;
    public int ad;
    public int rw;
    public bool irw;
    public bool nc;
    public bool ip;
}
