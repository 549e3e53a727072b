namespace Frameward.Game.Net;

public partial struct NetAddress
{
}
