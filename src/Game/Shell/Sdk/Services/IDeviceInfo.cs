namespace Frameward.Game.Shell.Sdk;

/// <summary>Information about the device that only the platform can provide.</summary>
public interface IDeviceInfo
{
    NetworkType NetworkType { get; }

    /// <summary>The height of the display notch in pixels.</summary>
    int NotchHeight { get; }
}

/// <summary>Device information for desktop computers, which have no display notch.</summary>
public sealed class DesktopDeviceInfo : IDeviceInfo
{
    public NetworkType NetworkType => Application.NetworkType;

    public int NotchHeight => 0;
}
