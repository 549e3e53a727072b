namespace Frameward.Game.Battle.Flow.Modes;

public partial class PVPBattle
{
    public void CostEnergyBean(int entityId, int num) { } // UNBUILT
}
