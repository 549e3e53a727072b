using Frameward.Game.Config;

namespace Frameward.Game.SkillFiles;

/// <summary>
/// Sets the active layers of a skill timeline if the closest enemy in front of the caster is within range. x and z are the maximum distances from the caster,
/// and y is the maximum y coordinate of the enemy.
/// </summary>
public sealed class LayerChangeData
{
    [TenThousandthsOfAMetre] public int x; // distance in ten-thousandths of a metre
    [TenThousandthsOfAMetre] public int y;
    [TenThousandthsOfAMetre] public int z;
    public int layerMask = 1;
}
