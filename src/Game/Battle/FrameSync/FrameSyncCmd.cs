using Frameward.Game.Battle.Players;
using Frameward.Game.Battle.Units.Heroes;
using Google.Protobuf;
using Netprotocol;

namespace Frameward.Game.Battle.FrameSync;

/// <summary>The base class for commands that all clients execute in the same logic frame.</summary>
public abstract class FrameSyncCmd
{
    public uint m_FrameId;
    public int m_Seat;

    /// <summary>When this client sent the command, in ms since the program started. 0 for commands from other clients.</summary>
    internal uint SentAtMs;

    public abstract FRAMESYNC_CMD_ID GetCmdId();

    /// <summary>Returns the payload, or null if the command has none.</summary>
    public virtual IMessage? GetInputData() => null;

    /// <summary>Returns the payload. The next call may reuse the returned object, to avoid allocations.</summary>
    internal virtual IMessage? GetInputDataNonAlloc() => GetInputData();

    /// <summary>Reads the fields of the command from its payload. The payload is null if the command has none.</summary>
    public virtual void SetValue(IMessage? message) { }

    /// <summary>Unused. Resets the command's fields to their default values.</summary>
    public virtual void ResetValue() { }

    public abstract void FireCommand();

    public override string ToString() => GetCmdId().ToString();

    public void SetFrame(uint frame) => m_FrameId = frame;
    public uint GetFrameId() => m_FrameId;
    public int GetSeat() => m_Seat;
    public void SetSeat(int seat) => m_Seat = seat;
    public uint GetSendTime() => FrameSyncDefine.GetRealtimeSincStartup();

    public void SetInputData(uint frame, int seat, IMessage? message)
    {
        m_FrameId = frame;
        m_Seat = seat;
        SetValue(message);
    }

    /// <summary>Converts the command to the message format that is used for network packets and replay files.</summary>
    public FrameSyncPackage ToPackage(uint seat, uint sendTime)
    {
        var package = new FrameSyncPackage { Id = GetCmdId(), SeatPos = seat, SendTime = sendTime };
        if (GetInputData() is { } payload)
            package.Body = payload.ToByteString();
        return package;
    }

    /// <summary>Returns the hero of the player who sent the command, or null if the hero currently ignores commands.</summary>
    protected BattleHero? GetHero() => GetHeroBySeat(m_Seat);

    /// <summary>Returns the hero of the player in this seat. In team battles, returns null while the hero is not taking part in the fight.</summary>
    protected static BattleHero? GetHeroBySeat(int seat)
    {
        var player = GetPlayerBySeat(seat);
        if (player == null)
            GameLog.LogError("battlePlayer is not exist!");
        return player?.Hero is { } hero && hero.CanAction() ? hero : null;
    }

    protected static BattleHero? GetHeroByUid(ulong uid)
    {
        var player = BattlePlayerManager.Instance.GetPlayerByUid(uid);
        if (player == null)
            GameLog.LogError("battlePlayer is not exist!");
        return player?.Hero;
    }

    protected static BattlePlayer? GetPlayerBySeat(int seat) => BattlePlayerManager.Instance.GetPlayerBySeat(seat);

    /// <summary>Encodes an angle as a non-negative number. A negative angle is encoded as 360000 plus its absolute value.</summary>
    protected static int EncodeAngle(int angle) => angle < 0 ? FullTurnMillidegrees - angle : angle;

    protected static int DecodeAngle(int angle) => angle > FullTurnMillidegrees ? FullTurnMillidegrees - angle : angle;

    private const int FullTurnMillidegrees = 360000;
}
