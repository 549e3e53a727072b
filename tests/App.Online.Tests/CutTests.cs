using Netprotocol;

namespace Frameward.App.Tests.Online;

/// <summary>Whole games with their scripts, whose links break or fall silent in the middle of a battle.</summary>
public sealed class CutTests
{
    private const int SecondsToEnd = 30;

    private static readonly CSMsgId[] Kinds =
    [
        CSMsgId.CsEnterBattle, CSMsgId.ScEnterBattle, CSMsgId.CsEnterLevel, CSMsgId.ScEnterLevel, CSMsgId.CsLoadingLevel, CSMsgId.ScLoadingLevel,
        CSMsgId.CsEndLoading, CSMsgId.ScEndLoading, CSMsgId.CsReconnectBattle, CSMsgId.ScReconnectBattle, CSMsgId.CsFinishBattle, CSMsgId.ScFinishBattle,
    ];

    private static string _said = "";

    [Theory]
    [InlineData("Duel", 1, false)]
    [InlineData("Duel", 1, true)]
    [InlineData("DuelDuo", 2, false)]
    [InlineData("DuelDuo", 2, true)]
    public void ABattleHasItsResultThoughEachKindOfMessageBreaksTheLinksOnce(string setup, int players, bool arrives)
    {
        using var party = new Party();
        var games = Launch(party, setup, players, arrives);
        foreach (var game in games)
            game.Wire.Breaks.UnionWith(Kinds);
        party.Until(() =>
        {
            foreach (var game in games)
                game.Do(Win);
            return games.All(HasEnded);
        });
        Assert.All(games, game => Assert.Equal((0, "Win"), (game.Wire.Breaks.Count, Outcome(game))));
    }

    [Fact]
    public void WhoseResultIsNeverAnsweredIsToldAndCanLeave()
    {
        using var party = new Party();
        var game = Launch(party, "Duel", 1, false)[0];
        bool isSilent = false;
        game.Wire.Tamper = message => (isSilent |= message.Id == (int)CSMsgId.ScFinishBattle) ? null : message;
        party.Until(() =>
        {
            game.Do(Win);
            return isSilent;
        });
        party.Until(() => HasEnded(game), SecondsToEnd);
        Assert.Null(Outcome(game));
    }

