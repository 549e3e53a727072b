namespace Frameward.Game.Config.Tables.Units;

/// <summary>An attribute whose value is partly derived from another attribute.</summary>
public sealed class PropertyFieldLink
{
    public CompositeKey key { get; set; }
    public bool IsRate { get; set; }
    /// <summary>The source attribute.</summary>
    public CompositeKey link { get; set; }
    /// <summary>The amount that each source point adds, and the upper limit of the range in which it applies. 0 = no limit.</summary>
    public List<(FFactor factor, int threshold)> value { get; set; } = [];
}
