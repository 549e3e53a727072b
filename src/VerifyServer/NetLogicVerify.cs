/*
 * Passes messages between the replay server and VerifyMain: registrations and results go out
 * through VerifyTcpNetwork, while replies and jobs arrive at the handlers that Init registers.
 * Registering also serves as the request for a job, so VerifyMain repeats it while it waits for
 * work.
 */
using Frameward.Game.Net;

namespace Frameward.VerifyServer;

/// <summary>Communicates with the replay server, which distributes the verification jobs.</summary>
public sealed class NetLogicVerify : Singleton<NetLogicVerify>
{
    private bool isInit;

    public void Init()
    {
        // Later calls stop here, so the handlers of this instance are registered only once,
        // although their order relative to connecting matters: StartVerifyServer calls this first.
        if (isInit)
            return;
        isInit = true;
        foreach (var (code, handler) in ReflectionFunction.CreateHandlers(this))
            VerifyNetMsgDispatcher.Instance.RegisterMessage(code, handler);
    }

    /// <summary>Registers this server with the replay server and requests a job.</summary>
    public void C2S_RegisterVerify() => VerifyTcpNetwork.Instance.Send(CSMsgId.CsRegisterVerify,
        new RegisterVerifyReqNet { Secret = AppConfig.Instance!.serverKey ?? "", Id = VerifyMain.Instance!.Uid });

    [Message(CSMsgId.ScRegisterVerify, typeof(RegisterVerifyRspNet))]
    public void S2C_RegisterVerify(RegisterVerifyRspNet msg)
    {
        if (msg.RetCode != 0)
        {
            VerifyMain.QuitWithError("register replay failed! retCode: " + msg.RetCode);
            return;
        }
        // The next registration sends the id stored here, and results carry it as VerifyId.
        Log.Info($"register replay server success... replayServerId: {msg.ReplayServerId} uid: {msg.Id}");
        (VerifyMain.Instance!.Uid, VerifyMain.Instance.ReplayServerId) = (msg.Id, msg.ReplayServerId);
    }

    /// <summary>
    /// Handles an incoming job despite its prefix; a busy server answers with the Busy status.
    /// </summary>
    [Message(CSMsgId.CsVerifyBattle, typeof(BattleVerifyReqNet))]
    public void C2S_ReqBattleVerify(BattleVerifyReqNet msg) => VerifyMain.Instance!.ReqVerifyBattle(msg);

    public void SendVerifyResult(BattleVerifyRspNet msg) => VerifyTcpNetwork.Instance.Send(CSMsgId.ScVerifyBattle, msg);
}
