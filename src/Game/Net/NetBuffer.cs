namespace Frameward.Game.Net;

public partial class NetBuffer
{
}
