using Frameward.Game.Shell.LuaHost;

namespace Frameward.Game.Battle.Flow;

// Where this client's clock meets the battle: it decides when steps run, never what they compute.
public partial class BattleManager
{
    /// <summary>Whoever gives up waits so long for the battle or its server at most, by real time: a paused battle stands still.</summary>
    private const int GiveUpTimeoutMs = 3000;

    /// <summary>Null unless the player has given up and still waits.</summary>
    private long? _giveUpDeadlineMs;

    internal static void SetTimeScale(float scale) => Clock.TimeScale = scale;

    internal void ReadAudioPreferences() => IsAudioOpen = Preferences.GetInt("GameMusicToggle") == 1 || Preferences.GetInt("GameSoundToggle") == 1;

    /// <summary>Lets a player out who has given up, without waiting any longer. False when nobody has.</summary>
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

    /// <summary>A battle whose frames keep throwing cannot come to its end. It is taken away, and the next one can be entered.</summary>
    protected override void OnRepeatedFailure()
    {
        Log.Error("The battle keeps failing and is ended.");
        ClearEntry();
        GameLuaBridge.ShowErrorPop("Error_BattleBroken");
    }
}
