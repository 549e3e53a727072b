using Frameward.App.Tests.Online;
using Netprotocol;

namespace Frameward.App.Tests.Records;

/// <summary>Tests the feedback reports that players send during a battle.</summary>
public sealed class FeedbackTests
{
    [Fact]
    public void FeedbackIsSentOnlyInBattleAndOnlyUntilAccepted()
    {
        using var session = new TestSession();
        var client = session.ConnectClient();
        client.Run(SendFeedback);
        session.StartBattle("Causeway", client);
        client.Run(SendFeedback);
        client.Run(SendFeedback);
        session.RunUntil(() => client.Get(() => BattleMain.Instance.Battle!.IsFeedback));
        client.Run(SendFeedback);
        session.RunSteps(5, client);
        Assert.Equal(2, client.Network.ClientMessageIds.Count(id => id == CSMsgId.CsFeedbackBattle));
        Assert.Empty(client.Errors);

        static void SendFeedback() => BattleHelper.BattleFeedback("stuck", null, null, null);
    }
}
