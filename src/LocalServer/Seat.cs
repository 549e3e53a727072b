using System.Security.Cryptography;

namespace Frameward.LocalServer;

/// <summary>A human player's seat in a battle, with its authentication keys, connections and loading state.</summary>
internal sealed class Seat(HostedBattle battle, BattlePlayerInfo player)
{
    public HostedBattle Battle => battle;
    public BattlePlayerInfo Player => player;
    public int Number => player.Seat;
    public ulong RoleId => player.RoleBaseInfo.RoleId;

    public SeatState State { get; set; }

    /// <summary>The random key that the client uses to authenticate when it enters the battle.</summary>
    public ulong Token { get; } = (ulong)CreateRandomId();

    /// <summary>The random key that the client uses to authenticate when it starts a KCP session.</summary>
    public long KcpUid { get; } = CreateRandomId();

    /// <summary>The random key that the client uses to authenticate when it reconnects.</summary>
    public long SessionId { get; private set; } = CreateRandomId();

    /// <summary>The previous session id. It stays valid until the client uses the new one, because the message with the new id may get lost.</summary>
    public long PreviousSessionId { get; private set; }

    /// <summary>The connection over which the seat was reserved.</summary>
    public Connection? ReservedBy { get; init; }

    public Connection? Connection { get; set; }
    public Peer? Peer { get; private set; }

    /// <summary>The time at which the connection to the battle was closed.</summary>
    public long DisconnectedAtMs { get; set; }

    /// <summary>The first frame to send over a new KCP session. After a reconnect, the client has already received the earlier frames over TCP.</summary>
    public uint FirstKcpFrame { get; set; } = 1;

    public uint NextKcpFrame { get; set; }

    public CommandByteCounts CommandByteCounts { get; } = new();

    /// <summary>The time at which the player last connected or sent a result.</summary>
    public long LastConnectedOrFinishedAtMs { get; set; }

    /// <summary>The response to the player's result.</summary>
    public FinishBattleRspNet? FinishResponse { get; set; }

    public bool IsOccupied => State is not (SeatState.Free or SeatState.Left);

    public void RotateSessionIdIfCurrent(long usedSessionId)
    {
        if (usedSessionId == SessionId)
            (PreviousSessionId, SessionId) = (SessionId, CreateRandomId());
    }

    /// <summary>Closes the KCP session and replaces it with the given one, which may be null.</summary>
    public void ReplacePeer(Peer? peer)
    {
        Peer?.Close();
        Peer = peer;
        peer?.Seat = this;
        NextKcpFrame = FirstKcpFrame;
    }

    private static long CreateRandomId() => BitConverter.ToInt64(RandomNumberGenerator.GetBytes(sizeof(long))) | 1;
}

/// <summary>The states of a seat, in chronological order.</summary>
internal enum SeatState
{
    Free,
    Reserved,
    Loading,
    Loaded,
    Ready,
    Finished,
    Left,
}
