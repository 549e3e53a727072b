namespace Frameward.Game.Shell.Sdk;

/// <summary>What only the platform knows of the device.</summary>
public interface IDevice
{
    Reach Reach { get; }

    /// <summary>In pixels.</summary>
    int NotchHeight { get; }
}

/// <summary>This machine. A window has no notch.</summary>
public sealed class DesktopDevice : IDevice
{
    public Reach Reach => Application.Reach;

    public int NotchHeight => 0;
}
