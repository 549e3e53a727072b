using Frameward.Game.Battle.FrameSync;

namespace Frameward.Game.Battle.Helpers;

// Frame sync settings for the scripts.
public partial class BattleHelper
{
    /// <summary>Enables the calculation of a checksum after each logic step. In battles with several clients it is also sent to the server.</summary>
    public static void SetSyncCheckEnable(bool IsEnable) => FrameSyncMgr.IsCheckSync = IsEnable;

    public static bool GetBattleCheckSyncEnable() => FrameSyncMgr.IsCheckSync;

    /// <summary>Enables writing the battle state behind each checksum to the sync log.</summary>
    public static void SetSyncCheckLogWriteEnable(bool IsEnable) => FrameSyncMgr.IsWriteLog = IsEnable;

    public static bool GetBattleWriteLogEnable() => FrameSyncMgr.IsWriteLog;
}
