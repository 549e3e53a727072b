namespace Frameward.Game.Config.Tables.Units;

/// <summary>An attribute whose value is partly derived from another attribute.</summary>
public sealed class PropertyFieldLink
{
    public CompositeKey key { get; set; }
    public bool IsRate { get; set; }
    /// <summary>The source attribute.</summary>
    public CompositeKey link { get; set; }
    /// <summary>
    /// The bonus per point of the source attribute. Each factor applies only to the points between the previous threshold and its own. A threshold of 0 means
    /// no upper limit.
    /// </summary>
    public List<(FFactor factor, int threshold)> value { get; set; } = [];
}
