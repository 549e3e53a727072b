namespace Frameward.Game.Net;

public partial class BattleUdpNetwork : Singleton<BattleUdpNetwork>
{
}
