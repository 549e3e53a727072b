namespace Frameward.Game.Config.Tables.Units;

/// <summary>An attribute whose value is partly derived from another attribute.</summary>
public sealed class PropertyFieldLink
{
    public CompositeKey key { get; set; }
    public bool IsRate { get; set; }
    /// <summary>The source attribute.</summary>
    public CompositeKey link { get; set; }
    /// <summary>The ranges of the source attribute, each with the bonus per point and the upper limit of the range. A threshold of 0 means no limit.</summary>
    public List<(FFactor factor, int threshold)> value { get; set; } = [];
}
