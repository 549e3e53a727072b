using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Battle.View;

namespace Frameward.Game.Battle.Flow.Modes;

/// <summary>A single fight between two heroes. If the time runs out, the remaining HP and the damage dealt determine the winner.</summary>
public sealed class DuelBattle : PVPBattle
{
    private const int WinnerCameraDelayMs = 1000;

    private bool _hasLocalPlayerLeft;

    /// <inheritdoc/>
    /// <remarks>If the local player has left, the duel is decided, but only the time limit ends it.</remarks>
    protected override bool IsTimeLimitActive => _hasLocalPlayerLeft || base.IsTimeLimitActive;

    protected override void OnPlayerDead(BattleHero hero)
    {
        if (hero.IsMainActor())
            LoseDuel(hero);
        else
            BattleManager.Instance.ReqWinBattle();
    }

    /// <summary>
    /// Ends the battle with a victory if the opponent leaves. If the local player leaves, the battle is lost, but continues until its time runs out. This
    /// happens in a replay from the view of the player who has left.
    /// </summary>
    protected override void OnPlayerLeave(BattleHero hero)
    {
        if (hero.IsMainActor())
        {
            _hasLocalPlayerLeft = true;
            DecideOutcome(BATTLE_FINISHTYPE.Failure);
        }
        else
        {
            BattleManager.Instance.ReqWinBattle();
        }
    }

    protected override void OnBattleTimeOver() => BattleManager.Instance.ReqFinishBattle(GetTimeoutResult());

    private void LoseDuel(BattleHero loser)
    {
        BattleManager.Instance.ReqFinishBattle(BATTLE_FINISHTYPE.Failure);
        foreach (var winner in SceneHeroes)
            if (winner != loser)
                BTimerManager.Instance.AddRealTimer("PvpDeadCamera", WinnerCameraDelayMs, () => FollowWinnerWithCamera(winner));
    }

    private static void FollowWinnerWithCamera(BattleHero winner)
    {
        BattleView.ChangeFollowTarget(winner);
        BattleView.Ornament.HideCombo();
    }

    /// <summary>Returns the local player's result after a timeout. In a ranked match, a tie counts as a defeat.</summary>
    private BATTLE_FINISHTYPE GetTimeoutResult()
    {
        var players = PlayerManager.GetAllPlayers();
        if (players.Count == 1)
            return BATTLE_FINISHTYPE.Win;
        if (PlayerManager.GetMainPlayer() is not { Hero: { } own } main || players.Find(player => player != main)?.Hero is not { } other)
            return BATTLE_FINISHTYPE.Failure;
        var result = CompareTeams([own], [other]);
        return result == BATTLE_FINISHTYPE.Tie && GetLevelType() == BATTLE_LEVEL_TYPE.RankMatch ? BATTLE_FINISHTYPE.Failure : result;
    }
}
