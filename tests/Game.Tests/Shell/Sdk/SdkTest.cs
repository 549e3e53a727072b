namespace Frameward.Game.Tests.Shell.Sdk;

/// <summary>Scripts before the offline services, with a bridge that notes what it is told.</summary>
public abstract class SdkTest : ShellTest
{
    protected SdkTest() => Host.CreateLua().DoString("""
        Sdk = GameSdkManager
        CsharpBridge.BackToLogin = function() note "BackToLogin" end
        CsharpBridge.ReceiveSDKCallback, CsharpBridge.ReceiveTolvoTalkCallback = note, note
        """);

    protected static OfflineChannel Channel => (OfflineChannel)Services.Channel;

    protected static OfflineVoiceChat Voice => (OfflineVoiceChat)Services.Voice;

    /// <summary>What is noted while a script runs, then after a bar what is noted in the next frame.</summary>
    protected string Run(string script = "")
    {
        Host.GetLua()!.DoString(script);
        string immediateNotes = Host.TakeNotes();
        RunFrames(1);
        return $"{immediateNotes}|{(Application.IsQuitting ? "" : Host.TakeNotes())}";
    }
}
