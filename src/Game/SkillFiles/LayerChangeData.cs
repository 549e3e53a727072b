using Frameward.Game.Config;

namespace Frameward.Game.SkillFiles;

/// <summary>
/// Changes the active layer of timeline elements if the closest enemy in front of the caster is near enough. x and z are the maximum distances from the caster,
/// and y is the enemy's maximum y position.
/// </summary>
public sealed class LayerChangeData
{
    [TenThousandthsOfMetre] public int x; // distance in ten-thousandths of a metre
    [TenThousandthsOfMetre] public int y;
    [TenThousandthsOfMetre] public int z;
    public int layerMask = 1;
}
