namespace Frameward.Engine;

/// <summary>A picture in memory.</summary>
public sealed class Pixels;
