namespace Frameward.Game.Net;

public partial class NetLink : NetChannel
{
}
