using System.Security.Cryptography;

namespace Frameward.LocalServer;

/// <summary>A human's place in a battle: its keys, its links, and how far its player has come.</summary>
internal sealed class Seat(HostedBattle battle, BattlePlayerInfo player)
{
    public HostedBattle Battle => battle;
    public BattlePlayerInfo Player => player;
    public int Number => player.Seat;
    public ulong RoleId => player.RoleBaseInfo.RoleId;

    public SeatStage Stage { get; set; }

    // Whoever knows these keys is this player.
    public ulong Token { get; } = (ulong)CreateKey();
    public long KcpUid { get; } = CreateKey();
    public long SessionId { get; private set; } = CreateKey();

    /// <summary>Holds until the new one is used: the answer that brings it may be lost with the link.</summary>
    public long PreviousSessionId { get; private set; }

    /// <summary>The game link over which it was asked for.</summary>
    public Connection? ReservedBy { get; init; }

    public Connection? Connection { get; set; }
    public Peer? Peer { get; private set; }

    /// <summary>Since when there is no battle link.</summary>
    public long DisconnectedAt { get; set; }

    /// <summary>The first frame that the player has not got by TCP, and so the first of every new KCP session.</summary>
    public uint FirstKcpFrame { get; set; } = 1;

    public uint NextKcpFrame { get; set; }

    public CommandUsage CommandUsage { get; } = new();

    /// <summary>When the player last took up its link, or handed in its result.</summary>
    public long LastRequestAt { get; set; }

    /// <summary>The answer to its result.</summary>
    public FinishBattleRspNet? ResultResponse { get; set; }

    public bool IsPresent => Stage is not (SeatStage.Free or SeatStage.Left);

    public void RenewSession(long usedSessionId)
    {
        if (usedSessionId == SessionId)
            (PreviousSessionId, SessionId) = (SessionId, CreateKey());
    }

    /// <summary>Closes the KCP session and takes another, or none.</summary>
    public void ChangePeer(Peer? peer)
    {
        Peer?.Close();
        Peer = peer;
        peer?.Seat = this;
        NextKcpFrame = FirstKcpFrame;
    }

    private static long CreateKey() => BitConverter.ToInt64(RandomNumberGenerator.GetBytes(sizeof(long))) | 1;
}

/// <summary>In the order in which a player passes them.</summary>
internal enum SeatStage
{
    Free,
    Reserved,
    Loading,
    Loaded,
    Ready,
    Finished,
    Left,
}
