using Frameward.Game.Battle.Session;

namespace Frameward.Game.Net;

/// <summary>The TCP connection to the battle server. Reports when the connection is lost.</summary>
public sealed class BattleTcpNetwork : TcpConnection<BattleTcpNetwork>
{
    public const int ReceiveBufferSize = 2 << 20;

    // Whether the client has been notified that the connection is open. The client responds to this notification by identifying itself to the server.
    private bool _hasReceivedConnectedStatus;

    /// <summary>True while the connection is open and the client has identified itself to the server.</summary>
    public bool IsReady => _hasReceivedConnectedStatus && m_TcpLink?.IsAlive() == true;

    public void Init() => m_TcpLink = NetLinkManager.Instance.Create(NetLinkManager.LINK_BATTLE, ReceiveBufferSize);

    /// <summary>Closes the connection to the battle server.</summary>
    public void Disconnect()
    {
        _hasReceivedConnectedStatus = false;
        m_TcpLink?.Disconnect();
    }

    protected override void ReceiveCallBack(byte[] msg) => BattleNetMsgDisptcher.Instance.DispatchEnvelope(msg);

    protected override void StatusCallBack(NetStatus status)
    {
        _hasReceivedConnectedStatus = status == NetStatus.Connected;
        base.StatusCallBack(status);
    }

    protected override void OnDisconnected() => NetLogicBattle.Instance.OnConnectionLost();
}
