namespace Frameward.Game.Tests.Support;

/// <summary>A test device with a fixed network type and notch height.</summary>
public sealed record FakeDeviceInfo(NetworkType NetworkType, int NotchHeight = 0) : IDeviceInfo;
