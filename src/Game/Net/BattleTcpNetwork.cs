using Google.Protobuf;
using Netprotocol;

namespace Frameward.Game.Net;

/// <summary>Owns the TCP link to the battle server, and asks for a reconnect when it is lost.</summary>
public sealed class BattleTcpNetwork : Singleton<BattleTcpNetwork>
{
    public const int BufferSize = 2 << 20;

    private NetLink? m_TcpLink;
    private Action? m_ConnectedCallBack;
    private Action? m_ConnectFailedCallBack;

    // The socket stands a frame or two before its owner hears of it and tells the server who is calling.
    private bool _isAnnounced;

    private FinishBattleReqNet? _finish;
    private bool _isFinishKept;

    /// <summary>The server is there and knows whose link this is.</summary>
    public bool IsUp => _isAnnounced && m_TcpLink?.IsAlive() == true;

    public void Init() => m_TcpLink = NetLinkManager.Instance.Create(NetLinkManager.LINK_BATTLE, BufferSize);

    public void Connect(string? ip, int port, Action? connectedCallback, Action? connectFailedCallBack)
    {
        (m_ConnectedCallBack, m_ConnectFailedCallBack) = (connectedCallback, connectFailedCallBack);
        if (m_TcpLink == null)
            return;
        m_TcpLink.NetworkReceiveToCS = ReceiveCallBack;
        m_TcpLink.NetworkStatusEvent = StatusCallBack;
        m_TcpLink.ConnectToServer(ip, port);
    }

    public void Reconnect(Action? connectedCallback, Action? connectFailedCallBack)
    {
        (m_ConnectedCallBack, m_ConnectFailedCallBack) = (connectedCallback, connectFailedCallBack);
        m_TcpLink?.ReConnectToServer();
    }

    public void Send(CSMsgId code, IMessage t)
    {
        if (m_TcpLink == null)
            GameLog.Log("BattleNetwork is disconnected!");
        else
            m_TcpLink.Send(Envelope.ToBytes(code, t));
    }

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

    public void Dispose()
    {
        if (m_TcpLink != null)
            NetLinkManager.Instance.Dispose(m_TcpLink);
        m_TcpLink = null;
        m_ConnectedCallBack = m_ConnectFailedCallBack = null;
        m_Instance = null;
    }

    private static void ReceiveCallBack(byte[] msg) => BattleNetMsgDisptcher.Instance.DispatchEnvelope(msg);

    private void StatusCallBack(NetStatus status)
    {
        _isAnnounced = status == NetStatus.Connected;
        switch (status)
        {
            case NetStatus.Connected:
                OnConnected();
                break;
            case NetStatus.ConnectFailed:
                OnConnectFailed();
                break;
            case NetStatus.Disconnect:
                OnLost();
                break;
        }
    }

    private void OnConnected() => CallOnce(ref m_ConnectedCallBack);

    private void OnConnectFailed() => CallOnce(ref m_ConnectFailedCallBack);

    private void OnLost()
    {
        _isFinishKept |= _finish != null && m_TcpLink is { LostUnsentBytes: true };
        if (!ClientPlayer.IsSendFinishBattle || _isFinishKept)
            BattleManager.Instance.ReconnectBattleTcp();
    }

    private static void CallOnce(ref Action? callback)
    {
        var call = callback;
        callback = null;
        call?.Invoke();
    }
}
