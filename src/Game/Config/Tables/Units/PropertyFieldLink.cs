namespace Frameward.Game.Config.Tables.Units;

/// <summary>An attribute whose value is partly derived from another attribute.</summary>
public sealed class PropertyFieldLink
{
    public CompositeKey key { get; set; }
    public bool IsRate { get; set; }
    /// <summary>The source attribute.</summary>
    public CompositeKey link { get; set; }
    /// <summary>
    /// The bonus per point of the source attribute, in tiers. The factor of each tier applies to the points above the previous tier's threshold, up to the
    /// tier's own threshold. A threshold of 0 means no upper limit.
    /// </summary>
    public List<(FFactor factor, int threshold)> value { get; set; } = [];
}
