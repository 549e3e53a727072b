namespace Frameward.Game.Net;

public partial class GameTcpNetwork : Singleton<GameTcpNetwork>
{
}