    /// <summary>A silent network closes no link.</summary>
    [Theory]
    [InlineData(8, true)]
    [InlineData(SecondsToEnd, false)]
    public void AFightOutlivesAShortSilenceAndWhoseNetworkStaysSilentIsTold(int seconds, bool goesOn)
    {
        using var party = new Party();
        var games = Launch(party, "CausewayDuo", 2, false);
        party.Until(() => games.All(game => game.Ask(IsFighting)));
        var wire = games[0].Wire;
        Silence(wire);
        long back = party.NowMs + 1000 * seconds;
        party.Until(() => party.NowMs >= back || HasEnded(games[0]));
        Assert.Equal(goesOn, !HasEnded(games[0]));

        (wire.HoldsNewLinks, wire.Loss, wire.Tamper) = (false, 0, message => message);
        party.Steps(100, goesOn ? games : games[1..]);
        Assert.Null(party.Battle.Checksums.FirstDifference);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void WhoseNetworkIsSilentBeforeTheFightIsTold(bool onlyUdp)
    {
        using var party = new Party();
        var games = Launch(party, "DuelDuo", 2, false);
        games[0].Wire.Loss = 1;
        party.Until(() => games[0].Wire.Requests.Contains(CSMsgId.CsLoadingLevel));
        if (!onlyUdp)
            Silence(games[0].Wire);
        party.Until(() => HasEnded(games[0]) && (!onlyUdp || HasEnded(games[1]) || games[1].Ask(IsFighting)), SecondsToEnd);
    }

    [Theory]
    [InlineData(0, false)]
    [InlineData(100, true)]
    [InlineData(4800, true)]
    public void WhoWaitsForAPartnerStillMeetsHimAfterACutOrAChangeOfAddress(int wait, bool silently)
    {
        using var party = new Party();
        var first = party.Launch("DuelDuo");
        party.Until(() => first.Wire.Requests.Contains(CSMsgId.CsEnterLevel));
        long cut = party.NowMs + wait;
        party.Until(() => party.NowMs >= cut);
        if (silently)
            first.Wire.ForsakeLinks();
        else
            first.Wire.CutBattleLink();
        long later = party.NowMs + 15_000;
        party.Until(() => party.NowMs >= later);
        var second = party.Launch("DuelDuo");
        party.Until(() => first.Ask(IsFighting) && second.Ask(IsFighting));
    }

    [Theory]
    [InlineData("Nowhere", CSMsgId.CsNone, "has refused it")]
    [InlineData("Duel", CSMsgId.ScEnterBattle, "does not answer")]
    [InlineData("Duel", CSMsgId.ScEnterLevel, "connection to the battle was lost")]
    public void WhoCannotEnterIsToldWhy(string setup, CSMsgId lostAnswer, string words)
    {
        using var party = new Party();
        var game = party.Launch(setup);
        game.Do(() =>
        {
            _said = "";
            Log.Received += line => _said += line.Text;
        });
        game.Wire.Tamper = message => message.Id == (int)lostAnswer ? null : message;
        party.Until(() => HasEnded(game), SecondsToEnd);
        Assert.Contains(words, game.Ask(() => _said));
    }

    [Theory]
    [InlineData("Causeway", 1)]
    [InlineData("CausewayDuo", 2)]
    public void ItemsCanBeUsedAgainAfterAChangeOfAddress(string setup, int players)
    {
        using var party = new Party();
        var games = Launch(party, setup, players, false);
        party.Until(() => games.All(game => game.Ask(IsFighting)));
        int tea = games[0].Ask(() => Tea);
        games[0].Wire.ForsakeLinks();
        party.Until(() =>
        {
            games[0].Do(() => BattleManager.Instance.UseItem(BATTLEITEM_MAINTYPE.Medicine));
            return games[0].Ask(() => Tea) < tea;
        }, SecondsToEnd);
    }

    [Fact]
    public void ItemsCanBeUsedAgainHoweverLateTheGameLinkComesBack()
    {
        using var party = new Party();
        var game = party.Play("Causeway");
        game.Wire.RefusesLinks = true;
        game.Wire.CutGameLink();
        long back = party.NowMs + 15_000;
        party.Until(() => party.NowMs >= back);
        int tea = game.Ask(() => Tea);
        game.Wire.RefusesLinks = false;
        party.Until(() =>
        {
            game.Do(() => BattleManager.Instance.UseItem(BATTLEITEM_MAINTYPE.Medicine));
            return game.Ask(() => Tea) < tea;
        });
    }

    /// <summary>Fights to the end as often as a battle has messages, which takes minutes.</summary>
    [Theory(Explicit = true)]
    [InlineData("Duel", 1)]
    [InlineData("DuelDuo", 2)]
    public void ABattleHasItsResultWhicheverMessageBreaksTheLinks(string setup, int players)
    {
        int limit = 600;
        var whole = Fight(0, false);
        limit = whole.Seconds + SecondsToEnd;
        for (int message = 1; message <= whole.Messages; message++)
        {
            Fight(message, false);
            Fight(message, true);
        }

        (int Messages, int Seconds) Fight(int message, bool arrives)
        {
            using var party = new Party();
            var games = Launch(party, setup, players, arrives);
            games[^1].Wire.BreaksAt = message;
            party.Until(() => games.All(HasEnded), limit, $"{setup} ends, cut at message {message}, {arrives}");
            Assert.All(games, game => Assert.NotNull(Outcome(game)));
            Assert.Null(party.Server.Battles.SingleOrDefault()?.Checksums.FirstDifference);
            return (games[^1].Wire.Messages, (int)(party.NowMs / 1000));
        }
    }

    private static Client[] Launch(Party party, string setup, int players, bool arrives)
    {
        Client[] games = [.. Enumerable.Range(0, players).Select(_ => party.Launch(setup))];
        foreach (var game in games)
            game.Wire.BreaksAfterwards = arrives;
        return games;
    }

    private static int Tea => BattleMain.Instance.BattleScene!.MainActor!.GetItem(BATTLEITEM_MAINTYPE.Medicine)!.Count;

    private static void Silence(Wire wire) => (wire.HoldsNewLinks, wire.Loss, wire.Tamper) = (true, 1, _ => null);

    private static bool IsFighting() => BattleMain.Instance.Battle?.GetBattleFlow() == BATTLE_FLOW_TYPE.Battle;

    private static bool HasEnded(Client game) => game.Ask(() => Application.IsQuitting);

    private static string? Outcome(Client game) => game.Ask(() => ClientStart.Outcome);

    private static void Win()
    {
        if (IsFighting())
            BattleManager.Instance.ReqWinBattle();
    }
}
