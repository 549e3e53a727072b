using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Battle.View;

namespace Frameward.Game.Battle.Flow.Modes;

/// <summary>Two heroes fight once. A death or a departure decides at once, the end of the time by what is left of each.</summary>
public sealed class DuelBattle : PVPBattle
{
    private const int DeadCameraMs = 1000;

    protected override void OnPlayerDead(BattleHero hero)
    {
        if (hero.IsMainActor())
            LoseDuel(hero);
        else
            BattleManager.Instance.ReqWinBattle();
    }

    protected override void OnPlayerLeave(BattleHero hero)
    {
        if (!hero.IsMainActor())
            BattleManager.Instance.ReqWinBattle();
    }

    protected override void OnBattleTimeOver() => BattleManager.Instance.ReqFinishBattle(JudgeDuel());

    private void LoseDuel(BattleHero fallen)
    {
        BattleManager.Instance.ReqFinishBattle(BATTLE_FINISHTYPE.Failure);
        foreach (var winner in SceneHeroes)
            if (winner != fallen)
                BTimerManager.Instance.AddRealTimer("PvpDeadCamera", DeadCameraMs, () => ShowWinner(winner));
    }

    private static void ShowWinner(BattleHero winner)
    {
        if (winner.IsExist())
            BattleView.ChangeFollowTarget(winner);
        BattleView.Ornament.HideCombo();
    }

    /// <summary>What the end of the time means for this client's player. A ranked match knows no tie.</summary>
    private BATTLE_FINISHTYPE JudgeDuel()
    {
        var players = Roster.GetAllPlayers();
        if (players.Count == 1)
            return BATTLE_FINISHTYPE.Win;
        if (Roster.GetMainPlayer() is not { Hero: { } own } main || players.Find(player => player != main)?.Hero is not { } other)
            return BATTLE_FINISHTYPE.Failure;
        var result = Compare([own], [other]);
        return result == BATTLE_FINISHTYPE.Tie && GetLevelType() == BATTLE_LEVEL_TYPE.RankMatch ? BATTLE_FINISHTYPE.Failure : result;
    }
}
