using Frameward.Game.Config;

namespace Frameward.Game.SkillFiles;

/// <summary>
/// Changes the active layer of timeline elements if the closest enemy in front of the caster is near enough. x and z are the maximum distances from the caster,
/// and y is the enemy's maximum y position.
/// </summary>
public sealed class LayerChangeData
{
    [TenThousandthsOfAMetre] public int x; // distance in ten-thousandths of a metre
    [TenThousandthsOfAMetre] public int y;
    [TenThousandthsOfAMetre] public int z;
    public int layerMask = 1;
}
