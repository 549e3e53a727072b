namespace Frameward.Game.Tests.Battle;

public class FrameRateTests
{
    [Theory]
    [InlineData(10, true, true)]
    [InlineData(60, true, false)]
    [InlineData(10, false, false)]
    public void LowFpsIsReportedOnlyIfEffectsCanBeDisabled(int fps, bool showsEffects, bool isReported)
    {
        _ = new Arena();
        var global = DataManager.GetContainer<BattleGlobalsConfig>().Global;
        (global.pushSetMonitor, global.pushSetMonitorPer, global.pushSetMonitorTime, global.pushSet) = (15, 0.5f, 2000, null);
        Preferences.Set(nameof(BattleQualitySetting.IsShowFriendSummons), showsEffects ? 1 : 0);
        BattleHelper.SetFpsHandled();

        RunFrames(frames: fps * 3 / 2);
        Assert.True(BattleHelper.GetIsHandledLowFps());
        RunFrames(frames: fps);
        Assert.Equal(isReported, !BattleHelper.GetIsHandledLowFps());

        void RunFrames(int frames)
        {
            for (int i = 0; i < frames; i++)
            {
                MainLoop.RunFrame(1.0 / fps);
                BattleMain.Instance.Update(1000 / fps);
            }
        }
    }
}
