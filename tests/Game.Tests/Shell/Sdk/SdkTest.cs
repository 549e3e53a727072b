namespace Frameward.Game.Tests.Shell.Sdk;

/// <summary>Base class for tests that call the SDK functions from Lua. Records the notifications that the scripts receive.</summary>
public abstract class SdkTest : ShellTest
{
    protected SdkTest() => Host.CreateLua().DoString("""
        Sdk = GameSdkManager
        CsharpBridge.BackToLogin = function() note "BackToLogin" end
        CsharpBridge.ReceiveSDKCallback, CsharpBridge.ReceiveTolvoTalkCallback = note, note
        """);

    protected static OfflineStoreSdk Store => (OfflineStoreSdk)PlatformServices.Store;

    protected static OfflineVoiceChat Voice => (OfflineVoiceChat)PlatformServices.Voice;

    /// <summary>Runs a script, then one frame. Returns the calls recorded during the script, followed by "|" and the calls recorded during the frame.</summary>
    protected string Run(string script = "")
    {
        Host.GetLua()!.DoString(script);
        string immediateNotes = Host.TakeRecordedCalls();
        RunFrames(1);
        return $"{immediateNotes}|{(Application.IsQuitting ? "" : Host.TakeRecordedCalls())}";
    }
}
