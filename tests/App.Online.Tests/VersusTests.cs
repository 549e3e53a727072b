using Netprotocol;

namespace Frameward.App.Tests.Online;

/// <summary>Two players on opposite sides, each fighting by itself, on a bad network.</summary>
public sealed class VersusTests
{
    [Theory]
    [InlineData("DuelDuo", 2001, 1)]
    [InlineData("TeamDuo", 2002, 3)]
    [InlineData("TavernDuo", 2003, 3)]
    public void TheyAgreeAndAreToldOppositeResults(string setup, int level, int rivalSeat)
    {
        using var party = new Party();
        Client[] both = [party.Join(), party.Join()];
        both[1].TurnsPerFrame = 2;
        foreach (var client in both)
        {
            (client.Wire.Loss, client.Wire.JitterMs) = (0.1, 80);
        }
        party.Enter(setup, level, both);
        party.Until(() => both.All(client => client.Ask(() => BattleMain.Instance.Battle?.m_BattleLevel != null)));
        foreach (var client in both)
            client.Do(() => BattleMain.Instance.LevelData!.LevelLimitTime = 8000); // short rounds, which the time decides
        var battle = party.Battle;

        party.Until(() =>
        {
            if (party.NowMs % 500 == 0)
                foreach (var client in both)
                    client.Do(Play);
            return battle.Results.Count == 2;
        }, seconds: 120);

        Assert.Equal([FinishType.Win, FinishType.Failure],
            new[] { 0, rivalSeat }.Select(seat => battle.Results[seat].FinishType).OrderBy(end => end != FinishType.Win));
        Assert.Null(battle.Checksums.FirstDifference);
        Assert.InRange(battle.Checksums.Compared, 200, int.MaxValue);
        Assert.Empty(both.SelectMany(client => client.Errors));
    }

    private static void Play()
    {
        var manager = BattleManager.Instance;
        if (BattleMain.Instance.Battle?.GetBattleFlow() != BATTLE_FLOW_TYPE.Battle)
            return;
        manager.SetAutoFight(true);
        if (manager.Is3v3Level() && !manager.GetSelfInBattle())
            manager.GroupPvpSupport();
    }
}
