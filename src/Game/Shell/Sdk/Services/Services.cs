namespace Frameward.Game.Shell.Sdk;

/// <summary>The outside libraries that the game talks to. A build that has real ones puts them here before the scripts start.</summary>
public static class Services
{
    public static IChannel Channel { get; set; } = new OfflineChannel();

    public static IVoiceChat Voice { get; set; } = new OfflineVoiceChat();

    public static IDevice Device { get; set; } = new DesktopDevice();

    /// <summary>Back to fresh offline ones that nobody has called, so that tests do not see each other.</summary>
    public static void Reset()
    {
        (Channel, Voice, Device) = (new OfflineChannel(), new OfflineVoiceChat(), new DesktopDevice());
        DrelkaSDK.ResetInstance();
        GameSdkManager.ResetState();
    }
}
