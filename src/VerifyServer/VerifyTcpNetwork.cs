using Frameward.Game.Net;

namespace Frameward.VerifyServer;

/// <summary>The TCP connection to the replay server. Each callback is called at most once per connection attempt.</summary>
public sealed class VerifyTcpNetwork : TcpConnection<VerifyTcpNetwork>
{
    private Action? m_DisconnectCallBack;

    public void Init() => m_TcpLink = NetLinkManager.Instance.Create(NetLinkManager.LINK_VERTIFY, NetLinkManager.VerificationBufferSize);

    public void Connect(string? ip, int port, Action? connectedCallback, Action? connectFailedCallBack, Action? disconnectCallBack)
    {
        m_DisconnectCallBack = disconnectCallBack;
        Connect(ip, port, connectedCallback, connectFailedCallBack);
    }

    public override void Dispose()
    {
        base.Dispose();
        m_DisconnectCallBack = null;
    }

    protected override void ReceiveCallBack(byte[] msg) => VerifyNetMsgDispatcher.Instance.DispatchEnvelope(msg);

    protected override void OnDisconnected() => InvokeAndClear(ref m_DisconnectCallBack);
}
