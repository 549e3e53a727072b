using System.Buffers;
using Google.Protobuf;
using Netprotocol;

namespace Frameward.Game.Net;

/// <summary>The KCP connection to the battle server.</summary>
public sealed class BattleUdpNetwork : Singleton<BattleUdpNetwork>
{
    private readonly ArrayBufferWriter<byte> _envelopeBuffer = new();
    private UdpLink? m_UdpLink;
    private Action? m_ConnectedCallBack;

    /// <summary>True after the KCP session has failed. Nothing can be sent until <see cref="Connect"/> is called again.</summary>
    public bool HasFailed { get; private set; }

    /// <summary>Whether the server has not acknowledged all messages yet. Also true if there is no connection.</summary>
    public bool HasUndeliveredMessages => m_UdpLink?.HasUndeliveredMessages ?? true;

    public void Init() => m_UdpLink = UdpManager.Instance.CreateLink();

    public void InitKCP(uint conv, ulong uid) => m_UdpLink?.InitKcp(conv, uid);

    /// <param name="connectedCallback">Called after the local KCP session is created. The server may still be unreachable.</param>
    public void Connect(string? ip, int port, Action? connectedCallback)
    {
        m_ConnectedCallBack = connectedCallback;
        HasFailed = false;
        m_UdpLink?.ConnectToServer(ip, port, StatusCallBack);
    }

    public void RequestKeepAlive() => m_UdpLink?.RequestKeepAlive();

    public void Send(CSMsgId code, IMessage msg)
    {
        _envelopeBuffer.ResetWrittenCount();
        EnvelopeCodec.Write(_envelopeBuffer, code, msg);
        SendEnvelope();
    }

    public void SendCommand(FRAMESYNC_CMD_ID id, IMessage? payload, uint sendTime)
    {
        _envelopeBuffer.ResetWrittenCount();
        EnvelopeCodec.WriteCommand(_envelopeBuffer, id, payload, sendTime);
        SendEnvelope();
    }

    public void Dispose()
    {
        if (m_UdpLink != null)
            UdpManager.Instance.Dispose();
        m_UdpLink = null;
        m_ConnectedCallBack = null;
        m_Instance = null;
    }

    private void SendEnvelope()
    {
        if (m_UdpLink == null)
            Log.Error("udp link is null");
        else
            m_UdpLink.Send(_envelopeBuffer.WrittenSpan);
    }

    private void StatusCallBack(UdpStatus status)
    {
        if (status == UdpStatus.Connected)
        {
            var callback = m_ConnectedCallBack;
            m_ConnectedCallBack = null;
            callback?.Invoke();
        }
        else if (m_UdpLink != null) // null if a received message has closed the connection, which is not an error
        {
            GameLog.LogError("UDP connect fail:" + status);
            HasFailed = status == UdpStatus.ConnectFailed;
        }
    }
}
