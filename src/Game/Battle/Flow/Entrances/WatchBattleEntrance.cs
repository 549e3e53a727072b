using Netprotocol;

namespace Frameward.Game.Battle.Flow.Entrances;

/// <summary>The way into somebody else's running battle.</summary>
public partial class WatchBattleEntrance : BattleEntrance
{
    public void StartBattle(bool isLoadingFinish) { }

    public void ReciveFrame(FrameSyncRspNet frame) { }
}
