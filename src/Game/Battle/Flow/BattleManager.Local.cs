using Frameward.Game.Shell.LuaHost;

namespace Frameward.Game.Battle.Flow;

// Code that depends on the local clock. It may control when logic steps run, but must not affect their results.
public partial class BattleManager
{
    /// <summary>Measured in real time, because the battle may be paused.</summary>
    private const int GiveUpResponseTimeoutMs = 3000;

    /// <summary>
    /// The time at which the client leaves a forfeited battle even if the server does not respond. Null if the client is not waiting for a response.
    /// </summary>
    private long? _forfeitResponseDeadlineMs;

    internal static void SetTimeScale(float scale) => Clock.TimeScale = scale;

    internal void ReadAudioPreferences() => IsAudioOpen = Preferences.GetInt("GameMusicToggle") == 1 || Preferences.GetInt("GameSoundToggle") == 1;

    /// <summary>If the player has given up and the server has not responded yet, leaves the battle without waiting any longer and returns true.</summary>
    internal bool TryLeaveAfterGivingUp()
    {
        if (_forfeitResponseDeadlineMs == null)
            return false;
        _forfeitResponseDeadlineMs = null;
        if (Battle is { } battle && battle.IsBattleStart())
            battle.FinishLocally(BATTLE_FINISHTYPE.GiveUp);
        else
            GameLuaBridge.GiveUpBattle();
        return true;
    }

    private void StartForfeitTimeout() => _forfeitResponseDeadlineMs ??= Clock.RealTimeMs + GiveUpResponseTimeoutMs;

    protected override void OnUpdate()
    {
        m_BattleEntrance?.Update(Clock.DeltaMs);
        if (Clock.RealTimeMs >= _forfeitResponseDeadlineMs)
            TryLeaveAfterGivingUp();
        if (m_BattleEntrance is { IsFinished: true })
            BattleMain.Instance.Update(Clock.DeltaMs);
    }

    /// <summary>Removes the battle if its update fails repeatedly, so that the player can enter another one.</summary>
    protected override void OnRepeatedFailure()
    {
        Log.Error("The battle was ended because its update failed in several consecutive frames.");
        LeaveCurrentBattle();
        GameLuaBridge.ShowErrorPop("Error_BattleBroken");
    }
}
