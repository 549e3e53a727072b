using System.Security.Cryptography;

namespace Frameward.LocalServer;

/// <summary>The seat of a human player in a battle, with its keys, connections and loading state.</summary>
internal sealed class Seat(HostedBattle battle, BattlePlayerInfo player)
{
    public HostedBattle Battle => battle;
    public BattlePlayerInfo Player => player;
    public int Number => player.Seat;
    public ulong RoleId => player.RoleBaseInfo.RoleId;

    public SeatStage Stage { get; set; }

    // A client that sends one of these keys is treated as this player.
    public ulong Token { get; } = (ulong)CreateKey();
    public long KcpUid { get; } = CreateKey();
    public long SessionId { get; private set; } = CreateKey();

    /// <summary>The previous session id. It stays valid until the new one is used, because the message with the new id may get lost.</summary>
    public long PreviousSessionId { get; private set; }

    /// <summary>The connection over which the seat was reserved.</summary>
    public Connection? ReservedBy { get; init; }

    public Connection? Connection { get; set; }
    public Peer? Peer { get; private set; }

    /// <summary>The time at which the connection to the battle was closed.</summary>
    public long DisconnectedAt { get; set; }

    /// <summary>The first frame that was not sent by TCP. Each new KCP session starts with it.</summary>
    public uint FirstKcpFrame { get; set; } = 1;

    public uint NextKcpFrame { get; set; }

    public CommandUsage CommandUsage { get; } = new();

    /// <summary>The time at which the player last reconnected or sent a result.</summary>
    public long LastRequestAt { get; set; }

    /// <summary>The response to the player's result.</summary>
    public FinishBattleRspNet? ResultResponse { get; set; }

    public bool IsPresent => Stage is not (SeatStage.Free or SeatStage.Left);

    public void RenewSession(long usedSessionId)
    {
        if (usedSessionId == SessionId)
            (PreviousSessionId, SessionId) = (SessionId, CreateKey());
    }

    /// <summary>Closes the KCP session and replaces it with another, or with none.</summary>
    public void ChangePeer(Peer? peer)
    {
        Peer?.Close();
        Peer = peer;
        peer?.Seat = this;
        NextKcpFrame = FirstKcpFrame;
    }

    private static long CreateKey() => BitConverter.ToInt64(RandomNumberGenerator.GetBytes(sizeof(long))) | 1;
}

/// <summary>The stages of a player's participation, in order.</summary>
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
