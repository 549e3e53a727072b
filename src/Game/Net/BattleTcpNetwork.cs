using Frameward.Game.Battle.Flow;
using Netprotocol;

namespace Frameward.Game.Net;

/// <summary>Owns the TCP link to the battle server, and asks for a reconnect when it is lost.</summary>
public sealed class BattleTcpNetwork : OwnedTcpNetwork<BattleTcpNetwork>
{
    public const int BufferSize = 2 << 20;

    // The socket stands a frame or two before its owner hears of it and tells the server who is calling.
    private bool _isAnnounced;

    private FinishBattleReqNet? _finish;
    private bool _isFinishKept;

    /// <summary>The server is there and knows whose link this is.</summary>
    public bool IsUp => _isAnnounced && m_TcpLink?.IsAlive() == true;

    public void Init() => m_TcpLink = NetLinkManager.Instance.Create(NetLinkManager.LINK_BATTLE, BufferSize);

    /// <summary>Sends the result of the battle, or keeps it for after the reconnect.</summary>
    public void SendFinish(FinishBattleReqNet request)
    {
        _finish = request;
        _isFinishKept = m_TcpLink != null && !IsUp;
        if (!_isFinishKept)
            Send(CSMsgId.CsFinishBattle, request);
    }

    public void SendKeptFinish()
    {
        if (_isFinishKept)
            SendFinish(_finish!);
    }

    protected override void ReceiveCallBack(byte[] msg) => BattleNetMsgDisptcher.Instance.DispatchEnvelope(msg);

    protected override void StatusCallBack(NetStatus status)
    {
        _isAnnounced = status == NetStatus.Connected;
        base.StatusCallBack(status);
    }

    protected override void OnDisconnected()
    {
        _isFinishKept |= _finish != null && m_TcpLink is { LostUnsentBytes: true };
        if (!ClientPlayer.IsSendFinishBattle || _isFinishKept)
            BattleManager.Instance.ReconnectBattleTcp();
    }
}
