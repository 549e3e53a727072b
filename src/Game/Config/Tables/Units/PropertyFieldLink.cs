namespace Frameward.Game.Config.Tables.Units;

/// <summary>An attribute whose value is partly derived from another attribute.</summary>
public sealed class PropertyFieldLink
{
    public CompositeKey key { get; set; }
    public bool IsRate { get; set; }
    /// <summary>The source attribute.</summary>
    public CompositeKey link { get; set; }
    /// <summary>
    /// The bonus per point of the source attribute, for each range of values of that attribute. The threshold is the upper limit of the range, or 0 if there is
    /// no limit.
    /// </summary>
    public List<(FFactor factor, int threshold)> value { get; set; } = [];
}
