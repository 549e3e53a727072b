using Frameward.Game.Config;

namespace Frameward.Game.SkillFiles;

/// <summary>
/// When the timeline starts, enables one of its element layers if the nearest enemy in front of the caster is in range. x and z are the maximum distances, and
/// y is the maximum height of the enemy above the ground. If several entries match, the last one is used.
/// </summary>
public sealed class LayerChangeData
{
    [TenthsOfMillimetre] public int x; // distance in ten-thousandths of a metre
    [TenthsOfMillimetre] public int y;
    [TenthsOfMillimetre] public int z;
    public int layerMask = 1;
}
