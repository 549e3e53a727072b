using Frameward.Game.Battle.FrameSync;

namespace Frameward.Game.Battle.Helpers;

// Sync check settings for the scripts.
public partial class BattleHelper
{
    /// <summary>
    /// Sets whether a checksum is calculated after each logic step. In battles with several clients, the checksum is also sent to the server.
    /// </summary>
    public static void SetSyncCheckEnable(bool IsEnable) => FrameSyncMgr.IsCheckSync = IsEnable;

    public static bool GetBattleCheckSyncEnable() => FrameSyncMgr.IsCheckSync;

    /// <summary>
    /// Sets whether to write a sync log, which contains the battle state after each logic step. Enabling the log takes effect when the next battle starts.
    /// </summary>
    public static void SetSyncCheckLogWriteEnable(bool IsEnable) => FrameSyncMgr.IsWriteLog = IsEnable;

    public static bool GetBattleWriteLogEnable() => FrameSyncMgr.IsWriteLog;
}
