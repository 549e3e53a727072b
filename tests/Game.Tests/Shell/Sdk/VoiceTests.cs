/*
 * Drives voice chat from Lua through init, join, leave and shutdown, with a simulated service
 * whose answer a test can choose. Each Run returns the notes made during the script, a bar, and
 * then the events that came in afterwards. A join needs an earlier successful init, so the tests
 * run them in this order and build on the state that previous calls have left.
 */
using static Frameward.Game.Shell.Sdk.OfflineVoiceChat;

namespace Frameward.Game.Tests.Shell.Sdk;

public class VoiceTests : ServiceTest
{
    /// <summary>
    /// These strings are concatenated without a separator. Lua accepts that, because a name after a
    /// closing bracket begins a new statement.
    /// </summary>
    private const string Init = "Sdk.InitTolvoTalk('the key', 'the secret')", Join = "note(Sdk.JoinTolvoTalk('me', 'hall'))",
        Leave = "note(Sdk.LeaveTolvoTalk())";

    [Fact]
    public void ARoomIsJoinedAndLeftOnce()
    {
        Assert.Throws<LuaError>(() => Run(Join));
        Assert.Equal("|0 0  ", Run(Init));
        Assert.Equal("false|", Run(Init + Leave));
        Assert.Equal("true, false|2 0 hall me, 12 0  ", Run(Join + Join));
        Assert.Equal((("the key", "the secret"), 70u, true, true), (Voice.Credentials, Voice.Volume, Voice.ReleasesMicrophone, Voice.ReportsVoiceActivity));
        Assert.Equal("|29 0 hall , 32 0 hall , 17 0 hall you, 27 0 hall you", Run("""
            Sdk.TolvoSetMicStatus(false) Sdk.TolvoSetSpeakerStatus(true) Sdk.TolvoSetOtherMicStatus('you', true) Sdk.TolvoSetListenOtherVoice('you', true)
            """));
        Assert.Equal("true, false, false|5 0  ", Run(Leave + Leave + Join));
        Assert.Equal("true, true|12 0  , 5 0  ", Run(Join + Leave)); // too late to have joined
        Assert.DoesNotContain(Lines, line => line.Contains("the key") || line.Contains("the secret"));
    }

    /// <summary>
    /// A refusal is known at once, so event 1 stands before the bar and a join returns false. A
    /// failure shows up later: the join first returns true, then event 3 brings -1.
    /// </summary>
    [Theory]
    [InlineData(Outcome.Refusal, "1 -1  |", "false|")]
    [InlineData(Outcome.Failure, "|1 -1  ", "true|3 -1 hall me")]
    public void WhatFailsCanBeTriedAgain(Outcome answer, string ofInit, string ofJoin)
    {
        foreach (var (script, failure, success) in new[] { (Init, ofInit, "|0 0  "), (Join, ofJoin, "true|2 0 hall me, 12 0  ") })
        {
            Voice.Answer = answer;
            Assert.Equal(failure, Run(script));
            Voice.Answer = Outcome.Success;
            Assert.Equal(success, Run(script));
        }
    }

    /// <summary>
    /// Only the first three commas separate fields: "20,0,hall,a,b" gives 20, 0, hall and "a,b".
    /// With just three fields, as in "20,0,hall", nothing is delivered and a line is logged.
    /// </summary>
    [Theory]
    [InlineData("20,0,hall,a,b", "|20 0 hall a,b", false)]
    [InlineData("7,0,a,b", "|", false)]
    [InlineData("61,0,a,b", "|", false)]
    [InlineData("20,0,hall", "|", true)]
    [InlineData("20,x,a,b", "|", true)]
    public void OnlySoundEventsOfKnownKindsAreDelivered(string text, string heard, bool isError)
    {
        Run(Init);
        // Drops what the init has logged, so that the count below covers only the injected event.
        Lines.Clear();
        Voice.Send(text);
        Assert.Equal((heard, isError), (Run(), Lines.Count > 0));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void APauseSilencesTheSpeakerAndItsEndRestoresWhatThePlayerChose(bool isSpeakerMuted)
    {
        Run(Init);
        // Lua needs lower-case literals, but C# would format a bool as "True" or "False".
        Run(Join + $"Sdk.TolvoSetMicStatus(false) Sdk.TolvoSetSpeakerStatus({(isSpeakerMuted ? "true" : "false")})");
        Pause(true);
        Assert.Equal((false, true), (Voice.IsMicrophoneMuted, Voice.IsSpeakerMuted));
        // Also needed as cleanup, because the pause flag is static and would outlast this test.
        Pause(false);
        Assert.Equal((false, isSpeakerMuted), (Voice.IsMicrophoneMuted, Voice.IsSpeakerMuted));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void AfterItsEndVoiceChatBeginsAnew(bool byRestart)
    {
        Run(Init);
        Run(Join);
        if (byRestart)
            TolvoSDKTool.GetInstance()!.Destroy();
        Run(byRestart ? "" : "Sdk.UnInitTolvoTalk()");
        Assert.Null(Voice.Credentials);
        Assert.Equal("|0 0  ", Run("Sdk.InitTolvoTalk('', nil)"));
        Assert.Equal(("", ""), Voice.Credentials);
        Assert.Equal("true|2 0 hall me, 12 0  ", Run(Join));
    }

    /// <summary>Only a window can do it in earnest.</summary>
    private static void Pause(bool isPaused)
    {
        typeof(Application).GetProperty(nameof(Application.IsPaused))!.SetValue(null, isPaused);
        // Setting the property only changes the flag; the frames let the running application react
        // before the caller checks the mute states.
        Frames(2);
    }
}
