using Frameward.Game.Battle.FrameSync;

namespace Frameward.Game.Battle.Helpers;

// The switches of frame sync, as scripts reach them.
public partial class BattleHelper
{
    /// <summary>A checksum is taken after every step, and with others in the battle sent to the server.</summary>
    public static void SetSyncCheckEnable(bool IsEnable) => FrameSyncMgr.IsCheckSync = IsEnable;

    public static bool GetBattleCheckSyncEnable() => FrameSyncMgr.IsCheckSync;

    /// <summary>What the checksums stand for is written to the sync log.</summary>
    public static void SetSyncCheckLogWriteEnable(bool IsEnable) => FrameSyncMgr.IsWriteLog = IsEnable;

    public static bool GetBattleWriteLogEnable() => FrameSyncMgr.IsWriteLog;
}
