namespace Frameward.Game.Shell.Sdk;

/// <summary>The external SDKs that the game uses. Builds that include the real SDKs must assign them before the scripts start.</summary>
public static class PlatformServices
{
    public static IStoreSdk Store { get; set; } = new OfflineStoreSdk();

    public static IVoiceChat Voice { get; set; } = new OfflineVoiceChat();

    public static IDeviceInfo Device { get; set; } = new DesktopDeviceInfo();

    /// <summary>Replaces all services with new offline implementations, so that tests do not affect each other.</summary>
    public static void Reset()
    {
        (Store, Voice, Device) = (new OfflineStoreSdk(), new OfflineVoiceChat(), new DesktopDeviceInfo());
        DrelkaSDK.ResetInstance();
        GameSdkManager.ResetState();
    }
}
