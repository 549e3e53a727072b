using Frameward.Game.Net;

namespace Frameward.VerifyServer;

/// <summary>Dispatches the messages that the verification server receives from the replay server, such as requests to verify a battle.</summary>
public sealed class VerifyNetMsgDispatcher : NetMsgDispatcher<VerifyNetMsgDispatcher>
{
    /// <summary>
    /// If a job cannot be parsed, processes an empty job instead, so that a failure is reported. Without a reply, the two servers would deadlock, each waiting
    /// for the other.
    /// </summary>
    protected override void OnParseFailed(int msgId)
    {
        if (msgId == (int)CSMsgId.CsVerifyBattle)
            VerifyMain.Instance?.ReqVerifyBattle(new BattleVerifyReqNet());
    }
}
