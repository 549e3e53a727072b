using Frameward.Game.Net;

namespace Frameward.VerifyServer;

/// <summary>Dispatches the messages from the replay server, which distributes the jobs.</summary>
public sealed class VerifyNetMsgDispatcher : NetMsgDispatcher<VerifyNetMsgDispatcher>
{
    /// <summary>
    /// If a job cannot be parsed, handles an empty job instead, which reports a failure. Without a reply, both servers would wait for each other.
    /// </summary>
    protected override void OnParseFailed(int msgId)
    {
        if (msgId == (int)CSMsgId.CsVerifyBattle)
            VerifyMain.Instance?.ReqVerifyBattle(new BattleVerifyReqNet());
    }
}
