namespace Frameward.Game.Net;

public partial class DetectTcpNetwork
{
}
