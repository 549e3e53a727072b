using Frameward.Game.Config;

namespace Frameward.Game.SkillFiles;

/// <summary>
/// Activates a layer (a group of timeline elements) at the start of the timeline if the nearest enemy in front is within the given distance. If several entries
/// match, the last one is used.
/// </summary>
public sealed class LayerChangeData
{
    [TenthsOfMillimetre] public int x; // distance in ten-thousandths of a metre
    [TenthsOfMillimetre] public int y;
    [TenthsOfMillimetre] public int z;
    public int layerMask = 1;
}
