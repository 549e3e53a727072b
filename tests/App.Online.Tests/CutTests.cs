using Netprotocol;

namespace Frameward.App.Tests.Online;

/// <summary>Whole games with their scripts, whose links break at one message after the other.</summary>
public sealed class CutTests
{
    private static readonly CSMsgId[] Messages =
    [
        CSMsgId.CsEnterBattle, CSMsgId.ScEnterBattle, CSMsgId.CsEnterLevel, CSMsgId.ScEnterLevel, CSMsgId.CsLoadingLevel, CSMsgId.ScLoadingLevel,
        CSMsgId.CsEndLoading, CSMsgId.ScEndLoading, CSMsgId.CsReconnectBattle, CSMsgId.ScReconnectBattle, CSMsgId.CsFinishBattle, CSMsgId.ScFinishBattle,
    ];

    [Theory]
    [InlineData("Duel", false)]
    [InlineData("Duel", true)]
    [InlineData("DuelDuo", false)]
    [InlineData("DuelDuo", true)]
    public void ABattleHasItsResultThoughEachMessageTakesTheLinksWithItOnce(string setup, bool arrives)
    {
        using var party = new Party();
        Client[] players = [party.Launch(setup), .. setup == "DuelDuo" ? [party.Launch(setup)] : Array.Empty<Client>()];
        foreach (var player in players)
        {
            player.Wire.Breaks.UnionWith(Messages);
            player.Wire.BreaksAfterwards = arrives;
        }
        party.Until(() =>
        {
            foreach (var player in players)
                player.Do(Win);
            return players.All(player => player.Ask(() => Application.Quitting));
        });
        Assert.All(players, player => Assert.Equal((0, "Win"), (player.Wire.Breaks.Count, player.Ask(() => ClientStart.Outcome))));
    }

    private static void Win()
    {
        if (BattleMain.Instance.Battle?.GetBattleFlow() == BATTLE_FLOW_TYPE.Battle)
            BattleManager.Instance.ReqWinBattle();
    }
}
