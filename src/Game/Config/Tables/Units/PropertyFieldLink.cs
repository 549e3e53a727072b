namespace Frameward.Game.Config.Tables.Units;

/// <summary>An attribute that takes part of its value from another one, band by band.</summary>
public sealed class PropertyFieldLink
{
    public CompositeKey key { get; set; }
    public bool IsRate { get; set; }
    /// <summary>The attribute that the value comes from.</summary>
    public CompositeKey link { get; set; }
    /// <summary>What each point of the source adds, and the point up to which the band reaches; 0 = no end.</summary>
    public List<(FFactor factor, int threshold)> value { get; set; } = [];
}
