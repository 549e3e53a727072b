using System.Net;
using System.Net.Sockets;

namespace Frameward.Game.Net;

/// <summary>A TCP connection with a non-blocking socket. Each update reads the socket and delivers the received data immediately.</summary>
public sealed class NetLink(int buffSize) : NetChannel(buffSize)
{
    /// <summary>The connection timeout. The operating system's own timeout is about two minutes.</summary>
    private const int ConnectTimeoutMs = 10_000;

    private readonly SendQueue _sendQueue = new();
    private Socket? m_TcpSockect;
    private Task<IPAddress?>? _dnsLookup;
    private long _connectStartedAtMs;

    /// <summary>Whether the connection has been lost. Data that has already arrived is still delivered.</summary>
    private bool _isConnectionLost;

    public NetLink(string name, int buffSize) : this(buffSize) => Name = name;

    public override void ConnectToServer(string? host, int port)
    {
        if (string.IsNullOrEmpty(host) || port == 0)
        {
            GameLog.LogErrorFormat("[{0}] - Connect error.ip or port is null...", Name);
            m_StatusCodes.Enqueue(NetStatus.ConnectFailed);
            return;
        }
        GameLog.LogFormat("[{0}] - Connect server: {1}:{2}", Name, host, port);
        (m_NetworkAdress.ip, m_NetworkAdress.port) = (host, port);
        OnConnectToServer();
    }

    public override void ReConnectToServer() => ConnectToServer(m_NetworkAdress.ip, m_NetworkAdress.port);

    public override void Send(byte[] sendBuffer, int size)
    {
        if (m_IsConnected && !_isConnectionLost)
            HandleSocketError(_sendQueue.Send(m_TcpSockect!, sendBuffer.AsSpan(0, size)));
    }

    public override void Update()
    {
        if (m_IsConnecting)
            PollConnectionAttempt();
        if (m_IsConnected && !_isConnectionLost)
            HandleSocketError(_sendQueue.Flush(m_TcpSockect!));
        Receive();
        base.Update();
        if (_isConnectionLost)
            OnDisconnect();
    }

    public override void Disconnect()
    {
        m_Enable = false;
        if (m_IsConnected)
            GameLog.LogFormat("[{0}] - force disconnect...", Name);
        Close();
        m_StatusCodes.Clear(); // otherwise they would be reported for the next connection
    }

    public override void ExitGame()
    {
        GameLog.LogFormat("[{0}] - Dispose...", Name);
        Disconnect();
    }

    /// <summary>Reads the socket and returns whether the connection is still open.</summary>
    internal bool IsAlive()
    {
        Receive();
        return m_IsConnected && !_isConnectionLost;
    }

    /// <summary>Marks the connection as lost. The listeners receive the Disconnect status.</summary>
    internal void MarkConnectionLost() => _isConnectionLost |= m_IsConnected;

    protected override void OnConnectToServer()
    {
        if (m_IsConnecting || m_IsConnected)
            return;
        m_Enable = m_IsConnecting = true;
        m_StatusCodes.Enqueue(NetStatus.BeginConnect);
        GameLog.LogFormat("[{0}] - connect to server: ip@{1} port@{2}", Name, m_NetworkAdress.ip, m_NetworkAdress.port);
        _dnsLookup = NetAddress.ResolveAsync(m_NetworkAdress.ip!);
    }

    protected override void OnDisconnect()
    {
        GameLog.LogFormat("[{0}] - Server closed...", Name);
        Close();
        m_StatusCodes.Enqueue(NetStatus.Disconnect);
    }

    private void PollConnectionAttempt()
    {
        if (_dnsLookup is not { IsCompleted: true })
            return;
        try
        {
            if (m_TcpSockect == null)
                Open(_dnsLookup.Result ?? throw new SocketException((int)SocketError.HostNotFound));
            if (m_TcpSockect!.Poll(0, SelectMode.SelectError) || m_TcpSockect.Poll(0, SelectMode.SelectWrite))
                CompleteConnectionAttempt();
            else if (Clock.RealTimeMs - _connectStartedAtMs > ConnectTimeoutMs)
                throw new SocketException((int)SocketError.TimedOut);
        }
        catch (Exception e) when (e is SocketException or ArgumentException)
        {
            GameLog.LogErrorFormat("[{0}] - try Connect server failed...{1}", Name, e.Message);
            AbortConnectionAttempt();
        }
    }

    private void Open(IPAddress address)
    {
        _connectStartedAtMs = Clock.RealTimeMs;
        m_TcpSockect = new Socket(address.AddressFamily, SocketType.Stream, ProtocolType.Tcp) { Blocking = false, NoDelay = true };
        try
        {
            m_TcpSockect.Connect(address, m_NetworkAdress.port);
        }
        catch (SocketException e) when (e.SocketErrorCode is SocketError.WouldBlock or SocketError.InProgress)
        {
            // Not a failure: a non-blocking socket reports this error while it is still connecting.
        }
    }

    private void CompleteConnectionAttempt()
    {
        if (m_TcpSockect!.GetSocketOption(SocketOptionLevel.Socket, SocketOptionName.Error) is not 0)
        {
            GameLog.LogErrorFormat("[{0}] - Connect server failed...", Name);
            AbortConnectionAttempt();
            return;
        }
        m_IsConnecting = false;
        m_IsConnected = true;
        m_StatusCodes.Enqueue(NetStatus.Connected);
        GameLog.LogFormat("[{0}] - connect success...", Name);
    }

    private void AbortConnectionAttempt()
    {
        Close();
        m_StatusCodes.Enqueue(NetStatus.ConnectFailed);
    }

    // Reads only as many bytes as m_HandleBuffer has room for. The remaining bytes stay in the socket until the next update.
    private void Receive()
    {
        while (m_IsConnected && m_HandleBuffer.Size - m_HandleBuffer.m_PosIndex is > 0 and var freeBytes)
        {
            m_ReadBuffer.m_PosIndex = m_TcpSockect!.Receive(m_ReadBuffer.m_Buffer.AsSpan(0, freeBytes), SocketFlags.None, out var error);
            if (error == SocketError.WouldBlock)
                return;
            if (m_ReadBuffer.m_PosIndex > 0)
            {
                OnProcessBuffer(m_ReadBuffer);
                continue;
            }
            if (!_isConnectionLost)
                HandleReceiveError(error);
            _isConnectionLost = true;
            return;
        }
    }

    private void HandleReceiveError(SocketError error)
    {
        if (error == SocketError.Success)
            GameLog.LogFormat("[{0}] - Disconnect...", Name);
        else if (error is SocketError.ConnectionReset or SocketError.ConnectionAborted or SocketError.NotConnected)
            GameLog.LogErrorFormat("[{0}] - Receive message error, Connect disconnect...", Name);
        else
            HandleSocketError(error);
    }

    private void HandleSocketError(SocketError error)
    {
        if (error == SocketError.Success || _isConnectionLost)
            return;
        GameLog.LogErrorFormat("[{0}] - Disconnect... : {1}", Name, error);
        _isConnectionLost = true;
    }

    private void Close()
    {
        m_IsConnected = m_IsConnecting = _isConnectionLost = false;
        m_TcpSockect?.Dispose();
        m_TcpSockect = null;
        _dnsLookup = null;
        _sendQueue.Clear();
        ClearBuffers();
    }
}
