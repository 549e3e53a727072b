namespace Frameward.Game.Net;

public partial interface INet
{
}

public enum NetStatus
{
    None = 0,
    BeginConnect = 1,
    Connected = 2,
    ConnectFailed = 3,
    Disconnect = 4,
    TimeOut = 5,
}
