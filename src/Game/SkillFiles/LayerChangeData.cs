using Frameward.Game.Config;

namespace Frameward.Game.SkillFiles;

/// <summary>
/// Activates a layer of timeline elements if the nearest enemy in front is within the given distance when the timeline starts. If several entries of a timeline
/// match, the last one is used.
/// </summary>
public sealed class LayerChangeData
{
    [TenthsOfMillimetre] public int x; // distance in ten-thousandths of a metre
    [TenthsOfMillimetre] public int y;
    [TenthsOfMillimetre] public int z;
    public int layerMask = 1;
}
