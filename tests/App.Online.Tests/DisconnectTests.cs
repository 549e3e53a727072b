using Netprotocol;

namespace Frameward.App.Tests.Online;

/// <summary>Runs the full game and drops the connection during a battle.</summary>
public sealed class DisconnectTests
{
    private const int GameQuitTimeoutSeconds = 30;

    private static readonly CSMsgId[] DisconnectTriggerIds =
    [
        CSMsgId.CsEnterBattle, CSMsgId.ScEnterBattle, CSMsgId.CsEnterLevel, CSMsgId.ScEnterLevel, CSMsgId.CsLoadingLevel, CSMsgId.ScLoadingLevel,
        CSMsgId.CsEndLoading, CSMsgId.ScEndLoading, CSMsgId.CsReconnectBattle, CSMsgId.ScReconnectBattle, CSMsgId.CsFinishBattle, CSMsgId.ScFinishBattle,
    ];

    private static string _log = "";

    [Theory]
    [InlineData("Duel", 1, false)]
    [InlineData("Duel", 1, true)]
    [InlineData("DuelDuo", 2, false)]
    [InlineData("DuelDuo", 2, true)]
    public void BattleFinishesAfterRepeatedDisconnects(string setup, int players, bool isDelivered)
    {
        using var session = new TestSession();
        var games = StartGameClients(session, setup, players, isDelivered);
        foreach (var game in games)
            game.Network.DisconnectTriggerIds.UnionWith(DisconnectTriggerIds);
        session.RunUntil(() =>
        {
            foreach (var game in games)
                game.Run(WinBattle);
            return games.All(HasQuit);
        });
        Assert.All(games, game => Assert.Equal((0, "Win"), (game.Network.DisconnectTriggerIds.Count, GetOutcome(game))));
    }

    [Fact]
    public void GameQuitsWhenResultIsNeverConfirmed()
    {
        using var session = new TestSession();
        var game = StartGameClients(session, "Duel", 1, false)[0];
        bool isSilent = false;
        game.Network.ServerMessageFilter = message => (isSilent |= message.Id == (int)CSMsgId.ScFinishBattle) ? null : message;
        session.RunUntil(() =>
        {
            game.Run(WinBattle);
            return isSilent;
        });
        session.RunUntil(() => HasQuit(game), GameQuitTimeoutSeconds);
        Assert.Null(GetOutcome(game));
    }

    /// <summary>Blocks all network traffic except TCP messages from the client. The connections stay open.</summary>
    [Theory]
    [InlineData(8, true)]
    [InlineData(GameQuitTimeoutSeconds, false)]
    public void BattleSurvivesOnlyShortNetworkOutages(int seconds, bool isContinued)
    {
        using var session = new TestSession();
        var games = StartGameClients(session, "CausewayDuo", 2, false);
        session.RunUntil(() => games.All(game => game.Get(IsBattleRunning)));
        var network = games[0].Network;
        BlockNetwork(network);
        long reconnectTime = session.NowMs + 1000 * seconds;
        session.RunUntil(() => session.NowMs >= reconnectTime || HasQuit(games[0]));
        Assert.Equal(isContinued, !HasQuit(games[0]));

        (network.StallNewConnections, network.LossRate, network.ServerMessageFilter) = (false, 0, message => message);
        session.RunSteps(100, isContinued ? games : games[1..]);
        Assert.Null(session.Battle.Checksums.FirstMismatchedStep);
    }

    /// <summary>If only UDP fails, both players finish loading. The battle then starts without the player whose messages do not arrive.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void GameQuitsWhenNetworkFailsBeforeBattle(bool onlyUdp)
    {
        using var session = new TestSession();
        var games = StartGameClients(session, "CausewayDuo", 2, false);
        games[0].Network.LossRate = 1;
        session.RunUntil(() => games[0].Network.ClientMessageIds.Contains(CSMsgId.CsLoadingLevel));
        if (!onlyUdp)
            BlockNetwork(games[0].Network);
        session.RunUntil(() => HasQuit(games[0]) && (!onlyUdp || games[1].Get(IsBattleRunning)), GameQuitTimeoutSeconds);
    }

