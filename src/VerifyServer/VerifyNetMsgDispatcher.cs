using Frameward.Game.Net;

namespace Frameward.VerifyServer;

/// <summary>Dispatches the messages from the replay server.</summary>
public sealed class VerifyNetMsgDispatcher : NetMsgDispatcher<VerifyNetMsgDispatcher>
{
    /// <summary>If a job cannot be parsed, runs an empty job, which always fails, so that the replay server still receives a reply.</summary>
    protected override void OnParseFailed(int msgId)
    {
        if (msgId == (int)CSMsgId.CsVerifyBattle)
            VerifyMain.Instance?.ReqVerifyBattle(new BattleVerifyReqNet());
    }
}
