namespace Frameward.Game.Net;

public partial class UdpManager : MonoSingleton<UdpManager>
{
}