    /// <summary>The server sends no frames during a pause, so the client must not wait for one after a reconnect.</summary>
    [Fact]
    public void PlayerCanReconnectRepeatedlyWhileServerPausesBattle()
    {
        using var session = new TestSession();
        var games = StartGameClients(session, "CausewayDuo", 2, false);
        session.RunUntil(() => games.All(game => game.Get(IsBattleRunning)));
        session.Battle.AddServerCommand(new BattlePauseFrame { IsPaused = true }.ToPackage(0, 0));
        session.RunUntil(() => !games.Any(game => game.Get(IsBattleRunning)));
        for (int i = 0; i < 3; i++)
        {
            games[0].Network.CloseBattleConnection();
            long later = session.NowMs + 6000;
            session.RunUntil(() => session.NowMs >= later);
        }
        session.Battle.AddServerCommand(new BattlePauseFrame().ToPackage(0, 0));
        session.RunSteps(100, games);
        Assert.Null(session.Battle.Checksums.FirstMismatchedStep);
    }

    /// <summary>Another player can take the seat of a player who was lost during loading.</summary>
    [Fact]
    public void PlayerWaitsForReplacementOfPlayerLostDuringLoading()
    {
        using var session = new TestSession();
        var games = StartGameClients(session, "CausewayDuo", 2, false);
        session.RunUntil(() => games[0].Network.ClientMessageIds.Contains(CSMsgId.CsLoadingLevel));
        games[0].Network.StallConnections();
        BlockNetwork(games[0].Network);
        session.RunUntil(() => HasQuit(games[0]), GameQuitTimeoutSeconds);
        long later = session.NowMs + 30_000;
        session.RunUntil(() => session.NowMs >= later);
        Assert.Equal("Waiting for the other players…", games[1].Get(() => World.Find("UI/UIRoot/Loading/State")?.Get<Label>()!.Text));
        var replacement = session.StartFullGame("CausewayDuo");
        session.RunUntil(() => games[1].Get(IsBattleRunning) && replacement.Get(IsBattleRunning));
    }

    [Theory]
    [InlineData(0, false)]
    [InlineData(100, true)]
    [InlineData(4800, true)]
    public void WaitingPlayerIsMatchedAfterReconnect(int wait, bool changesAddress)
    {
        using var session = new TestSession();
        var first = session.StartFullGame("DuelDuo");
        session.RunUntil(() => first.Network.ClientMessageIds.Contains(CSMsgId.CsEnterLevel));
        long disconnectTime = session.NowMs + wait;
        session.RunUntil(() => session.NowMs >= disconnectTime);
        if (changesAddress)
            first.Network.StallConnections();
        else
            first.Network.CloseBattleConnection();
        long later = session.NowMs + 15_000;
        session.RunUntil(() => session.NowMs >= later);
        var second = session.StartFullGame("DuelDuo");
        session.RunUntil(() => first.Get(IsBattleRunning) && second.Get(IsBattleRunning));
    }

    [Theory]
    [InlineData("Nowhere", CSMsgId.CsNone, "has refused")]
    [InlineData("Duel", CSMsgId.ScEnterBattle, "does not answer")]
    [InlineData("Duel", CSMsgId.ScEnterLevel, "connection to the battle was lost")]
    public void FailedBattleEntryLogsReason(string setup, CSMsgId lostMessage, string expectedText)
    {
        using var session = new TestSession();
        var game = session.StartFullGame(setup);
        game.Run(() =>
        {
            _log = "";
            Log.Received += line => _log += line.Text;
        });
        game.Network.ServerMessageFilter = message => message.Id == (int)lostMessage ? null : message;
        session.RunUntil(() => HasQuit(game), GameQuitTimeoutSeconds);
        Assert.Contains(expectedText, game.Get(() => _log));
    }

