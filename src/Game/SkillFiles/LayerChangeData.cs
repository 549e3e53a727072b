using Frameward.Game.Config;

namespace Frameward.Game.SkillFiles;

/// <summary>
/// Activates a layer of timeline elements when the timeline starts, if the nearest enemy in front is within the distances x and z and not above the height y.
/// If several entries of a timeline match, the last one is used.
/// </summary>
public sealed class LayerChangeData
{
    [TenthsOfMillimetre] public int x; // distance in ten-thousandths of a metre
    [TenthsOfMillimetre] public int y;
    [TenthsOfMillimetre] public int z;
    public int layerMask = 1;
}
