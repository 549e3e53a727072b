using Frameward.Game.Battle.Session;

namespace Frameward.Game.Net;

/// <summary>Owns the TCP link to the battle server, and tells when it is lost.</summary>
public sealed class BattleTcpNetwork : OwnedTcpNetwork<BattleTcpNetwork>
{
    public const int BufferSize = 2 << 20;

    // The socket stands a frame or two before its owner hears of it and tells the server who is calling.
    private bool _isConnectionReported;

    /// <summary>The server is there and knows whose link this is.</summary>
    public bool IsReady => _isConnectionReported && m_TcpLink?.IsAlive() == true;

    public void Init() => m_TcpLink = NetLinkManager.Instance.Create(NetLinkManager.LINK_BATTLE, BufferSize);

    /// <summary>Lets go of a link on which nobody answers.</summary>
    public void Disconnect()
    {
        _isConnectionReported = false;
        m_TcpLink?.Disconnect();
    }

    protected override void ReceiveCallBack(byte[] msg) => BattleNetMsgDisptcher.Instance.DispatchEnvelope(msg);

    protected override void StatusCallBack(NetStatus status)
    {
        _isConnectionReported = status == NetStatus.Connected;
        base.StatusCallBack(status);
    }

    protected override void OnDisconnected() => NetLogicBattle.Instance.OnConnectionLost();
}
