using Frameward.Game.Config;

namespace Frameward.Game.SkillFiles;

/// <summary>
/// Selects the active layers when a timeline starts, if the nearest enemy in front is close enough. x and z are the maximum distances, and y is the maximum
/// height. The last matching entry is used.
/// </summary>
public sealed class LayerChangeData
{
    [TenthsOfMillimetre] public int x; // distance in ten-thousandths of a metre
    [TenthsOfMillimetre] public int y;
    [TenthsOfMillimetre] public int z;
    public int layerMask = 1;
}
