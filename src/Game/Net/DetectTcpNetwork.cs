namespace Frameward.Game.Net;

public partial class DetectTcpNetwork
{
    /// <summary>Measures the way to a server; the answer is in milliseconds, or negative.</summary>
    public void StartDelayDetect(string ip, int port, Action<int> callBack) => callBack(-1);
}
