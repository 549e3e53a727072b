namespace Frameward.Game.Net;

public partial class NetLinkManager : MonoSingleton<NetLinkManager>
{
}
