namespace Frameward.Game.Net;

/// <summary>A connection that sends and receives complete messages over UDP.</summary>
public abstract class UdpChannel
{
    public string Name = "Udp";
    public Action<ReadOnlySpan<byte>>? receiveAction;

    protected string? connectHost;
    protected int connectPort;
    protected Action<UdpStatus>? optionAction;

    public void ConnectToServer(string? host, int port, Action<UdpStatus>? action)
    {
        (connectHost, connectPort, optionAction) = (host, port, action);
        OnConnect();
    }

    public void ReConnectToServer() => OnConnect();
    public void Send(ReadOnlySpan<byte> data) => OnSend(data);
    public void InitKcp(uint conv, ulong uid) => OnInitKcp(conv, uid);
    public void Update() => OnUpdate();
    public void Close() => OnClose();

    protected abstract void OnConnect();
    protected abstract void OnSend(ReadOnlySpan<byte> data);
    protected abstract void OnInitKcp(uint conv, ulong uid);
    protected abstract void OnUpdate();
    protected abstract void OnClose();
}

public enum UdpStatus
{
    None = 0,
    Connected = 1,
    ConnectFailed = 2,
    Disconnect = 3,
}
