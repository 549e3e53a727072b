using Netprotocol;

namespace Frameward.Game.Battle.Flow.Entrances;

/// <summary>The way into somebody else's running battle.</summary>
public partial class WatchBattleEntrance : BattleEntrance
{
    public WatchBattleEntrance(int type = 0) => m_IsWatchBattle = true; // UNBUILT

    /// <summary>The steps that were played before the watcher came are being run at speed.</summary>
    public bool m_IsLoadingFrameChasing;

    public void StartBattle(bool isLoadingFinish) { } // UNBUILT

    public void ReciveFrame(FrameSyncRspNet frame) { } // UNBUILT

    public void SetData(IEnumerable<FrameSyncRspNet> frameList, BattleInfo? battleInfo, uint enterFrameId) { } // UNBUILT

    public void UpdateWatchInfo(int watchNum, uint endFrameId, bool battleEnd) { } // UNBUILT
}
