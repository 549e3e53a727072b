using System.Buffers;
using System.Buffers.Binary;
using System.Net.Sockets;
using Frameward.Game.Battle.FrameSync;
using Frameward.Game.Battle.FrameSync.Commands;

namespace Frameward.Game.Net;

/// <summary>Sends and receives battle frames over KCP on a UDP socket. Each message to the server starts with the client's uid.</summary>
public sealed class UdpLink : UdpChannel
{
    /// <summary>The maximum length of a message from the server.</summary>
    public const int MaxMessageBytes = 32768;

    private const float keepAliveTime = 10;
    private const int MessageDeliveryIntervalMs = 16;
    private const int MaxDatagramsPerUpdate = 1024;

    private readonly byte[] receiveBuffer = new byte[MaxMessageBytes];
    private readonly Queue<UdpStatus> statusQueue = new();
    private readonly CustomMsgFrame keepAliveMsg = new() { MsgType = FRAME_CUSTOM_TYPE.UdpKeepAlive };
    private readonly ArrayBufferWriter<byte> _sendBuffer = new();

    private KcpSession? client;
    private Socket? _socket;
    private bool _hasSocketFailed;
    private ulong kcpUid;
    private float lastKeepTime;

    public bool HasUndeliveredMessages => client is not { PendingSegmentCount: 0 };

    /// <summary>Sends a keep-alive in the next update. The server only detects a new session when a message arrives.</summary>
    public void RequestKeepAlive() => lastKeepTime = float.NegativeInfinity;

    // Ignores `conv`. Instead, OnConnect generates a random id for each session, so that the server treats the session as new.
    protected override void OnInitKcp(uint conv, ulong uid) => kcpUid = uid;

    protected override void OnConnect()
    {
        CloseSession();
        statusQueue.Clear();
        try
        {
            var address = NetAddress.ResolveAsync(connectHost ?? "").Result ?? throw new SocketException((int)SocketError.HostNotFound);
            _socket = new Socket(address.AddressFamily, SocketType.Dgram, ProtocolType.Udp) { Blocking = false };
            _socket.Connect(address, connectPort);
        }
        catch (Exception e) when (e is SocketException or ArgumentException)
        {
            GameLog.LogError($"Cannot open a UDP connection to {connectHost}:{connectPort}: {e.Message}");
            OnDisconnected();
            return;
        }
        client = new KcpSession((uint)Random.Shared.Next(1, int.MaxValue), static () => (uint)Clock.RealTimeMs, SendDatagram);
        statusQueue.Enqueue(UdpStatus.Connected);
    }

    protected override void OnSend(ReadOnlySpan<byte> data)
    {
        if (client == null)
            return;
        _sendBuffer.ResetWrittenCount();
        BinaryPrimitives.WriteUInt64LittleEndian(_sendBuffer.GetSpan(sizeof(ulong)), kcpUid);
        _sendBuffer.Advance(sizeof(ulong));
        _sendBuffer.Write(data);
        if (!client.Send(_sendBuffer.WrittenSpan))
            GameLog.LogError("udp send Message failed!");
    }

    protected override void OnUpdate()
    {
        if (client is { } session)
        {
            ReadDatagrams(session);
            session.Update();
            DeliverMessages(session);
        }
        if (client != null && (client.IsDead || _hasSocketFailed))
            OnDisconnected();
        if (client != null)
            SendKeepAliveIfDue();
        while (optionAction != null && statusQueue.TryDequeue(out var status))
            optionAction(status);
    }

    protected override void OnClose()
    {
        CloseSession();
        statusQueue.Enqueue(UdpStatus.Disconnect);
    }

    private void OnDisconnected()
    {
        GameLog.Log("udp disconnected...");
        CloseSession();
        statusQueue.Enqueue(UdpStatus.ConnectFailed);
    }

    private void ReadDatagrams(KcpSession session)
    {
        for (int i = 0; i < MaxDatagramsPerUpdate; i++)
        {
            int length = _socket!.Receive(receiveBuffer, SocketFlags.None, out var error);
            HandleSocketError(error);
            if (error != SocketError.Success)
                return;
            session.Input(receiveBuffer.AsSpan(0, length));
        }
    }

    // Delivers one message for every 16 ms of elapsed time, but always at least one. This spreads bursts of messages over several updates.
    private void DeliverMessages(KcpSession session)
    {
        for (int remainingMessages = Math.Max(1, Clock.RealDeltaMs / MessageDeliveryIntervalMs); remainingMessages > 0
            && client == session; remainingMessages--)
        {
            if (!session.TryReceive(receiveBuffer, out int validBufferLength))
                return;
            receiveAction?.Invoke(receiveBuffer.AsSpan(0, validBufferLength));
        }
    }

    private void SendKeepAliveIfDue()
    {
        float now = (float)Clock.RealTime;
        if (now - lastKeepTime <= keepAliveTime)
            return;
        lastKeepTime = now;
        FrameSyncMgr.Instance.SendFrameCommand(keepAliveMsg);
        GameLog.Log($"send udp keep alive cmd: {now}");
    }

    private void SendDatagram(ReadOnlySpan<byte> datagram)
    {
        _socket!.Send(datagram, SocketFlags.None, out var error);
        HandleSocketError(error);
    }

    // Ignores errors caused by full buffers and oversized datagrams, because UDP does not guarantee delivery anyway.
    private void HandleSocketError(SocketError error) =>
        _hasSocketFailed |= error is not (SocketError.Success or SocketError.WouldBlock or SocketError.NoBufferSpaceAvailable or SocketError.MessageSize);

    private void CloseSession()
    {
        _socket?.Dispose();
        _socket = null;
        client = null;
        _hasSocketFailed = false;
    }
}
