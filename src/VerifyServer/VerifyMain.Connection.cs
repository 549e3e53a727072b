/*
 * Two countdowns, advanced by UpdateConnectionTimers, keep the server supplied with jobs. A failed
 * or lost connection starts the first, which connects again after 5 seconds. A successful
 * connection requests a job and starts the second, which repeats the request every 30 seconds
 * until ReqVerifyBattle receives a job and clears isReqJobAgain.
 */
namespace Frameward.VerifyServer;

// Connects to the replay server and requests verification jobs from it.
public sealed partial class VerifyMain
{
    // In seconds
    private const float reconnectTimeout = 5;
    private const float reqJobInterval = 30;

    private bool isReconnectReplay;
    private float reconnectLeftTime;
    private bool isReqJobAgain;
    private float reqJobLeftTime;

    /// <summary>The id that the replay server assigned to this server, or 0 before registration.</summary>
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
        // A connection restored during a job or the pause after it sends no request here;
        // NextVerify sends it once the pause ends.
        if (isVerifying || isPreparing || IsLocalMode)
            return;
        NetLogicVerify.Instance.C2S_RegisterVerify();
        (isReqJobAgain, reqJobLeftTime) = (true, reqJobInterval);
    }

    private void UpdateConnectionTimers(float seconds)
    {
        if (isReconnectReplay && (reconnectLeftTime -= seconds) <= 0)
        {
            // Cleared before connecting, so that a failure reported during the call can start the
            // countdown again.
            isReconnectReplay = false;
            ConnectReplayServer();
        }
        // The countdown stands still while a job runs, because the subtraction is then not
        // evaluated.
        if (isReqJobAgain && !isVerifying && (reqJobLeftTime -= seconds) <= 0)
        {
            // Must precede the request, which sets the flag again; the reverse order would end the
            // repetition.
            isReqJobAgain = false;
            ReqVerifyJobToReplay();
        }
    }
}
