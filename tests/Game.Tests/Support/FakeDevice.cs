namespace Frameward.Game.Tests.Support;

/// <summary>A device with the network that a test wants.</summary>
public sealed record FakeDevice(NetworkType NetworkType, int NotchHeight = 0) : IDevice;
