namespace Frameward.VerifyServer;

/// <summary>Owns the TCP link to the replay server, and tells once of each turn that it takes.</summary>
public sealed class VerifyTcpNetwork : Singleton<VerifyTcpNetwork>
{
    private NetLink? m_TcpLink;
    private Action? m_ConnectedCallBack;
    private Action? m_ConnectFailedCallBack;
    private Action? m_DisconnectCallBack;

    public void Init() => m_TcpLink = NetLinkManager.Instance.Create(NetLinkManager.LINK_VERTIFY, NetLinkManager.VerifyBufferSize);

    public void Connect(string? ip, int port, Action? connectedCallback, Action? connectFailedCallBack, Action? disconnectCallBack)
    {
        (m_ConnectedCallBack, m_ConnectFailedCallBack, m_DisconnectCallBack) = (connectedCallback, connectFailedCallBack, disconnectCallBack);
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

    public void Dispose()
    {
        if (m_TcpLink != null)
            NetLinkManager.Instance.Dispose(m_TcpLink);
        m_TcpLink = null;
        m_ConnectedCallBack = m_ConnectFailedCallBack = m_DisconnectCallBack = null;
        m_Instance = null;
    }

    private static void ReceiveCallBack(byte[] msg) => VerifyNetMsgDispatcher.Instance.DispatchEnvelope(msg);

    private void StatusCallBack(NetStatus status)
    {
        switch (status)
        {
            case NetStatus.Connected:
                OnConnected();
                break;
            case NetStatus.ConnectFailed:
                OnConnectFailed();
                break;
            case NetStatus.Disconnect:
                OnDisconnected();
                break;
        }
    }

    private void OnConnected() => Interlocked.Exchange(ref m_ConnectedCallBack, null)?.Invoke();

    private void OnConnectFailed() => Interlocked.Exchange(ref m_ConnectFailedCallBack, null)?.Invoke();

    private void OnDisconnected() => Interlocked.Exchange(ref m_DisconnectCallBack, null)?.Invoke();
}
