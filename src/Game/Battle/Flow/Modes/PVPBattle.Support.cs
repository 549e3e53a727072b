namespace Frameward.Game.Battle.Flow.Modes;

public partial class PVPBattle
{
    public void GroupPvpSupport(int seat) { } // UNBUILT
}
