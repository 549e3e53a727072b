using Frameward.Game.Config;

namespace Frameward.Game.SkillFiles;

/// <summary>
/// Enables a layer of timeline elements if the closest enemy in front of the caster is in range when the timeline starts. x and z are the maximum distances
/// from the caster, and y is the maximum y coordinate of the enemy. If several entries match, the last one is used.
/// </summary>
public sealed class LayerChangeData
{
    [TenthsOfMillimetre] public int x; // distance in ten-thousandths of a metre
    [TenthsOfMillimetre] public int y;
    [TenthsOfMillimetre] public int z;
    public int layerMask = 1;
}
