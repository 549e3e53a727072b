/*
 * Runs Lua voice chat calls against a simulated voice service and compares what comes back with
 * the state of that service. In the expected strings, what is noted while a script runs stands
 * before the bar, and the events that arrive later stand after it, as number, result, room and
 * users. The service keeps its state between the Run calls of a test, so their order matters. Some
 * tests also choose the service's answer, inject raw events or pause the application.
 */
using static Frameward.Game.Shell.Sdk.OfflineVoiceChat;

namespace Frameward.Game.Tests.Shell.Sdk;

public class VoiceChatTests : SdkTest
{
    private const string InitScript = "Sdk.InitTolvoTalk('the key', 'the secret')", JoinScript = "note(Sdk.JoinTolvoTalk('me', 'hall'))",
        LeaveScript = "note(Sdk.LeaveTolvoTalk())";

    [Fact]
    public void RoomIsJoinedAndLeftOnlyOnce()
    {
        Assert.Throws<LuaScriptException>(() => Run(JoinScript));
        Assert.Equal("|0 0  ", Run(InitScript));
        Assert.Equal("false|", Run(InitScript + LeaveScript));
        // The second join returns false and adds no events, so two calls lead to a single pair of
        // events.
        Assert.Equal("true, false|2 0 hall me, 12 0  ", Run(JoinScript + JoinScript));
        Assert.Equal((("the key", "the secret"), 70u, true, true),
            (Voice.Credentials, Voice.Volume, Voice.ReleasesMicrophoneOnMute, Voice.IsVoiceActivityReportingEnabled));
        Assert.Equal("|29 0 hall , 32 0 hall , 17 0 hall you, 27 0 hall you", Run("""
            Sdk.TolvoSetMicStatus(false) Sdk.TolvoSetSpeakerStatus(true) Sdk.TolvoSetOtherMicStatus('you', true) Sdk.TolvoSetListenOtherVoice('you', true)
            """));
        // The leave has not been completed when the join is tried, so the join is refused and only
        // event 5 follows. In the next Run a join is accepted again.
        Assert.Equal("true, false, false|5 0  ", Run(LeaveScript + LeaveScript + JoinScript));
        Assert.Equal("true, true|12 0  , 5 0  ", Run(JoinScript + LeaveScript)); // the player leaves before the join is completed
        Assert.DoesNotContain(LogLines, line => line.Contains("the key") || line.Contains("the secret"));
    }

    [Theory]
    [InlineData(Outcome.Refusal, "1 -1  |", "false|")]
    [InlineData(Outcome.Failure, "|1 -1  ", "true|3 -1 hall me")]
    public void FailedRequestCanBeRetried(Outcome answer, string initResult, string joinResult)
    {
        // The init entry must come first: its successful retry is what allows the join script to
        // run without an exception.
        foreach (var (script, failure, success) in new[] { (InitScript, initResult, "|0 0  "), (JoinScript, joinResult, "true|2 0 hall me, 12 0  ") })
        {
            Voice.SimulatedOutcome = answer;
            Assert.Equal(failure, Run(script));
            Voice.SimulatedOutcome = Outcome.Success;
            Assert.Equal(success, Run(script));
        }
    }

    /// <summary>
    /// Numbers 7 and 61 come in well-formed text and are dropped silently, whereas a missing field
    /// or a result that is not a number leaves a log line.
    /// </summary>
    [Theory]
    [InlineData("20,0,hall,a,b", "|20 0 hall a,b", false)]
    [InlineData("7,0,a,b", "|", false)]
    [InlineData("61,0,a,b", "|", false)]
    [InlineData("20,0,hall", "|", true)]
    [InlineData("20,x,a,b", "|", true)]
    public void OnlyValidKnownEventsAreDelivered(string text, string expected, bool isError)
    {
        Run(InitScript);
        LogLines.Clear();
        Voice.RaiseRawEvent(text);
        // Tuple items are evaluated from left to right, so Run() handles the event before the log
        // lines are counted.
        Assert.Equal((expected, isError), (Run(), LogLines.Count > 0));
    }

    [Theory]
    [InlineData(true, false, true)]
    [InlineData(false, false, false)]
    [InlineData(false, true, true)]
    public void PauseMutesSpeakerAndResumeRestoresSetting(bool isMutedBefore, bool isMutedDuringPause, bool isSpeakerMuted)
    {
        Run(InitScript);
        Run(JoinScript + $"Sdk.TolvoSetMicStatus(false) Sdk.TolvoSetSpeakerStatus({(isMutedBefore ? "true" : "false")})");
        SetPaused(true);
        // In the second case this report must not replace the player's own setting, or the speaker
        // would stay muted after the pause.
        Voice.RaiseRawEvent("32,0,hall,"); // the service reports that the speaker is off
        if (isMutedDuringPause)
            Run("Sdk.TolvoSetSpeakerStatus(true)");
        Assert.Equal((false, true), (Voice.IsMicrophoneMuted, Voice.IsSpeakerMuted));
        SetPaused(false);
        Assert.Equal((false, isSpeakerMuted), (Voice.IsMicrophoneMuted, Voice.IsSpeakerMuted));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void VoiceChatCanRestartAfterShutdown(bool byRestart)
    {
        Run(InitScript);
        Run(JoinScript);
        if (byRestart)
            TolvoSDKTool.GetInstance()!.Destroy();
        Run(byRestart ? "" : "Sdk.UnInitTolvoTalk()");
        Assert.Null(Voice.Credentials);
        Assert.Equal("|0 0  ", Run("Sdk.InitTolvoTalk('', nil)"));
        Assert.Equal(("", ""), Voice.Credentials);
        // The room was never left before the shutdown. If it were still remembered, this join
        // would return false like a repeated one.
        Assert.Equal("true|2 0 hall me, 12 0  ", Run(JoinScript));
    }

    /// <summary>Pauses or resumes the application. Uses reflection, because the property can only be set by the engine.</summary>
    private static void SetPaused(bool isPaused)
    {
        typeof(Application).GetProperty(nameof(Application.IsPaused))!.SetValue(null, isPaused);
        RunFrames(2);
    }
}