    [Theory]
    [InlineData("Causeway", 1)]
    [InlineData("CausewayDuo", 2)]
    public void ItemsCanBeUsedAfterClientIpChange(string setup, int players)
    {
        using var session = new TestSession();
        var games = StartGameClients(session, setup, players, false);
        session.RunUntil(() => games.All(game => game.Get(IsBattleRunning)));
        int itemCount = games[0].Get(() => HealingItemCount);
        games[0].Network.StallConnections();
        session.RunUntil(() =>
        {
            games[0].Run(() =>
            {
                BattleManager.Instance.ActorMove(new Vec2(1, 0)); // towards the monsters, because tea can only be drunk after a loss of HP
                BattleManager.Instance.UseItemOfType(BATTLEITEM_MAINTYPE.Medicine);
            });
            return games[0].Get(() => HealingItemCount) < itemCount;
        }, GameQuitTimeoutSeconds);
    }

    [Fact]
    public void ItemsCanBeUsedAfterGameServerReconnect()
    {
        using var session = new TestSession();
        var game = session.StartFullGameAndWaitForBattle("Causeway");
        game.Network.RefuseConnections = true;
        game.Network.CloseGameConnection();
        long reconnectTime = session.NowMs + 15_000;
        session.RunUntil(() => session.NowMs >= reconnectTime);
        int itemCount = game.Get(() => HealingItemCount);
        game.Network.RefuseConnections = false;
        session.RunUntil(() =>
        {
            game.Run(() => BattleManager.Instance.UseItemOfType(BATTLEITEM_MAINTYPE.Medicine));
            return game.Get(() => HealingItemCount) < itemCount;
        });
    }

    /// <summary>
    /// Runs the same battle twice for each network message. One run disconnects just before the message is delivered, the other just after. Takes several
    /// minutes.
    /// </summary>
    [Theory(Explicit = true)]
    [InlineData("Duel", 1)]
    [InlineData("DuelDuo", 2)]
    public void BattleFinishesAfterDisconnectAtAnyMessage(string setup, int players)
    {
        int limit = 600;
        var uninterrupted = Fight(0, false);
        limit = uninterrupted.Seconds + GameQuitTimeoutSeconds;
        for (int message = 1; message <= uninterrupted.Messages; message++)
        {
            Fight(message, false);
            Fight(message, true);
        }

        (int Messages, int Seconds) Fight(int message, bool isDelivered)
        {
            using var session = new TestSession();
            var games = StartGameClients(session, setup, players, isDelivered);
            games[^1].Network.DisconnectAtMessageNumber = message;
            session.RunUntil(() => games.All(HasQuit), limit, $"the end of {setup} after a disconnect at message {message} (delivered: {isDelivered})");
            Assert.All(games, game => Assert.NotNull(GetOutcome(game)));
            Assert.Null(session.Server.Battles.SingleOrDefault()?.Checksums.FirstMismatchedStep);
            return (games[^1].Network.MessageCount, (int)(session.NowMs / 1000));
        }
    }

    private static Client[] StartGameClients(TestSession session, string setup, int players, bool isDelivered)
    {
        Client[] games = [.. Enumerable.Range(0, players).Select(_ => session.StartFullGame(setup))];
        foreach (var game in games)
            game.Network.DeliverMessageBeforeDisconnect = isDelivered;
        return games;
    }

    private static int HealingItemCount => BattleMain.Instance.BattleScene!.MainActor!.GetItem(BATTLEITEM_MAINTYPE.Medicine)!.Count;

    private static void BlockNetwork(NetworkProxy network) =>
        (network.StallNewConnections, network.LossRate, network.ServerMessageFilter) = (true, 1, _ => null);

    private static bool IsBattleRunning() => BattleMain.Instance.Battle?.GetBattleFlow() == BATTLE_FLOW_TYPE.Battle;

    private static bool HasQuit(Client game) => game.Get(() => Application.IsQuitting);

    private static string? GetOutcome(Client game) => game.Get(() => HeadlessGame.BattleOutcome);

    private static void WinBattle()
    {
        if (IsBattleRunning())
            BattleManager.Instance.ReqWinBattle();
    }
}
