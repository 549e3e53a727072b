namespace Frameward.Game.Tests.Shell.Sdk;

/// <summary>Base class for tests that call the SDK functions from Lua. Uses the offline services and records all notifications to the scripts.</summary>
public abstract class SdkTest : ShellTest
{
    protected SdkTest() => Host.CreateLua().DoString("""
        Sdk = GameSdkManager
        CsharpBridge.BackToLogin = function() note "BackToLogin" end
        CsharpBridge.ReceiveSDKCallback, CsharpBridge.ReceiveTolvoTalkCallback = note, note
        """);

    protected static OfflineStoreSdk Store => (OfflineStoreSdk)PlatformServices.Store;

    protected static OfflineVoiceChat Voice => (OfflineVoiceChat)PlatformServices.Voice;

    /// <summary>
    /// Runs a script and the next frame. Returns the text that the script has recorded with "note", followed by "|" and the text that was recorded in the next
    /// frame.
    /// </summary>
    protected string Run(string script = "")
    {
        Host.GetLua()!.DoString(script);
        string immediateNotes = Host.TakeRecordedCalls();
        RunFrames(1);
        return $"{immediateNotes}|{(Application.IsQuitting ? "" : Host.TakeRecordedCalls())}";
    }
}
