using Frameward.App.Tests.Online;
using Netprotocol;

namespace Frameward.App.Tests.Records;

/// <summary>A player's report about the battle that it is in.</summary>
public sealed class FeedbackTests
{
    [Fact]
    public void ReportsGoOutOnlyInABattleAndUntilTheServerHasTakenOne()
    {
        using var party = new Party();
        var client = party.Join();
        client.Do(Report);
        party.Start("Causeway", client);
        client.Do(Report);
        client.Do(Report);
        party.Until(() => client.Ask(() => BattleMain.Instance.Battle!.IsFeedback));
        client.Do(Report);
        party.Steps(5, client);
        Assert.Equal(2, client.Wire.Requests.Count(id => id == CSMsgId.CsFeedbackBattle));
        Assert.Empty(client.Errors);

        static void Report() => BattleHelper.BattleFeedback("stuck", null, null, null);
    }
}
