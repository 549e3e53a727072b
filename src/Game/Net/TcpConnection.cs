using Google.Protobuf;
using Netprotocol;

namespace Frameward.Game.Net;

/// <summary>Owns a TCP connection. For each connection attempt, calls either the connected or the failed callback.</summary>
public abstract class TcpConnection<T> : Singleton<T> where T : class, new()
{
    protected NetLink? m_TcpLink;
    private Action? m_ConnectedCallBack;
    private Action? m_ConnectFailedCallBack;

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
            m_TcpLink.Send(EnvelopeCodec.ToBytes(code, t));
    }

    public virtual void Dispose()
    {
        if (m_TcpLink != null)
            NetLinkManager.Instance.Dispose(m_TcpLink);
        m_TcpLink = null;
        m_ConnectedCallBack = m_ConnectFailedCallBack = null;
        m_Instance = null;
    }

    protected abstract void ReceiveCallBack(byte[] msg);

    protected abstract void OnDisconnected();

    protected virtual void StatusCallBack(NetStatus status)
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

    protected static void InvokeAndClear(ref Action? callback)
    {
        var call = callback;
        callback = null;
        call?.Invoke();
    }

    private void OnConnected() => InvokeAndClear(ref m_ConnectedCallBack);

    private void OnConnectFailed() => InvokeAndClear(ref m_ConnectFailedCallBack);
}
