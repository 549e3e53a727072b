using System.Buffers.Binary;

namespace Frameward.Game.Net;

/// <summary>Cuts a stream of bytes into frames, each behind its length, and tells its listeners of them and of the state of the link.</summary>
/// <remarks>Everything happens in <see cref="Update"/>, on the main thread. A listener may close the link or connect it again.</remarks>
public abstract class NetChannel(int buffSize) : INet, IDispose
{
    protected readonly NetBuffer m_ReadBuffer = new(buffSize);
    protected readonly NetBuffer m_HandleBuffer = new(buffSize);
    protected readonly Queue<NetStatus> m_StatusCodes = new();
    protected NetAddress m_NetworkAdress;
    protected bool m_IsConnected;
    protected bool m_IsConnecting;
    protected bool m_Enable;

    /// <summary>How many bytes of the handle buffer the listeners have got.</summary>
    private int _deliveredLength;

    public NetworkStatusDelegate? NetworkStatusEvent;

    /// <summary>The listener of the scripts; it hears each frame first.</summary>
    public NetworkReceiveDelegate? NetworkReceiveEvent;

    public NetworkReceiveDelegate? NetworkReceiveToCS;

    public string Name { get; set; } = "Socket";

    /// <summary>Begins to connect; the outcome arrives as a status.</summary>
    public abstract void ConnectToServer(string? host, int port);

    public abstract void ReConnectToServer();

    /// <summary>Closes the link from this side, without a status.</summary>
    public abstract void Disconnect();

    public abstract void ExitGame();

    /// <summary>Writes bytes that are framed already.</summary>
    public abstract void Send(byte[] sendBuffer, int size);

    public bool IsConnected() => m_IsConnected;

    /// <summary>Sends one frame. Without a connection it vanishes.</summary>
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

    /// <summary>Delivers at most one status, then every whole frame.</summary>
    public virtual void Update()
    {
        if (m_StatusCodes.TryDequeue(out var status))
            NotifyListener(NetworkStatusEvent, status);
        if (m_Enable)
            DeliverFrames();
    }

    public virtual void KickOut() => Disconnect();

    public virtual void OnPauseBackground() { }

    public virtual void OnResumeBackground() { }

    public void Dispose() => ExitGame();

    protected abstract void OnConnectToServer();

    /// <summary>The other side has closed the link, or it broke.</summary>
    protected abstract void OnDisconnect();

    /// <summary>Puts what was read behind what waits.</summary>
    protected virtual void OnProcessBuffer(NetBuffer readBuffer)
    {
        if (readBuffer.m_PosIndex > m_HandleBuffer.Size - m_HandleBuffer.m_PosIndex)
        {
            DisconnectOnOverflow();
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

    // A listener that closes the link empties the buffer, which ends the loop.
    private void DeliverFrames()
    {
        while (m_HandleBuffer.m_PosIndex - _deliveredLength >= NetBuffer.HeaderSize)
        {
            var pending = m_HandleBuffer.m_Buffer.AsSpan(_deliveredLength..m_HandleBuffer.m_PosIndex);
            int length = BinaryPrimitives.ReadInt32LittleEndian(pending);
            if (length < 0 || length > m_HandleBuffer.Size - NetBuffer.HeaderSize)
            {
                DisconnectOnOverflow();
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

    // Once bytes are left out, nobody knows where the next frame begins.
    private void DisconnectOnOverflow()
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
