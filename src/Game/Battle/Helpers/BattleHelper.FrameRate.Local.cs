using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.View;
using Frameward.Game.Config;
using Frameward.Game.Shell.LuaHost;

namespace Frameward.Game.Battle.Helpers;

// The watch for low frame rates, which lets the scripted interface offer the player to show less.
public partial class BattleHelper
{
    // Times are seconds of the real clock, except the start, which is in battle ms.
    public static float LastUpdateShowTime;
    public static float CheckDuration = 0.1f;
    public static int CheckStartTime;

    /// <summary>Frames of the running sample.</summary>
    public static int FrameUpdate;

    public static float FPS;
    public static float LowFpsNum;
    public static float FpsCheckSum;
    public static bool NeedFpsCheck;
    public static bool IsLowFPS;
    public static bool IsHandleLowFPS = true;

    public static void StartBattleFpsCheck()
    {
        ClearBattleFps();
        UpdateFpsCheckStatus();
    }

    /// <summary>The player has answered the notice, perhaps with other settings.</summary>
    public static void SetFpsHandled()
    {
        ClearBattleFps();
        ResetBattleEffToggles();
        UpdateFpsCheckStatus();
    }

    public static void ClearBattleFps()
    {
        LastUpdateShowTime = FPS = LowFpsNum = FpsCheckSum = FrameUpdate = 0;
        IsLowFPS = NeedFpsCheck = false;
        IsHandleLowFPS = true;
        CheckStartTime = BTimerManager.Instance.BTime;
    }

    /// <summary>Beginners are not bothered, nor players who have nothing left to switch off.</summary>
    public static void UpdateFpsCheckStatus()
    {
        int minLevel = DataManager.GetContainer<BattleGlobalsConfig>().Global.pushSet?.level ?? 0;
        bool canReduceEffects = BattleQualitySetting.IsShowSelfBattleEff || BattleQualitySetting.IsShowFriendBattleEff
            || BattleQualitySetting.IsShowSelfSummons || BattleQualitySetting.IsShowFriendSummons
            || BattleQualitySetting.IsShowSelfJumpFont || BattleQualitySetting.IsShowFriendJumpFont;
        NeedFpsCheck = canReduceEffects && BattleMain.Instance.BattleScene?.MainActor?.GetLevel() >= minLevel;
    }

    /// <summary>Reads the player's switches anew, also in the middle of a battle.</summary>
    public static void ResetBattleEffToggles()
    {
        BattleQualitySetting.Load();
        BattleMain.Instance.BattleScene?.RefreshServantVisibility();
    }

    public static void SetIsHandleLowFps(bool isHandled) => IsHandleLowFPS = isHandled;
    public static bool GetIsHandledLowFps() => IsHandleLowFPS;

    /// <summary>Counts one frame of the program.</summary>
    public static void UpdateFrame()
    {
        if (!NeedFpsCheck || IsLowFPS)
            return;
        FrameUpdate++;
        float now = (float)Clock.RealNow, elapsed = now - LastUpdateShowTime;
        if (elapsed < CheckDuration)
            return;

        FPS = MathF.Round(FrameUpdate / elapsed);
        FrameUpdate = 0;
        LastUpdateShowTime = now;
        EvaluateFpsSample(DataManager.GetContainer<BattleGlobalsConfig>().Global);
    }

    private static void EvaluateFpsSample(BattleGlobalConfig global)
    {
        if (FPS <= global.pushSetMonitor)
            LowFpsNum++;
        FpsCheckSum++;
        if (BTimerManager.Instance.BTime - CheckStartTime <= global.pushSetMonitorTime || LowFpsNum / FpsCheckSum < global.pushSetMonitorPer)
            return;
        IsLowFPS = true;
        IsHandleLowFPS = false;
        GameLuaBridge.SendLuaLogicEvent(ViewEvents.BattleFpsLow);
    }
}
