namespace Frameward.Game.Shell.Sdk;

/// <summary>What only the platform knows of the device.</summary>
public interface IDevice
{
    NetworkType NetworkType { get; }

    /// <summary>In pixels.</summary>
    int NotchHeight { get; }
}

/// <summary>This machine. A window has no notch.</summary>
public sealed class DesktopDevice : IDevice
{
    public NetworkType NetworkType => Application.NetworkType;

    public int NotchHeight => 0;
}
