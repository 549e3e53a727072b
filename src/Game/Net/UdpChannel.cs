namespace Frameward.Game.Net;

public abstract partial class UdpChannel
{
}

public enum UdpStatus
{
    None = 0,
    Connected = 1,
    ConnectFailed = 2,
    Disconnect = 3,
}
