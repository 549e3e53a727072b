using Frameward.Game.Shell.LuaHost;

namespace Frameward.Game.Battle.Flow;

// Where this client's clock meets the battle: it decides when steps run, never what they compute.
public partial class BattleManager
{
    internal static void SetTimeScale(float scale) => Clock.Scale = scale;

    internal void ReadAudioPreferences() => IsAudioOpen = Preferences.Whole("GameMusicToggle") == 1 || Preferences.Whole("GameSoundToggle") == 1;

    protected override void EachFrame()
    {
        m_BattleEntrance?.Update(Clock.DeltaMs);
        if (m_BattleEntrance is { IsFinished: true })
            BattleMain.Instance.Update(Clock.DeltaMs);
    }

    /// <summary>A battle whose frames keep throwing cannot come to its end. It is taken away, and the next one can be entered.</summary>
    protected override void WhenFailing()
    {
        Log.Error("The battle keeps failing and is ended.");
        ClearEntry();
        GameLuaBridge.ShowErrorPop("Error_BattleBroken");
    }
}
