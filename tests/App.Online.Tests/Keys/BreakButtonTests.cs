namespace Frameward.App.Tests.Online;

/// <summary>
/// Taps the key of the Blade's whirl, which also ends this skill. All times are in display frames of 1/60 s, and the whirl lasts for 100 frames.
/// </summary>
public sealed class BreakButtonTests : AppTest
{
    private const int StunBuffId = 1034;

    [Theory]
    [InlineData(0)]
    [InlineData(150)]
    [InlineData(250)]
    public void OnlyPressAfterPauseEndsWhirl(int latencyMs)
    {
        using var battle = new KeyboardBattle(StartGame, "Blade", latencyMs);
        foreach (int stunMs in new[] { 0, 200 })
        {
            foreach (int interval in new[] { 7, 12, 17 })
            {
                int quickTaps = MeasureWhirl(battle, stunMs, Enumerable.Range(0, 12).Select(i => i * interval)),
                    pressAfterPause = MeasureWhirl(battle, stunMs, [0, interval, 2 * interval, 65]);
                Assert.True(quickTaps > 95 && pressAfterPause < 70,
                    $"Stun of {stunMs} ms, taps every {interval} frames: the whirl lasts {quickTaps} frames, or {pressAfterPause} with a press after a pause");
            }
        }
    }

    private static int MeasureWhirl(KeyboardBattle battle, int stunMs, IEnumerable<int> taps)
    {
        int duration = 0;
        battle.Play(220, taps.Select(start => new KeyPress("I", start, start + 5)), frame =>
        {
            if (frame == 0 && stunMs > 0)
                BuffControl.TryAddBuff(StunBuffId, 0, stunMs, null, KeyboardBattle.Hero, false, null);
            if (KeyboardBattle.Hero.SkillController.GetSkillActionName() == "Blade_Whirl")
                duration++;
        });
        return duration;
    }
}
