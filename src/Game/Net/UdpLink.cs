namespace Frameward.Game.Net;

public partial class UdpLink : UdpChannel
{
}
