namespace Frameward.VerifyServer;

// The link to the replay server: made again whenever it is lost, and asked for work whenever there is none.
public sealed partial class VerifyMain
{
    // Seconds
    private const float reconnectTimeout = 5;
    private const float reqJobInterval = 30;

    private bool isReconnectReplay;
    private float reconnectLeftTime;
    private bool isReqJobAgain;
    private float reqJobLeftTime;

    /// <summary>What the replay server calls this verifier; 0 before it has registered.</summary>
    public long Uid { get; internal set; }

    public int ReplayServerId { get; internal set; }

    private void StartVerifyServer()
    {
        Log.Info("start verify server...");
        NetLogicVerify.Instance.Init();
        ConnectReplayServer();
    }

    private void ConnectReplayServer()
    {
        Log.Info("start connect replay server...");
        VerifyTcpNetwork.Instance.Init();
        VerifyTcpNetwork.Instance.Connect(Config.replayServerIp, Config.replayServerPort, OnConnectedServer, OnConnectFailed, OnDisconnected);
    }

    private void OnConnectedServer()
    {
        Log.Info("connect replay server success...");
        ReqVerifyJobToReplay();
    }

    private void OnConnectFailed()
    {
        Log.Error("connect replay server failed...");
        TryReconnect();
    }

    private void OnDisconnected()
    {
        Log.Error("disconnect replay server...");
        TryReconnect();
    }

    private void TryReconnect()
    {
        VerifyTcpNetwork.Instance.Dispose();
        (isReconnectReplay, reconnectLeftTime) = (true, reconnectTimeout);
    }

    private void ReqVerifyJobToReplay()
    {
        if (isVerifying || isPreparing || IsLocalMode)
            return;
        NetLogicVerify.Instance.C2S_RegisterVerify();
        (isReqJobAgain, reqJobLeftTime) = (true, reqJobInterval);
    }

    private void UpdateConnectionTimers(float seconds)
    {
        if (isReconnectReplay && (reconnectLeftTime -= seconds) <= 0)
        {
            isReconnectReplay = false;
            ConnectReplayServer();
        }
        if (isReqJobAgain && !isVerifying && (reqJobLeftTime -= seconds) <= 0)
        {
            isReqJobAgain = false;
            ReqVerifyJobToReplay();
        }
    }
}
