using Frameward.Game.Net;

namespace Frameward.VerifyServer;

/// <summary>The handlers of the link to the replay server.</summary>
public sealed class VerifyNetMsgDispatcher : NetMsgDispatcher<VerifyNetMsgDispatcher>
{
    /// <summary>A job that cannot be read fails like an empty one. Dropped in silence, it would leave both sides waiting.</summary>
    protected override void OnParseFailed(int msgId)
    {
        if (msgId == (int)CSMsgId.CsVerifyBattle)
            VerifyMain.Instance?.ReqVerifyBattle(new BattleVerifyReqNet());
    }
}
