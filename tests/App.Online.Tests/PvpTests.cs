using Netprotocol;

namespace Frameward.App.Tests.Online;

/// <summary>Tests PvP battles between two players over an unreliable network. All heroes fight automatically.</summary>
public sealed class PvpTests
{
    [Theory]
    [InlineData("DuelDuo", 2001, 1)]
    [InlineData("TeamDuo", 2002, 3)]
    [InlineData("TavernDuo", 2003, 3)]
    public void OpponentsStayInSyncAndGetOppositeResults(string setup, int level, int rivalSeat)
    {
        using var session = new TestSession();
        Client[] clients = [session.ConnectClient(), session.ConnectClient()];
        clients[1].TicksPerFrame = 2;
        foreach (var client in clients)
        {
            (client.Network.LossRate, client.Network.JitterMs) = (0.1, 80);
        }
        session.EnterBattle(setup, level, clients);
        session.RunUntil(() => clients.All(client => client.Get(() => BattleMain.Instance.Battle?.m_BattleLevel != null)));
        foreach (var client in clients)
            client.Run(() => BattleMain.Instance.LevelData!.LevelLimitTime = 8000); // ends each round early
        var battle = session.Battle;

        session.RunUntil(() =>
        {
            if (session.NowMs % 500 == 0)
                foreach (var client in clients)
                    client.Run(EnableAutoFightAndCastVote);
            return battle.Results.Count == 2;
        }, seconds: 120);

        Assert.Equal([FinishType.Win, FinishType.Failure],
            new[] { 0, rivalSeat }.Select(seat => battle.Results[seat].FinishType).OrderBy(end => end != FinishType.Win));
        Assert.Null(battle.Checksums.FirstMismatchedStep);
        Assert.InRange(battle.Checksums.ComparisonCount, 200, int.MaxValue);
        Assert.Empty(clients.SelectMany(client => client.Errors));
    }

    private static void EnableAutoFightAndCastVote()
    {
        var manager = BattleManager.Instance;
        if (BattleMain.Instance.Battle?.GetBattleFlow() != BATTLE_FLOW_TYPE.Battle)
            return;
        manager.SetAutoFight(true);
        if (manager.Is3v3Level() && !manager.GetSelfInBattle())
            manager.GroupPvpSupport();
    }
}
