using Frameward.Game.Battle.FrameSync;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Units;
using Netprotocol;

namespace Frameward.Game.Battle.Flow;

/// <summary>Data about the current battle and its server connections.</summary>
public static class ClientPlayer
{
    public static FRAMESYNC_MODE GameSyncMode;
    /// <summary>Selects whether the client records the commands of a local battle and sends them to the server when the battle ends.</summary>
    public static NET_RECORD_MODE NetRecordMode;
    public static uint RandomSeed;
    /// <summary>
    /// The id of the player whose hero this client controls. In replays and spectated battles, the id of the player whose perspective is shown.
    /// </summary>
    public static ulong PlayerId;

    public static string? ServerIp;
    public static int TcpPort;
    public static long BattleTcpSessionId;
    public static string? UdpIp;
    public static int UdpPort;
    /// <summary>Unused. Each KCP session uses a random id instead of this id from the server.</summary>
    public static uint KcpConv;
    public static ulong KcpUid;

    public static long LevelUid;
    public static ulong FightServerToken;
    public static int LevelConfigId;

    /// <summary>Whether this client has requested the end of the battle, either from the server or locally.</summary>
    public static bool IsSendFinishBattle;

    public static BattleInfo? BattleLevelInfo;
    public static bool IsPlayRecord;
    /// <summary>Selects the factors that scale the attribute bonuses of all units in this battle.</summary>
    public static AttrDiscountType AttrDiscountType;
    public static int BattleRaidUid;
    /// <summary>Whether the current Sumeru level is of the LiZhan variant. Some item bonuses are only active in one of the two variants.</summary>
    public static bool IsLiZhan;
    /// <summary>LevelTime from the server's level data. Not used by the battle itself.</summary>
    public static long SpeedRaceTime;
    /// <summary>MaxDamage from the server's level data. Not used by the battle itself.</summary>
    public static long MaxDamage;

    /// <summary>The type of the current battle. Setting it also switches the config tables between PvP and PvE values.</summary>
    public static BATTLE_TYPE BattleType
    {
        get;
        set => ConfigContainer.IsPvp = (field = value) == BATTLE_TYPE.PVP;
    }

    public static bool IsPvp => BattleType == BATTLE_TYPE.PVP;

    public static bool IsInBattle() => BattleLevelInfo != null;

    /// <summary>Resets the fields that are not overwritten when the next battle starts.</summary>
    public static void Clear()
    {
        NetRecordMode = NET_RECORD_MODE.None;
        BattleLevelInfo = null;
        IsPlayRecord = false;
        IsSendFinishBattle = false;
        IsLiZhan = false;
    }
}
