using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.View;
using Frameward.Game.Config;
using Frameward.Game.Shell.LuaHost;

namespace Frameward.Game.Battle.Helpers;

// Detects low frame rates, so that the UI can suggest turning off some effects.
public partial class BattleHelper
{
    /// <summary>The real time in seconds at which the current frame rate sample started.</summary>
    public static float LastUpdateShowTime;

    /// <summary>The length of a sample in seconds.</summary>
    public static float CheckDuration = 0.1f;

    /// <summary>The battle time in ms at which the frame rate check started.</summary>
    public static int CheckStartTime;

    /// <summary>The number of frames counted so far in the current frame rate sample.</summary>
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

    /// <summary>
    /// Reloads the display settings and restarts the frame rate check. Call this after the player has responded to the low frame rate notice.
    /// </summary>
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

    /// <summary>
    /// Enables the frame rate check if the hero has reached the configured level and at least one optional visual effect is still turned on. Otherwise,
    /// disables the check.
    /// </summary>
    public static void UpdateFpsCheckStatus()
    {
        int minLevel = DataManager.GetContainer<BattleGlobalsConfig>().Global.pushSet?.level ?? 0;
        bool canReduceEffects = BattleQualitySetting.IsShowSelfBattleEff || BattleQualitySetting.IsShowFriendBattleEff
            || BattleQualitySetting.IsShowSelfSummons || BattleQualitySetting.IsShowFriendSummons
            || BattleQualitySetting.IsShowSelfJumpFont || BattleQualitySetting.IsShowFriendJumpFont;
        NeedFpsCheck = canReduceEffects && BattleMain.Instance.BattleScene?.MainActor?.GetLevel() >= minLevel;
    }

    /// <summary>Reloads the display settings and applies them to the pets and summons of the current battle.</summary>
    public static void ResetBattleEffToggles()
    {
        BattleQualitySetting.Load();
        BattleMain.Instance.BattleScene?.RefreshPetAndSummonVisibility();
    }

    public static void SetIsHandleLowFps(bool isHandled) => IsHandleLowFPS = isHandled;
    public static bool GetIsHandledLowFps() => IsHandleLowFPS;

    /// <summary>Counts a rendered frame and evaluates the frame rate at the end of each sampling interval.</summary>
    public static void UpdateFrame()
    {
        if (!NeedFpsCheck || IsLowFPS)
            return;
        FrameUpdate++;
        float now = (float)Clock.RealTime, elapsed = now - LastUpdateShowTime;
        if (elapsed < CheckDuration)
            return;

        FPS = MathF.Round(FrameUpdate / elapsed);
        FrameUpdate = 0;
        LastUpdateShowTime = now;
        UpdateLowFpsState(DataManager.GetContainer<BattleGlobalsConfig>().Global);
    }

    private static void UpdateLowFpsState(BattleGlobalConfig global)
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
