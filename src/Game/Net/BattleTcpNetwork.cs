namespace Frameward.Game.Net;

public partial class BattleTcpNetwork : Singleton<BattleTcpNetwork>
{
}
