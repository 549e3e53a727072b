using Frameward.Game.Battle.Players;
using Frameward.Game.Battle.Units.Heroes;
using Google.Protobuf;
using Netprotocol;

namespace Frameward.Game.Battle.FrameSync;

/// <summary>Something that must happen in the same logic frame on every client.</summary>
public abstract class FrameSyncCmd
{
    public uint m_FrameId;
    public int m_Seat;

    /// <summary>When this client has sent it, in its own milliseconds; 0 for what others have sent.</summary>
    internal uint SentAtMs;

    public abstract FRAMESYNC_CMD_ID GetCmdId();

    /// <summary>The payload, or null when this command carries none.</summary>
    public virtual IMessage? GetInputData() => null;

    /// <summary>The payload, good until the next call. Commands that are sent many times a second fill the same one again.</summary>
    internal virtual IMessage? GetReusableInputData() => GetInputData();

    /// <summary>Takes the fields from a payload; null where the command has none.</summary>
    public virtual void SetValue(IMessage? message) { }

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

    /// <summary>The package that carries this command to the server or into a record.</summary>
    public FrameSyncPackage ToPackage(uint seat, uint sendTime)
    {
        var package = new FrameSyncPackage { Id = GetCmdId(), SeatPos = seat, SendTime = sendTime };
        if (GetInputData() is { } payload)
            package.Body = payload.ToByteString();
        return package;
    }

    /// <summary>The hero in the command's seat, or null while it cannot act.</summary>
    protected BattleHero? GetHero() => GetHeroBySeat(m_Seat);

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

    /// <summary>Negative angles travel as a value above a full turn.</summary>
    protected static int EncodeAngle(int angle) => angle < 0 ? FullTurnMillidegrees - angle : angle;

    protected static int DecodeAngle(int angle) => angle > FullTurnMillidegrees ? FullTurnMillidegrees - angle : angle;

    private const int FullTurnMillidegrees = 360000;
}
