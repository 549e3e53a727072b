namespace Frameward.Engine;

/// <summary>Sky, fog and light of the scene.</summary>
public sealed class Look
{
    public bool FogOn { get; set; }
}
