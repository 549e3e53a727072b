using Frameward.Game.Shell.LuaHost;

namespace Frameward.Game.Battle.Flow;

// Code that reads the clock of this client. It may decide when logic steps run, but not what they compute.
public partial class BattleManager
{
    /// <summary>
    /// The maximum time in ms to wait for the server after giving up. It is measured in real time, because a paused battle has no other clock.
    /// </summary>
    private const int GiveUpTimeoutMs = 3000;

    /// <summary>The time at which the player leaves without a result, or null if the player has not given up.</summary>
    private long? _giveUpDeadlineMs;

    internal static void SetTimeScale(float scale) => Clock.TimeScale = scale;

    internal void ReadAudioPreferences() => IsAudioOpen = Preferences.GetInt("GameMusicToggle") == 1 || Preferences.GetInt("GameSoundToggle") == 1;

    /// <summary>Leaves the battle immediately if the player has given up. Returns false if the player has not.</summary>
    internal bool TryLeaveAfterGiveUp()
    {
        if (_giveUpDeadlineMs == null)
            return false;
        _giveUpDeadlineMs = null;
        if (Battle is { } battle && battle.IsBattleStart())
            battle.FinishLocally(BATTLE_FINISHTYPE.GiveUp);
        else
            GameLuaBridge.GiveUpBattle();
        return true;
    }

    private void StartGiveUpTimeout() => _giveUpDeadlineMs ??= Clock.RealNowMs + GiveUpTimeoutMs;

    protected override void OnUpdate()
    {
        m_BattleEntrance?.Update(Clock.DeltaMs);
        if (Clock.RealNowMs >= _giveUpDeadlineMs)
            TryLeaveAfterGiveUp();
        if (m_BattleEntrance is { IsFinished: true })
            BattleMain.Instance.Update(Clock.DeltaMs);
    }

    /// <summary>Removes a battle that throws an exception in every frame, so that the player can enter the next one.</summary>
    protected override void OnRepeatedFailure()
    {
        Log.Error("The battle was ended because its update failed in several consecutive frames.");
        ClearEntry();
        GameLuaBridge.ShowErrorPop("Error_BattleBroken");
    }
}
