namespace Frameward.Game.Net;

public abstract partial class NetChannel : INet, IDispose
{
}

public delegate void NetworkStatusDelegate(NetStatus status);

public delegate void NetworkReceiveDelegate(byte[] body);
