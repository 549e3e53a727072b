namespace Frameward.Game.Tests.Shell.Sdk;

/// <summary>Scripts before the offline services, with a bridge that notes what it is told.</summary>
public abstract class ServiceTest : ShellTest
{
    protected ServiceTest() => Host.OpenLua().DoString("""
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
        string atOnce = Host.Notes();
        Frames(1);
        return $"{atOnce}|{(Application.IsQuitting ? "" : Host.Notes())}";
    }
}
