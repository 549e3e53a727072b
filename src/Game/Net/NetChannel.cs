using System.Buffers.Binary;

namespace Frameward.Game.Net;

/// <summary>Splits a received byte stream into frames and passes them to the listeners.</summary>
/// <remarks>Listeners are only called from <see cref="Update"/> and may close the connection.</remarks>
public abstract class NetChannel(int buffSize) : INet, IDispose
{
    protected readonly NetBuffer m_ReadBuffer = new(buffSize);
    protected readonly NetBuffer m_HandleBuffer = new(buffSize);
    protected readonly Queue<NetStatus> m_StatusCodes = new();
    protected NetAddress m_NetworkAdress;
    protected bool m_IsConnected;
    protected bool m_IsConnecting;
    protected bool m_Enable;

    /// <summary>The number of bytes in <see cref="m_HandleBuffer"/> that have already been passed to the listeners.</summary>
    private int _deliveredLength;

    public NetworkStatusDelegate? NetworkStatusEvent;

    /// <summary>Passes received frames to the scripts. Called before <see cref="NetworkReceiveToCS"/>.</summary>
    public NetworkReceiveDelegate? NetworkReceiveEvent;

    public NetworkReceiveDelegate? NetworkReceiveToCS;

    public string Name { get; set; } = "Socket";

    /// <summary>Starts connecting. The result is reported as a status change.</summary>
    public abstract void ConnectToServer(string? host, int port);

    public abstract void ReConnectToServer();

    /// <summary>Closes the connection without reporting a status change.</summary>
    public abstract void Disconnect();

    public abstract void ExitGame();

    /// <summary>Sends a packet that already contains its length prefix.</summary>
    public abstract void Send(byte[] sendBuffer, int size);

    public bool IsConnected() => m_IsConnected;

    /// <summary>Sends a frame, prefixed with its length. Does nothing if the connection is closed.</summary>
    public void Send(byte[]? body)
    {
        if (body is not { Length: > 0 })
        {
            GameLog.LogErrorFormat("[{0}] - send buffer length is 0! ", Name);
            return;
        }
        byte[] frame = new byte[NetBuffer.HeaderSize + body.Length];
        BinaryPrimitives.WriteInt32LittleEndian(frame, body.Length);
        body.CopyTo(frame, NetBuffer.HeaderSize);
        Send(frame, frame.Length);
    }

    /// <summary>Reports the next connection status change, if any, then delivers all complete messages.</summary>
    public virtual void Update()
    {
        if (m_StatusCodes.TryDequeue(out var status))
            NotifyListener(NetworkStatusEvent, status);
        if (m_Enable)
            DeliverCompleteMessages();
    }

    public virtual void KickOut() => Disconnect();

    public virtual void OnPauseBackground() { }

    public virtual void OnResumeBackground() { }

    public void Dispose() => ExitGame();

    protected abstract void OnConnectToServer();

    /// <summary>Called when the other side has closed the connection or an error has occurred.</summary>
    protected abstract void OnDisconnect();

    /// <summary>Appends newly received bytes to <see cref="m_HandleBuffer"/>, which is then split into frames.</summary>
    protected virtual void OnProcessBuffer(NetBuffer readBuffer)
    {
        if (readBuffer.m_PosIndex > m_HandleBuffer.Size - m_HandleBuffer.m_PosIndex)
        {
            DisconnectOnFramingError();
            return;
        }
        readBuffer.m_Buffer.AsSpan(0, readBuffer.m_PosIndex).CopyTo(m_HandleBuffer.m_Buffer.AsSpan(m_HandleBuffer.m_PosIndex));
        m_HandleBuffer.m_PosIndex += readBuffer.m_PosIndex;
    }

    protected void ClearBuffers()
    {
        m_ReadBuffer.Clear();
        m_HandleBuffer.Clear();
        _deliveredLength = 0;
    }

    // A listener may close the connection during this call. Closing the connection clears the buffer, which ends the delivery loop.
    private void DeliverCompleteMessages()
    {
        while (m_HandleBuffer.m_PosIndex - _deliveredLength >= NetBuffer.HeaderSize)
        {
            var pending = m_HandleBuffer.m_Buffer.AsSpan(_deliveredLength..m_HandleBuffer.m_PosIndex);
            int length = BinaryPrimitives.ReadInt32LittleEndian(pending);
            if (length < 0 || length > m_HandleBuffer.Size - NetBuffer.HeaderSize)
            {
                DisconnectOnFramingError();
                return;
            }
            if (length > pending.Length - NetBuffer.HeaderSize)
                break;
            byte[] body = pending.Slice(NetBuffer.HeaderSize, length).ToArray();
            _deliveredLength += NetBuffer.HeaderSize + length;
            NotifyListener(NetworkReceiveEvent, body);
            NotifyListener(NetworkReceiveToCS, body);
        }
        if (_deliveredLength == 0)
            return;
        m_HandleBuffer.m_Buffer.AsSpan(_deliveredLength..m_HandleBuffer.m_PosIndex).CopyTo(m_HandleBuffer.m_Buffer);
        m_HandleBuffer.m_PosIndex -= _deliveredLength;
        _deliveredLength = 0;
    }

    // Closes the connection, because the start of the next frame can no longer be found.
    private void DisconnectOnFramingError()
    {
        GameLog.LogError(Name + " Receive buffer is full...");
        OnDisconnect();
    }

    private void NotifyListener(NetworkStatusDelegate? listener, NetStatus status)
    {
        try
        {
            listener?.Invoke(status);
        }
        catch (Exception e)
        {
            Log.Exception(e, $"[{Name}] - status {status}");
        }
    }

    private void NotifyListener(NetworkReceiveDelegate? listener, byte[] body)
    {
        try
        {
            listener?.Invoke(body);
        }
        catch (Exception e)
        {
            Log.Exception(e, $"[{Name}] - frame");
        }
    }
}

public delegate void NetworkStatusDelegate(NetStatus status);

public delegate void NetworkReceiveDelegate(byte[] body);
