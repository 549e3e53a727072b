using Google.Protobuf;
using Netprotocol;

namespace Frameward.Game.Net;

/// <summary>Measures the round-trip time to a server over a separate TCP connection.</summary>
public sealed class DetectTcpNetwork
{
    private const int ConnectFailedResult = -1, TimeoutResult = -2, HostNotFoundResult = -400;
    private const float TimeoutSeconds = 5;
    private const int LatencyProbeType = 2;

    private static int _probeCount;

    private NetLink? m_TcpLink;
    private Action<int>? m_DelayDetectCallBack;
    private string m_Ip = "";
    private int m_Port;
    private bool m_IsDnsDetcting;
    private bool m_IsDetcting;
    private Coroutine? _timeout;

    /// <param name="callBack">Receives the round-trip time in ms, or an error code: -1 if the connection is refused, -2 on timeout, -400 if the host name
    /// cannot be resolved.</param>
    public void StartDelayDetect(string ip, int port, Action<int> callBack)
    {
        if (m_IsDetcting)
            return;
        GameLog.Log("start delay detect...");
        (m_Ip, m_Port, m_DelayDetectCallBack) = (ip, port, callBack);
        m_IsDnsDetcting = m_IsDetcting = true;
        _timeout = NetLinkManager.Instance.StartCoroutine(FinishAfterTimeout());
        if (Uri.CheckHostName(ip) != UriHostNameType.Unknown)
        {
            NetLinkManager.Instance.StartCoroutine(ResolveAndConnect());
            return;
        }
        GameLog.LogWarning($"dns err: \"{ip}\" is no host name");
        Finish(HostNotFoundResult);
    }

    public void Send(CSMsgId code, IMessage t) => m_TcpLink?.Send(EnvelopeCodec.ToBytes(code, t));

    private IEnumerator<Wait> FinishAfterTimeout()
    {
        yield return Wait.Seconds(TimeoutSeconds);
        Finish(m_IsDnsDetcting ? HostNotFoundResult : TimeoutResult);
    }

    private IEnumerator<Wait> ResolveAndConnect()
    {
        var lookup = NetAddress.ResolveAsync(m_Ip);
        yield return Wait.For(lookup);
        GameLog.Log("check dns callback...");
        if (lookup.Result == null)
            yield break;
        GameLog.Log("check dns finished: " + lookup.Result);
        if (!m_IsDnsDetcting)
            yield break;
        m_IsDnsDetcting = false;
        GameLog.Log("connect detect network...");
        m_TcpLink = NetLinkManager.Instance.Create("DETECT" + ++_probeCount, NetBuffer.DafultSize);
        m_TcpLink.NetworkReceiveToCS = ReceiveCallBack;
        m_TcpLink.NetworkStatusEvent = StatusCallBack;
        m_TcpLink.ConnectToServer(m_Ip, m_Port);
    }

    private void StatusCallBack(NetStatus status)
    {
        if (status == NetStatus.ConnectFailed)
            Finish(ConnectFailedResult);
        else if (status == NetStatus.Connected)
            Send(CSMsgId.CsDetectNetwork, new DetectNetworkReqNet { DetectType = LatencyProbeType, ReqMs = GameUtil.GetMsTimestamp() });
    }

    private void ReceiveCallBack(byte[] msg)
    {
        if (EnvelopeCodec.TryRead(msg, out int id, out var body) && id == (int)CSMsgId.ScDetectNetwork)
            Finish((int)(GameUtil.GetMsTimestamp() - DetectNetworkRspNet.Parser.ParseFrom(body).ReqMs));
    }

    // Ends the measurement. The callback is called last, because it may throw or start another measurement.
    private void Finish(int result)
    {
        GameLog.Log("end detect result: " + result);
        m_IsDnsDetcting = m_IsDetcting = false;
        _timeout?.Stop();
        NetLinkManager.Instance.Dispose(m_TcpLink);
        m_TcpLink = null;
        var callback = m_DelayDetectCallBack;
        m_DelayDetectCallBack = null;
        callback?.Invoke(result);
    }
}
